#include "platform/sound/recording.hpp"

#include "platform/sound/clip_reader.hpp"

#include <AL/alc.h>
#include <AL/alext.h>

#include <thread>
#include <vector>

/// What stands before the samples of two ears.
struct Head {
    char     riff[4] = {'R', 'I', 'F', 'F'};
    uint32_t rest = 0;
    char     wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
    uint32_t formatSize = 16;
    uint16_t plain = 1, channels = 2;
    uint32_t rate = ClipReader::Rate, bytesPerSecond = ClipReader::Rate * 4;
    uint16_t bytesPerMoment = 4, bits = 16;
    char     data[4] = {'d', 'a', 't', 'a'};
    uint32_t size = 0;
};
static_assert(sizeof(Head) == 44);

SoundRecording::SoundRecording(const std::string& file) : file_(file, std::ios::binary) {
    auto open = reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    if (open) device_ = open(nullptr);
    if (!device_ || !file_) throw std::runtime_error("Cannot write what one hears into " + file);
}

void SoundRecording::write(float seconds) {
    static const auto render = reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
    constexpr float quickest = 8;              // times as fast as one hears: tunes are read while they play
    std::this_thread::sleep_until(last_ + std::chrono::duration<float>(seconds / quickest));
    last_ = std::chrono::steady_clock::now();
    owed_ += seconds;
    int count = static_cast<int>(owed_ * ClipReader::Rate);
    owed_ -= static_cast<double>(count) / ClipReader::Rate;
    std::vector<int16_t> samples(static_cast<size_t>(count) * 2);
    render(static_cast<ALCdevice*>(device_), samples.data(), count);

    file_.seekp(0, std::ios::end);
    auto end = std::max<std::streamoff>(file_.tellp(), sizeof(Head)), more = static_cast<std::streamoff>(samples.size() * sizeof(int16_t));
    Head head;
    head.size = static_cast<uint32_t>(end + more - static_cast<std::streamoff>(sizeof head));
    head.rest = head.size + sizeof head - 8;
    file_.seekp(0).write(reinterpret_cast<const char*>(&head), sizeof head);
    file_.seekp(end).write(reinterpret_cast<const char*>(samples.data()), more).flush();
}
