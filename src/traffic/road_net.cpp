#include "traffic/road_net.hpp"

#include "platform/whole_text.hpp"

#include <charconv>
#include <filesystem>
#include <iterator>
#include <map>
#include <set>
#include <sstream>

using Fault = std::runtime_error;

namespace {

constexpr float Left = 6.5f, Across = 8;                 // metres: how tightly one turns left, and right across the street
constexpr float Braking = 2.2f;                          // times that radius lie between braking and the curve
constexpr float Far = 36;                                // metres between waypoints on a straight
constexpr float Pace = 9;                                // metres between the points of a race

/// A line with round corners, and how far along it waypoints must stand: where one brakes, and where a curve begins, bends and ends.
struct Track {
    std::vector<Vec3> line;
    std::set<float>   marks;

    Track() = default;
    Track(const std::vector<Vec3>& corners, float radius) : line{corners.front()} {
        for (size_t i = 1; i < corners.size(); i++) {
            Vec3  corner = corners[i], in = normalised(corner - corners[i - 1]), out = i + 1 < corners.size() ? normalised(corners[i + 1] - corner) : in;
            float turn = radians(angleBetween(flat(in), flat(out))), before = radius * std::tan(turn / 2);
            if (turn < .02f) {
                line.push_back(corner);
                continue;
            }
            Vec3 from = corner - in * before, to = corner + out * before, middle = from + normalised(out - in * dot(out, in)) * radius;
            line.push_back(from);
            marks.insert({std::max(0.f, length() - radius * Braking), length()});
            auto steps = 2 * std::ceil(turn / radians(20));
            for (float k = 1; k <= steps; k++) {
                float angle = turn * k / steps;
                line.push_back(middle + (from - middle) * std::cos(angle) + in * (radius * std::sin(angle)));
                line.back().y = std::lerp(from.y, to.y, k / steps);
                if (k == steps / 2 || k == steps) marks.insert(length());
            }
        }
    }

    float length() const {
        float all = 0;
        for (size_t i = 1; i < line.size(); i++) all += distance(line[i - 1], line[i]);
        return all;
    }
    Vec3 at(float along) const {
        for (size_t i = 1; i < line.size(); i++) {
            float piece = distance(line[i - 1], line[i]);
            if (along < piece) return lerp(line[i - 1], line[i], along / piece);
            along -= piece;
        }
        return line.back();
    }
    Vec3 way(float along) const { return normalised(at(along + .5f) - at(std::max(along - .5f, 0.f))); }
};

struct Street {
    std::string              place;                      // file and line, for complaints
    Track                    track;
    std::vector<std::string> to;                         // lanes that one may turn into
    float                    firstIn = 1e9f, lastIn = 0, lastOut = -1;   // metres along it where others come in and leave
    std::map<float, size_t>  waypoints;                  // by the metres along it
};

/// The way from one lane into another.
struct Turn {
    size_t from, to;
    float  radius, out, in;                              // in metres along both lanes
    Track  curve;
};

/// Where two lines cross, as metres along each of them.
bool crossing(const Track& a, const Track& b, float& onA, float& onB) {
    onA = 0;
    for (size_t i = 1; i < a.line.size(); onA += distance(a.line[i - 1], a.line[i]), i++) {
        onB = 0;
        for (size_t k = 1; k < b.line.size(); onB += distance(b.line[k - 1], b.line[k]), k++) {
            Vec3  between = b.line[k - 1] - a.line[i - 1], u = a.line[i] - a.line[i - 1], v = b.line[k] - b.line[k - 1];
            float both = cross(u, v).y, s = cross(between, v).y / both, t = cross(between, u).y / both;
            if (std::abs(both) < .01f || std::abs(s - .5f) > .501f || std::abs(t - .5f) > .501f) continue;
            onA += s * length(u);
            onB += t * length(v);
            return true;
        }
    }
    return false;
}

class Reader {
public:
    void read(const std::string& file, const std::string& text) {
        std::istringstream lines(text);
        std::string        line;
        for (int number = 1; std::getline(lines, line); number++) {
            std::istringstream words(line.substr(0, line.find("//")));
            words_ = {std::istream_iterator<std::string>(words), {}};
            next_ = 0;
            place_ = file + ":" + std::to_string(number);
            if (!words_.empty()) complaining(place_, [&] { statement(word()); });
        }
    }

