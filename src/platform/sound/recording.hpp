#pragma once
#include <chrono>
#include <fstream>
#include <string>

/// Takes the place of a loudspeaker and writes what it would play into a .wav, as fast as the game goes, if it can read its tunes.
class SoundRecording {
public:
    explicit SoundRecording(const std::string& file);  ///< throws if nothing can be written there
    void* device() const { return device_; }           ///< whoever opened it closes it
    void  write(float seconds);                        ///< the file is whole after each: the game may end at any time

private:
    void*         device_ = nullptr;
    std::ofstream file_;
    double        owed_ = 0;                           // seconds that it lacks
    std::chrono::steady_clock::time_point last_;
};
