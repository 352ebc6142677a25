#pragma once
#include "platform/sound.hpp"

#include <map>

/// One clip on its way to the loudspeaker. Its end silences it.
class SoundChannel {
public:
    struct Settings {
        float loudness, pitch;
        Vec3  from;                            ///< seen from the listener, who looks forward; nothing: all around
        bool  loop, paused;
    };
    virtual ~SoundChannel() = default;
    virtual void  set(const Settings& now) = 0;
    virtual float time() const = 0;            ///< seconds of the clip
    virtual bool  ended() const = 0;
};

/// The loudspeaker, by way of OpenAL.
class SoundDevice {
public:
    static std::unique_ptr<SoundDevice> open();         ///< none if this machine has none; a file if the command line names one
    SoundDevice(const SoundDevice&) = delete;
    ~SoundDevice();

    static void muffle(bool on);               ///< all that sounds, as under water; counts from the end of the frame
    void record(float seconds);                ///< what sounds in the frame, into that file
    std::shared_ptr<SoundChannel> start(const ClipRef& clip, float fromSecond);     ///< none while all channels are taken

private:
    SoundDevice() = default;
    void*                                 device_ = nullptr;
    void*                                 context_ = nullptr;
    std::unique_ptr<class SoundRecording> recording_;   // none: a loudspeaker
    std::map<ClipRef, unsigned>           decoded_;     // short clips stay in memory once they were heard
};
