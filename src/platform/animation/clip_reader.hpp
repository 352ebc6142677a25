#pragma once
#include "platform/animation/clip.hpp"

#include <optional>

/// Reads a text of motions into `to`. Whatever it does not understand throws with file, line and reason.
class ClipReader {
public:
    ClipReader(Motions& to, std::string file, std::string_view text);

private:
    struct Word {
        std::string_view text;
        bool             quoted;
    };

    void split(std::string_view line);
    bool numberFollows() const;
    bool take(std::string_view word);                    ///< if it comes next
    float       number(const char* what);
    std::string word(const char* what);
    std::string quoted(const char* what);
    [[noreturn]] void fail(const std::string& reason) const;

    void readLine(std::string_view line);
    void startClip();
    void readEvent();
    void readKey();
    void finishClip();
    void startMix();
    void readMixed();
    void add(NamedMotion motion);

    Motions&           to_;
    std::string        file_, skeleton_ = "human";
    int                line_ = 0;
    std::vector<Word>  words_;
    size_t             next_ = 0;

    std::shared_ptr<AnimationClip>            clip_;
    std::map<int, std::vector<Track::Key>>    turns_, places_, sizes_, shapes_;
    float                                     lastKey_ = -1;
    std::optional<NamedMotion>                mix_;
};