    RoadNet finish() {
        auto lanes = [&](auto step) {
            for (size_t i = 0; i < streets_.size(); i++)
                if (!net_.lanes[i].aside) complaining(streets_[i].place, [&] { step(i); });
        };
        lanes([&](size_t lane) { for (auto& to : streets_[lane].to) meet(lane, named(to)); });
        for (auto& turn : turns_) leave(turn);
        lanes([&](size_t lane) { stand(lane); });
        for (auto& it : turns_) {
            size_t last = streets_[it.from].waypoints.at(it.out);
            for (float mark : it.curve.marks)
                if (mark > .5f && mark < it.curve.length() - .5f) last = add(it.curve.at(mark), last);
            net_.waypoints[last].next.push_back(streets_[it.to].waypoints.at(it.in));
        }
        for (auto& [model, lane, at] : starts_) {
            auto nearer = [&, at = at](auto& a, auto& b) { return distance(net_.waypoints[a.second].at, at) < distance(net_.waypoints[b.second].at, at); };
            net_.starts.push_back({model, std::ranges::min_element(streets_[named(lane)].waypoints, nearer)->second});
        }
        return std::move(net_);
    }

private:
    static void complaining(const std::string& place, const std::function<void()>& work) {
        try { work(); } catch (const std::exception& fault) { throw Fault(place + ": " + fault.what()); }
    }

    // ---- Words ----

    std::string word() {
        if (next_ == words_.size()) throw Fault("the line ends too early");
        return words_[next_++];
    }
    static float number(const std::string& word) {
        float value = 0;
        auto [end, fault] = std::from_chars(word.data(), word.data() + word.size(), value);
        if (fault != std::errc{} || end != word.data() + word.size()) throw Fault("\"" + word + "\" is no number");
        return value;
    }
    float number() { return number(word()); }
    /// x,z or x,z,y: a height holds until another one is given.
    std::vector<Vec3> places(size_t fewest, size_t most = ~0u) {
        std::vector<Vec3> all;
        for (; next_ < words_.size() && all.size() < most && words_[next_].find(',') != std::string::npos; next_++) {
            std::istringstream parts(words_[next_]);
            std::string        x, z, y;
            std::getline(parts, x, ',');
            std::getline(parts, z, ',');
            float height = std::getline(parts, y) ? number(y) : all.empty() ? 0 : all.back().y;
            all.push_back({number(x), height, number(z)});
        }
        if (all.size() < fewest) throw Fault("places are missing");
        return all;
    }
    Vec3 place() { return places(1, 1)[0]; }

    void statement(const std::string& kind) {
        if (kind == "lane" || kind == "way") {
            std::string name = word();
            float       speed = number();
            Street      street;
            street.place = place_;
            street.track = Track(places(2), Left);
            if (next_ < words_.size() && word() != "to") throw Fault("\"" + words_[next_ - 1] + "\" is unknown");
            while (next_ < words_.size()) street.to.push_back(word());
            if (!names_.insert({name, streets_.size()}).second) throw Fault("there are two lanes \"" + name + "\"");
            net_.lanes.push_back({name, speed, street.track.line, kind == "way"});
            streets_.push_back(std::move(street));
        } else if (kind == "start") {
            std::string model = word(), lane = word();
            starts_.push_back({model, lane, place()});
        } else if (kind == "light") {
            std::string name = word();
            int         group = static_cast<int>(number());
            Vec3        stop = place();
            net_.lights.push_back({name, group, stop, number()});
        } else if (kind == "zone") {
            float  speed = number();
            Bounds area;
            for (Vec3 corner : places(2, 2)) area.add(corner);
            net_.zones.push_back({speed, area});
        } else if (kind == "crossing") {
            auto kerbs = places(2, 2);
            net_.crossings.push_back({kerbs[0], kerbs[1]});
        } else if (kind == "course" || kind == "ring") {
            RoadNet::Course course{word(), kind == "ring", {}};
            float           radius = number();
            auto            corners = places(3);
            if (course.ring) corners.push_back(corners[0]);
            Track track(corners, radius);
            float pieces = std::ceil(track.length() / Pace);
            for (float i = 0; i < pieces + !course.ring; i++) course.points.push_back(track.at(track.length() * i / pieces));
            net_.courses.push_back(std::move(course));
        } else throw Fault("\"" + kind + "\" is unknown");
        if (next_ < words_.size()) throw Fault("\"" + words_[next_] + "\" is too much");
    }

