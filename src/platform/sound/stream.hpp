#pragma once
#include "platform/sound/device.hpp"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

/// A long clip, read piece by piece in a thread of its own, so that no frame waits for it and no long frame stops it.
class StreamChannel : public SoundChannel {
public:
    StreamChannel(unsigned source, ClipRef clip, float fromSecond);
    ~StreamChannel() override;

    void  set(const Settings& now) override;
    float time() const override;
    bool  ended() const override;

private:
    struct Piece {
        unsigned buffer;
        float    from, seconds;                // of the clip
    };
    void feed(std::stop_token stop);
    void forgetHeard();
    void queue(const std::vector<int16_t>& samples);

    unsigned          source_;
    ClipRef           clip_;
    float             next_;                   // second of the clip that is read next
    std::deque<Piece> pieces_;                 // on their way, the one being heard first
    bool              loop_ = false, paused_ = true, over_ = false;

    mutable std::mutex          lock_;         // over everything above
    std::condition_variable_any wake_;
    std::jthread                feeder_;
};

// What both kinds of channel do with an OpenAL source.
int  stateOf(unsigned source);
void apply(unsigned source, const SoundChannel::Settings& now);
void fill(unsigned buffer, const std::vector<int16_t>& samples, int channels);
