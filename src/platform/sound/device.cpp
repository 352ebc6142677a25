#include "platform/sound/device.hpp"

#include "platform/log.hpp"
#include "platform/options.hpp"
#include "platform/sound/clip_reader.hpp"
#include "platform/sound/recording.hpp"
#include "platform/sound/stream.hpp"
#include "platform/world.hpp"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>

constexpr float LongestInMemory = 15;          // seconds; tunes are read while they play

namespace {

/// A clip that is in memory as a whole.
class ShortChannel : public SoundChannel {
public:
    ShortChannel(unsigned source, unsigned buffer, float fromSecond) : source_(source), from_(fromSecond) {
        alSourcei(source_, AL_BUFFER, static_cast<int>(buffer));
        alSourcef(source_, AL_SEC_OFFSET, fromSecond);
    }
    ~ShortChannel() override { alDeleteSources(1, &source_); }

    void set(const Settings& now) override {
        apply(source_, now);
        alSourcei(source_, AL_LOOPING, now.loop);
        if (now.paused != paused_) now.paused ? alSourcePause(source_) : alSourcePlay(source_);
        paused_ = now.paused;
    }
    float time() const override {
        if (stateOf(source_) == AL_INITIAL) return from_;
        float seconds = 0;
        alGetSourcef(source_, AL_SEC_OFFSET, &seconds);
        return seconds;
    }
    bool ended() const override { return stateOf(source_) == AL_STOPPED; }

private:
    unsigned source_;
    float    from_;
    bool     paused_ = true;                   // until the first settings have come
};

}

int stateOf(unsigned source) {
    int state = 0;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    return state;
}

static ALuint heardThrough = AL_FILTER_NULL;

/// A head does not go under at once: the splash is still heard in the air.
void SoundDevice::muffle(bool on) {
    constexpr float goingUnder = 0.8f;         // seconds
    static float    under = 0;                 // 1: all of it
    under = moveTowards(under, on ? 1.f : 0.f, Time::realStep() / goingUnder);
    heardThrough = AL_FILTER_NULL;
    static const auto make = reinterpret_cast<LPALGENFILTERS>(alGetProcAddress("alGenFilters"));
    static const auto kind = reinterpret_cast<LPALFILTERI>(alGetProcAddress("alFilteri"));
    static const auto set = reinterpret_cast<LPALFILTERF>(alGetProcAddress("alFilterf"));
    if (under == 0 || !alcGetCurrentContext() || !make || !kind || !set) return;       // not every loudspeaker knows filters

    static const ALuint water = [] {
        ALuint made = AL_FILTER_NULL;
        make(1, &made);
        kind(made, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
        return made;
    }();
    set(water, AL_LOWPASS_GAIN, lerp(1, .8f, under));
    set(water, AL_LOWPASS_GAINHF, std::pow(.001f, under));         // at 5 kHz: so little that from 1 kHz on much is gone
    heardThrough = water;
}

/// A head lets the other ear hear, too, what is right beside it: 13 decibels softer, with headphones on.
void apply(unsigned source, const SoundChannel::Settings& now) {
    constexpr float asWide = 0.96f;            // as it is away
    static const bool spreads = alIsExtensionPresent("AL_EXT_SOURCE_RADIUS");
    if (spreads) alSourcef(source, AL_SOURCE_RADIUS, asWide * length(now.from));
    alSourcei(source, AL_DIRECT_FILTER, static_cast<int>(heardThrough));
    alSourcef(source, AL_GAIN, std::max(now.loudness, 0.f));
    alSourcef(source, AL_PITCH, std::max(now.pitch, 0.01f));
    alSource3f(source, AL_POSITION, now.from.x, now.from.y, -now.from.z);      // OpenAL looks along -z
}

void fill(unsigned buffer, const std::vector<int16_t>& samples, int channels) {
    alBufferData(buffer, channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 static_cast<int>(samples.size() * sizeof(int16_t)), ClipReader::Rate);
}

std::unique_ptr<SoundDevice> SoundDevice::open() {
    std::unique_ptr<SoundDevice> made(new SoundDevice);
    const std::string&           file = Options::given().sound;
    if (!file.empty()) made->recording_ = std::make_unique<SoundRecording>(file);
    made->device_ = made->recording_ ? made->recording_->device() : alcOpenDevice(nullptr);
    // What is too loud together gets softer and is not cut off. Only recordings ask for more than that.
    const ALCint wishes[] = {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, file.empty() ? 0 : ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT,
                             ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT, ALC_FREQUENCY, ClipReader::Rate, 0};
    if (made->device_) made->context_ = alcCreateContext(static_cast<ALCdevice*>(made->device_), wishes);
    if (!made->context_ || !alcMakeContextCurrent(static_cast<ALCcontext*>(made->context_))) {
        logInformation("This machine has no loudspeaker: the town is silent");
        return nullptr;
    }
    alDistanceModel(AL_NONE);                  // the mixer knows how loud each one is
    return made;
}

void SoundDevice::record(float seconds) {
    if (recording_) recording_->write(seconds);
}

SoundDevice::~SoundDevice() {
    for (auto& [clip, buffer] : decoded_) alDeleteBuffers(1, &buffer);
    alcMakeContextCurrent(nullptr);
    if (context_) alcDestroyContext(static_cast<ALCcontext*>(context_));
    if (device_) alcCloseDevice(static_cast<ALCdevice*>(device_));
}

std::shared_ptr<SoundChannel> SoundDevice::start(const ClipRef& clip, float fromSecond) {
    unsigned source = 0;
    alGetError();
    alGenSources(1, &source);
    if (alGetError() != AL_NO_ERROR) return nullptr;
    if (clip->seconds > LongestInMemory) return std::make_shared<StreamChannel>(source, clip, fromSecond);

    unsigned& buffer = decoded_[clip];
    if (!buffer) {
        alGenBuffers(1, &buffer);
        std::vector<int16_t> samples = ClipReader(*clip, 0).read(clip->seconds);
        fill(buffer, samples, clip->channels);
    }
    return std::make_shared<ShortChannel>(source, buffer, fromSecond);
}