    size_t named(const std::string& lane) const {
        auto found = names_.find(lane);
        if (found == names_.end()) throw Fault("there is no lane \"" + lane + "\"");
        return found->second;
    }

    // ---- Lanes into each other ----

    void meet(size_t from, size_t to) {
        Street &a = streets_[from], &b = streets_[to];
        Turn    it{from, to, Left, 0, 0, {}};
        if (!crossing(a.track, b.track, it.out, it.in)) throw Fault("it does not meet " + net_.lanes[to].name);
        Vec3 before = a.track.way(it.out), after = b.track.way(it.in);
        if (cross(before, after).y > 0) it.radius = Across;
        it.in += it.radius * std::tan(radians(angleBetween(before, after)) / 2);
        b.firstIn = std::min(b.firstIn, it.in);
        b.lastIn = std::max(b.lastIn, it.in);
        b.track.marks.insert({it.in, it.in + 12});       // soon back in the middle of the lane
        turns_.push_back(std::move(it));
    }

    /// One leaves a lane in time to brake, but not before anybody has come in.
    void leave(Turn& it) {
        Street& a = streets_[it.from];
        Vec3    corner = a.track.at(it.out), end = streets_[it.to].track.at(it.in);
        it.out = std::max(a.firstIn, it.out - distance(corner, end) - it.radius * Braking);
        it.curve = Track({a.track.at(it.out), corner, end}, it.radius);
        a.track.marks.insert(it.out);
        a.lastOut = std::max(a.lastOut, it.out);
        net_.lanes.push_back({net_.lanes[it.from].name + ">" + net_.lanes[it.to].name, std::min(net_.lanes[it.from].speed, net_.lanes[it.to].speed), it.curve.line});
    }

    /// Leaves of a lane what lies between the first way in and the last way out, and sets its waypoints.
    void stand(size_t lane) {
        Street&            it = streets_[lane];
        const std::string& name = net_.lanes[lane].name;
        if (it.lastOut < 0 || it.firstIn > it.lastOut) throw Fault("nobody " + std::string(it.lastOut < 0 ? "leaves " : "comes into ") + name);
        if (it.lastIn > it.lastOut) throw Fault("who comes into " + name + " last finds no way out");
        std::vector<Vec3> line;
        size_t            last = None;
        float             before = it.firstIn;
        for (auto mark = it.track.marks.lower_bound(it.firstIn); mark != it.track.marks.end() && *mark <= it.lastOut; before = *mark++) {
            for (float n = std::ceil((*mark - before) / Far), i = 1; i < n; i++) last = add(it.track.at(std::lerp(before, *mark, i / n)), last);
            if (last == None || *mark - before > .5f) last = add(it.track.at(*mark), last);   // else both mean the same place
            it.waypoints[*mark] = last;
        }
        float along = 0;
        for (size_t i = 0; i < it.track.line.size(); i++) {
            if (i > 0) along += distance(it.track.line[i - 1], it.track.line[i]);
            if (along > it.firstIn && along < it.lastOut) line.push_back(it.track.line[i]);
        }
        line.insert(line.begin(), it.track.at(it.firstIn));
        line.push_back(it.track.at(it.lastOut));
        net_.lanes[lane].line = std::move(line);
    }

    size_t add(Vec3 at, size_t after) {
        net_.waypoints.push_back({at, {}});
        if (after != None) net_.waypoints[after].next.push_back(net_.waypoints.size() - 1);
        return net_.waypoints.size() - 1;
    }

    static constexpr size_t None = ~size_t{0};
    struct Start {
        std::string model, lane;
        Vec3        at;
    };
    RoadNet                       net_;
    std::vector<Street>           streets_;              // one a lane
    std::map<std::string, size_t> names_;
    std::vector<Turn>             turns_;
    std::vector<Start>            starts_;
    std::vector<std::string>      words_;                // of the line that is read
    size_t                        next_ = 0;
    std::string                   place_;
};

} // namespace

RoadNet RoadNet::read() {
    Reader                reader;
    std::set<std::string> files;
    for (auto& entry : std::filesystem::directory_iterator(CONTENT_FOLDER "/town/roads"))
        if (entry.path().extension() == ".road") files.insert(entry.path().string());
    for (auto& file : files) reader.read(file, wholeText(file));
    return reader.finish();
}
