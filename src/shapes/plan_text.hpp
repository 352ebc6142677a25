#pragma once
#include "platform/maths.hpp"
#include "platform/sight/layers.hpp"

#include <algorithm>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// One line of a plan. Lengths are metres, as written; content/town/README.md explains the words.
struct PlanLine {
    struct Opening {
        float at, width, low, height;
        int   window = -1;             ///< which of the painted windows, 8: plain glass; -1 is a doorway
    };
    struct Row {
        int  count;
        Vec3 step;
    };
    struct Tint {
        Colour colour;
        int    given = 0;              ///< 1 is $1, the first colour from outside
    };

    std::string           word, name, label;             ///< name: of a wall, what hangs in its doorways; label: what stands for * in the names below it
    std::vector<float>    numbers;
    std::vector<Tint>     tints;
    std::vector<Opening>  openings;
    std::vector<Row>      rows;                          ///< copies, each multiplying those before
    std::vector<std::string> components;                 ///< what a lamp or a thing does
    Layer                 paint = Layer::Plain;
    float                 finer = 1;

    float number(size_t index, float otherwise) const { return index < numbers.size() ? numbers[index] : otherwise; }
    float option(const std::string& name, float otherwise) const;
    bool  is(std::string_view flag) const { return std::ranges::find(flags, flag) != flags.end(); }
    std::string place() const { return *file + ":" + std::to_string(line); }                         ///< for complaints
    /// The corners between which most lines lie, at their first and at their last height.
    Vec3  low() const { return {std::min(numbers[0], numbers[2]), numbers[4], std::min(numbers[1], numbers[3])}; }
    Vec3  high() const { return {std::max(numbers[0], numbers[2]), numbers.back(), std::max(numbers[1], numbers[3])}; }
    Vec3  way() const { return is("east") ? Right : is("south") ? -Forward : is("west") ? -Right : Forward; }

    // There are thousands of lines, and the words are the same everywhere.
    std::vector<std::pair<std::string_view, float>> options;
    std::vector<std::string_view>                   flags;
    std::shared_ptr<const std::string>              file;
    int                                             line = 0;
};

/// All plans below content/town, while a town is built. Whatever is unknown throws with file, line and reason.
class PlanTexts {
public:
    static const PlanTexts& all();

    void read(const std::string& file, std::string_view text);
    /// The lines of a plan; throws if there is none of that name.
    const std::vector<PlanLine>& find(const std::string& name) const;

private:
    std::map<std::string, std::vector<PlanLine>> plans_;
};
