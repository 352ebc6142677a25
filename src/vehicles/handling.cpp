/*
 * Reads the text files of the vehicles folder on first use and writes their values into the fields
 * of a vehicle's components, found by name through the type registry. A thing leads to one parsed
 * file, whose lines are applied in order, so a later line for the same field wins. When a file's
 * time stamp has changed, refreshing parses it again and applies it to the one vehicle it was
 * given.
 */
#include "vehicles/handling.hpp"

#include "platform/content/field_readers.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/registry.hpp"
#include "platform/whole_text.hpp"

#include <map>
#include <sstream>

namespace fs = std::filesystem;

struct HandlingFiles {
    std::vector<Handling>         all;
    // Holds positions in the list and not pointers, since the list still grows while it is filled.
    std::map<std::string, size_t> byThing;

    HandlingFiles() {
        std::vector<fs::path> files;
        for (auto& entry : fs::directory_iterator(CONTENT_FOLDER "/vehicles"))
            if (entry.path().extension() == ".txt") files.push_back(entry.path());
        // A folder is listed in no fixed order; sorting makes the same file take the blame for a
        // duplicate each time.
        std::sort(files.begin(), files.end());
        for (auto& file : files) {
            Handling one;
            one.path_ = file;
            one.read();
            // The position entered is the one this file gets by the push below. A thing named
            // twice, even within one file, throws.
            for (auto& thing : one.things_)
                if (!byThing.emplace(thing, all.size()).second) throw std::runtime_error(file.string() + ": \"" + thing + "\" drives as another file says");
            all.push_back(std::move(one));
        }
    }
    // If building the list throws, the static stays unbuilt and the next call tries again.
    static HandlingFiles& now() {
        static HandlingFiles files;
        return files;
    }
};

const Handling* Handling::of(const std::string& thing) {
    auto& files = HandlingFiles::now();
    auto  found = files.byThing.find(thing);
    return found == files.byThing.end() ? nullptr : &files.all[found->second];
}

void Handling::read() {
    std::istringstream text(wholeText(path_));
    things_.clear();
    lines_.clear();
    // Noted before the lines are parsed, so a file with a fault is reported once and not tried
    // again until it is saved anew.
    written_ = fs::last_write_time(path_);
    std::string line;
    for (int number = 1; std::getline(text, line); number++) {
        if (line.empty() || line.starts_with("//")) continue;
        // For "grip 0.8" the gap is 4 and the value starts at 5. Where nothing is found both fall
        // back to the line's length, which leaves the rest empty and throws below.
        size_t      gap = std::min(line.find(' '), line.size()), value = std::min(line.find_first_not_of(' ', gap), line.size());
        std::string word = line.substr(0, gap), rest = line.substr(value);
        if (rest.empty()) throw std::runtime_error(path_.string() + ":" + std::to_string(number) + ": \"" + word + "\" has no value");
        if (word == "thing") {
            things_.push_back(rest);
            continue;
        }
        // Only the first dot parts component from field: "VehicleController.engine.maxPitch"
        // leaves "engine.maxPitch", which is split again when applied. A word without a dot
        // belongs to VehicleController.
        size_t dot = word.find('.');
        lines_.push_back({number, dot == word.npos ? "VehicleController" : word.substr(0, dot), dot == word.npos ? word : word.substr(dot + 1), rest});
    }
}

/// "engine.maxPitch 1.9" sets that one member and leaves the others.
struct MemberReader : CellReader {
    MemberReader(std::string member, CellReader& value) : CellReader(value), member_(std::move(member)), value_(value) {}
    void members(const std::function<void(const std::string&, FieldReader&)>& set) override { set(member_, value_); }

private:
    std::string member_;
    // Borrowed: the reader must outlive this one, as it does on the stack while a line is applied.
    CellReader& value_;
};

void Handling::apply(Object& vehicle) const {
    for (auto& line : lines_) {
        size_t      dot = std::min(line.field.find('.'), line.field.size());
        const Type* type = Type::find(line.component);
        auto        field = type ? type->field(line.field.substr(0, dot)) : nullptr;
        std::string where = path_.string() + ":" + std::to_string(line.number);
        // An unknown component or field throws, after the lines above it have taken effect. A
        // known component that this vehicle lacks is passed over.
        if (!field) throw std::invalid_argument(where + ": there is no " + line.component + "." + line.field);
        vehicle.visit([&](const Object& part) {
            for (auto& one : part.components())
                if (&one->type() == type) {
                    CellReader value(line.value, *one->object(), where);
                    if (dot == line.field.size()) field->read(one.get(), value);
                    else {
                        MemberReader member(line.field.substr(dot + 1), value);
                        field->read(one.get(), member);
                    }
                }
            return true;
        });
    }
}

void Handling::refresh(Object& vehicle, const std::string& thing) {
    auto one = const_cast<Handling*>(of(thing));
    std::error_code gone;
    // The call sets the error code before it is tested, so a file that cannot be looked at changes
    // nothing.
    if (!one || fs::last_write_time(one->path_, gone) == one->written_ || gone) return;
    try {
        one->read();
        one->apply(vehicle);
    } catch (const std::exception& fault) {
        logError(fault.what());                // half a line typed: the car goes on as it is
    }
}
