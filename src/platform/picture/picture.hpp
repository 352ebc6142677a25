#pragma once
#include <memory>
#include <string>

class GameWindow;

/// Draws the world as it is: all cameras, and the interface over them.
class Picture {
public:
    /// `fine`: with smooth edges even where the processor draws.
    explicit Picture(GameWindow& window, bool fine = false);
    ~Picture();

    /// What a new scene needs comes to the chip over several frames, so that none is long. True for as long as the last
    /// picture is to stay; whoever draws all the same has all of it at once.
    bool gathers();
    void draw(bool interface = true);
    void show();                                         ///< what was drawn
    void save(const std::string& file, float share = 1) const;         ///< the same, or so much of its left, as a PNG file; before it is shown
    std::string cost() const;                            ///< of the last frame, for who makes the town
    static float onChip();                               ///< megabytes of meshes, pictures and what is drawn into

private:
    struct Parts;
    std::unique_ptr<Parts> parts_;
};
