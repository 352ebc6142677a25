/*
 * Plays a clip through an OpenAL source in short pieces, which a feeder thread reads and queues
 * while other threads set it and ask about it. One lock guards the source, the pieces and the
 * flags; the feeder lets go of it only to read or to wait. The deque mirrors the source's own
 * queue, so a piece must enter and leave both together.
 */
#include "platform/sound/stream.hpp"

#include "platform/sound/clip_reader.hpp"

#include <AL/al.h>

constexpr float  PieceSeconds = 0.5f;
// Four pieces of 0.5 s keep at most two seconds queued.
constexpr size_t PiecesAhead = 4;

StreamChannel::StreamChannel(unsigned source, ClipRef clip, float fromSecond)
    : source_(source), clip_(std::move(clip)), next_(fromSecond), feeder_([this](std::stop_token stop) { feed(stop); }) {}

StreamChannel::~StreamChannel() {
    // The feeder must be gone before its source is. The source goes before the buffers, as OpenAL
    // refuses to delete a buffer that is still queued.
    feeder_.request_stop();
    feeder_.join();
    alDeleteSources(1, &source_);
    for (Piece& piece : pieces_) alDeleteBuffers(1, &piece.buffer);
}

void StreamChannel::feed(std::stop_token stop) {
    ClipReader       reader(*clip_, next_);
    std::unique_lock lock(lock_);
    while (!stop.stop_requested()) {
        forgetHeard();
        if (pieces_.size() == PiecesAhead || over_) {
            // The condition is never true, so this ends after 100 ms or on a stop request. The
            // feeder then looks again for pieces that have been heard.
            wake_.wait_for(lock, stop, std::chrono::milliseconds(100), [] { return false; });
            continue;
        }
        // Reading may be slow, and set() and time() must not wait for it.
        lock.unlock();
        std::vector<int16_t> samples = reader.read(PieceSeconds);
        lock.lock();
        if (!samples.empty()) {
            queue(samples);
        } else if (loop_ && next_ > 0) {
            reader.rewind();
            next_ = 0;
        } else {
            over_ = true;
        }
    }
}

void StreamChannel::forgetHeard() {
    int heard = 0;
    alGetSourcei(source_, AL_BUFFERS_PROCESSED, &heard);
    for (; heard > 0; heard--) {
        alSourceUnqueueBuffers(source_, 1, &pieces_.front().buffer);
        alDeleteBuffers(1, &pieces_.front().buffer);
        pieces_.pop_front();
    }
}

void StreamChannel::queue(const std::vector<int16_t>& samples) {
    if (stateOf(source_) == AL_STOPPED) {      // the machine was too busy to bring this in time
        // A stopped source counts whatever is queued as heard, so the old pieces go first and the
        // rewind lets the new one wait to be played.
        forgetHeard();
        alSourceRewind(source_);
    }
    Piece piece{0, next_, static_cast<float>(samples.size()) / static_cast<float>(clip_->channels * ClipReader::Rate)};
    alGenBuffers(1, &piece.buffer);
    fill(piece.buffer, samples, clip_->channels);
    alSourceQueueBuffers(source_, 1, &piece.buffer);
    pieces_.push_back(piece);
    next_ += piece.seconds;
    if (!paused_ && stateOf(source_) != AL_PLAYING) alSourcePlay(source_);
}

void StreamChannel::set(const Settings& now) {
    std::lock_guard lock(lock_);
    apply(source_, now);
    loop_ = now.loop;
    // A clip that had run out is read again: the feeder finds its end once more and now rewinds.
    if (loop_) over_ = false;
    if (now.paused == paused_) return;
    paused_ = now.paused;
    if (paused_) alSourcePause(source_);
    else if (!pieces_.empty()) alSourcePlay(source_);
}

float StreamChannel::time() const {
    std::lock_guard lock(lock_);
    float           heard = 0;
    // The offset counts from the oldest piece still queued. With pieces of 0.5 s from 3.0 and 3.5,
    // an offset of 0.7 leaves 0.2 in the second and gives 3.7.
    alGetSourcef(source_, AL_SEC_OFFSET, &heard);
    for (const Piece& piece : pieces_) {
        if (heard < piece.seconds) return piece.from + heard;
        heard -= piece.seconds;
    }
    return next_;
}

bool StreamChannel::ended() const {
    std::lock_guard lock(lock_);
    // over_ means only that all is read; queued pieces may still be sounding.
    return over_ && !paused_ && stateOf(source_) != AL_PLAYING;
}
