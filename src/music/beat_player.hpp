#pragma once
#include "platform/component.hpp"
#include "platform/sound.hpp"

class SoundSource;

/// Plays a song and knows its beats. Its clock is that of the sound: a slow picture never loses the time.
class BeatPlayer : public Component {
public:
    float volume = 1;                                  ///< of the song, where the camera is; it gets there softly

    void  Play(ClipRef song);
    void  Stop();
    void  SetMeter(float beatsPerMinute, int beatsPerBar);
    void  Follow();                                    ///< once a frame: where the song will be when the frame is seen
    bool  JustReached(int bar, int beat, int quarter) const;       ///< in this frame
    bool  Finished() const { return finished_; }       ///< it came to its end by itself
    float Beat() const { return now_; }                ///< beats since it began
    float Tempo() const { return tempo_; }

    void onDisable() override { Stop(); }

private:
    Ref<SoundSource> source_;
    float loudness_ = 1, tempo_ = 120, before_ = -1, now_ = -1;
    int   beatsPerBar_ = 4;
    bool  finished_ = false;
};
