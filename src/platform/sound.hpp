#pragma once
#include "platform/maths.hpp"

#include <array>
#include <memory>
#include <string>
#include <vector>

/// A sound that the build has played from the texts in content/sounds.
class Clip {
public:
    std::string name;                          ///< "cast (2)"
    std::string kind;                          ///< the text it stands in: "effects", "voices", "loops" or "music"
    float       seconds = 0;
    bool        loop = false;                  ///< comes round without a seam
    int         channels = 1;
    std::string file;                          ///< where its samples lie, if not among the built ones

    /// A missing one gives none and one log line.
    static std::shared_ptr<const Clip> find(const std::string& name);
    static bool known(const std::string& name);
    static std::shared_ptr<const Clip> fromFile(const std::string& name, const std::string& file);     ///< none if it cannot be played
    static std::vector<std::shared_ptr<const Clip>> all(const std::string& kind);   ///< by name
};
using ClipRef = std::shared_ptr<const Clip>;

/// The volume that a sound obeys besides its own.
enum class Level { None, Music, Effects, Voices };

/// Natural: half as loud at twice the distance. Linear: evenly down to nothing.
enum class FallOff { Natural, Linear };

struct SoundSettings {
    bool    loop = false, mute = false;
    float   pitch = 1, volume = 1;
    Level   level = Level::None;
    float   spatial = 0;                       ///< 0: the same everywhere; 1: heard from where it is
    float   nearest = 1, farthest = 500;       ///< metres between which it gets softer
    FallOff fallOff = FallOff::Natural;
};

/// A clip being played. Whoever holds it may change its settings at any time; they count from the end of the frame.
class Voice : public SoundSettings {
public:
    ClipRef clip;
    Vec3    position;

    bool  playing() const { return !ended_ && !paused_; }
    bool  ended() const { return ended_; }
    bool  paused() const { return paused_; }
    void  pause() { paused_ = true; }
    void  resume() { paused_ = false; }
    void  stop() { ended_ = true; }
    float time() const { return time_; }       ///< seconds of the clip
    void  setTime(float seconds);

private:
    friend class Mixer;
    float time_ = 0, leaving_ = 0;             // leaving_: seconds since it was stopped
    bool  begun_ = false, moved_ = false, paused_ = false, ended_ = false;
    std::shared_ptr<class SoundChannel> channel_;       // none where nothing is heard
};

/// Plays voices together. Where no loudspeaker is, they end by their length all the same.
class Mixer {
public:
    enum Output { Silent, Loudspeaker };
    explicit Mixer(Output output);
    ~Mixer();

    std::shared_ptr<Voice> play(Voice voice);
    void  advance(float seconds);              ///< once a frame
    void  listen(Vec3 from, Quat turn);
    void  setLevel(Level level, float decibels);        ///< 0 is full, -80 nothing
    float level(Level level) const { return decibels_[static_cast<size_t>(level)]; }
    float loudness(const Voice& voice) const;  ///< 0 to 1 and above, as it reaches the listener

private:
    Vec3 directionOf(const Voice& voice) const;

    std::unique_ptr<class SoundDevice>  device_;
    std::vector<std::shared_ptr<Voice>> voices_;
    std::array<float, 4>                decibels_{};
    Vec3                                ear_;
    Quat                                earTurn_;
};
