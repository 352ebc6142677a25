#include "platform/animation/clip_reader.hpp"

#include <charconv>
#include <sstream>

ClipReader::ClipReader(Motions& to, std::string file, std::string_view text) : to_(to), file_(std::move(file)) {
    for (size_t from = 0; from < text.size();) {
        size_t end = std::min(text.find('\n', from), text.size());
        line_++;
        readLine(text.substr(from, end - from));
        from = end + 1;
    }
    finishClip();
}

void ClipReader::fail(const std::string& reason) const {
    throw std::runtime_error(file_ + ":" + std::to_string(line_) + ": " + reason);
}

// ---- Words ----

void ClipReader::split(std::string_view line) {
    words_.clear();
    next_ = 0;
    for (size_t at = 0; (at = line.find_first_not_of(" \t\r", at)) != line.npos;) {
        bool   quoted = line[at] == '"';
        size_t from = at + quoted, end = quoted ? line.find('"', from) : line.find_first_of(" \t\r", from);
        if (quoted && end == line.npos) fail("a quote is not closed");
        end = std::min(end, line.size());
        words_.push_back({line.substr(from, end - from), quoted});
        at = end + quoted;
    }
}

static std::optional<float> numberIn(std::string_view text) {
    float value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

bool ClipReader::numberFollows() const {
    return next_ < words_.size() && !words_[next_].quoted && numberIn(words_[next_].text);
}

float ClipReader::number(const char* what) {
    if (!numberFollows()) fail(std::string(what) + " is missing");
    return *numberIn(words_[next_++].text);
}

std::string ClipReader::word(const char* what) {
    if (next_ == words_.size()) fail(std::string(what) + " is missing");
    return std::string(words_[next_++].text);
}

std::string ClipReader::quoted(const char* what) {
    if (next_ == words_.size() || !words_[next_].quoted) fail(std::string(what) + " in quotes is missing");
    return word(what);
}

bool ClipReader::take(std::string_view wanted) {
    if (next_ == words_.size() || words_[next_].quoted || words_[next_].text != wanted) return false;
    next_++;
    return true;
}

// ---- Lines ----

void ClipReader::readLine(std::string_view line) {
    split(line);
    if (words_.empty() || (!words_[0].quoted && words_[0].text[0] == '#')) return;
    if (take("bones") || take("shapes")) {
        auto& names = words_[0].text == "bones" ? to_.bones : to_.shapes;
        while (next_ < words_.size()) names.push_back(word("a name"));
    } else if (take("skeleton")) {
        finishClip();
        skeleton_ = word("its name");
    } else if (take("clip")) startClip();
    else if (take("mix")) startMix();
    else if (mix_ && take("at")) readMixed();
    else if (!clip_) fail("a clip or a mix comes first");
    else if (take("event")) readEvent();
    else if (take("speed")) {
        float speed = number("metres a second");
        clip_->pace = (take("back") ? -Forward : take("left") ? -Right : take("right") ? Right : Forward) * speed;
    } else if (take("turn")) clip_->turn = number("degrees a second");
    else if (take("then")) clip_->then = quoted("a state");
    else if (take("hold")) {
        std::string bone = word("a bone");     // for people who read the file
        if (to_.boneNumber(bone) < 0) fail("there is no bone \"" + bone + "\"");
        quoted("what it holds");
    } else if (take("key")) readKey();
    if (next_ < words_.size()) fail("\"" + std::string(words_[next_].text) + "\" is not understood");
}

void ClipReader::startClip() {
    static constexpr std::string_view layers[]{"base", "upper", "right arm", "face", "eyes", "mouth", "additive"};
    finishClip();
    clip_ = std::make_shared<AnimationClip>();
    clip_->name = quoted("its name");
    if (!take("seconds")) fail("\"seconds\" is missing");
    clip_->seconds = number("its length");
    if (clip_->seconds <= 0) fail("a clip takes time");
    clip_->loops = take("loop");
    if (!clip_->loops && !take("once")) fail("\"once\" or \"loop\" is missing");
    if (!take("layers")) fail("\"layers\" is missing");
    std::string names;
    for (; next_ < words_.size(); next_++) (names += words_[next_].text) += ' ';     // "right arm" is two words
    std::stringstream list(names);
    for (std::string one; std::getline(list, one, ',');) {
        one.erase(one.find_last_not_of(' ') + 1);
        if (std::find(std::begin(layers), std::end(layers), one) == std::end(layers)) fail("there is no layer \"" + one + "\"");
    }
    add({clip_->name, {}, {{clip_, {}}}});
}

void ClipReader::add(NamedMotion motion) {
    std::string name = motion.name;
    if (!to_.motions.emplace(skeleton_ + "/" + name, std::make_shared<const NamedMotion>(std::move(motion))).second)
        fail("there are two motions \"" + name + "\"");
}

void ClipReader::readEvent() {
    AnimationClip::Event event{number("its time"), word("a handler"), {}};
    if (event.at < 0 || event.at > clip_->seconds) fail("the event lies outside the clip");
    if (numberFollows()) event.argument = static_cast<int>(number("its number"));
    clip_->events.push_back(std::move(event));
}

void ClipReader::readKey() {
    float time = number("its time");
    if (time < 0 || time > clip_->seconds + 1e-3f) fail("the key lies outside the clip");
    if (time <= lastKey_) fail("keys stand in order of time");
    lastKey_ = time;

    bool straight = false;
    while (next_ < words_.size()) {
        if (take("ease")) { straight = false; continue; }
        if (take("line")) { straight = true; continue; }
        std::string        name = word("a name");
        std::vector<float> numbers;
        while (numberFollows()) numbers.push_back(number("a number"));
        auto put = [&](auto& tracks, int number, Vec3 value) {
            auto& keys = tracks[number];
            if (!keys.empty() && keys.back().time == time) fail(name + " stands twice in a key");
            keys.push_back({time, value, straight});
        };
        auto takes = [&](size_t count) {
            if (numbers.size() != count) fail(name + " takes " + std::to_string(count) + " numbers");
        };

        int bone = to_.boneNumber(name), shape = to_.shapeNumber(name);
        if (bone == static_cast<int>(Bone::LeftFingers) || bone == static_cast<int>(Bone::RightFingers)) {
            takes(1);                          // 0 flat, 1 a fist, whose fingers bend by a right angle at each joint
            if (numbers[0] < 0 || numbers[0] > 1) fail(name + " go from 0 to 1");
            put(turns_, bone, {0, 0, numbers[0] * (bone == static_cast<int>(Bone::LeftFingers) ? 90.f : -90.f)});
        } else if (bone >= 0) {
            bool sized = (numbers.size() == 7 || numbers.size() == 9) && bone >= static_cast<int>(Bone::Count);
            if (numbers.size() == 6 || sized) put(places_, bone, {numbers[3], numbers[4], numbers[5]});
            else takes(3);
            if (sized) put(sizes_, bone, numbers.size() == 7 ? Ones * numbers[6] : Vec3{numbers[6], numbers[7], numbers[8]});
            put(turns_, bone, {numbers[0], numbers[1], numbers[2]});
        } else if (shape >= 0) {
            takes(1);
            if (numbers[0] < 0 || numbers[0] > 100) fail(name + " goes from 0 to 100");
            put(shapes_, shape, {numbers[0], 0, 0});
        } else fail("there is no bone or shape \"" + name + "\"");
    }
}

void ClipReader::finishClip() {
    if (mix_) add(*std::exchange(mix_, std::nullopt));
    if (!clip_) return;
    auto finish = [&](std::map<int, std::vector<Track::Key>>& from, std::vector<AnimationClip::Moved>& to) {
        for (auto& [number, keys] : from) {
            bool ring = clip_->loops && keys.front().time == 0 && keys.back().time > clip_->seconds - 1e-3f;
            to.push_back({number, Track(keys, ring)});
        }
        from.clear();
    };
    finish(turns_, clip_->turns);
    finish(places_, clip_->places);
    finish(sizes_, clip_->sizes);
    finish(shapes_, clip_->shapes);
    lastKey_ = -1;
    clip_ = nullptr;
}

void ClipReader::startMix() {
    finishClip();
    mix_.emplace();
    mix_->name = quoted("its name");
    if (!take("by")) fail("\"by\" is missing");
    while (next_ < words_.size()) mix_->by.push_back(quoted("a number's name"));
    if (mix_->by.empty() || mix_->by.size() > 3) fail("one to three numbers are wanted");
}

void ClipReader::readMixed() {
    Vec3 at;
    for (size_t i = 0; i < mix_->by.size(); i++) at[static_cast<int>(i)] = number("a place");
    std::string name = quoted("a clip");
    MotionRef   motion = to_.find(skeleton_, name);
    if (!motion || !motion->by.empty()) fail("there is no clip \"" + name + "\" before this line");
    mix_->parts.push_back({motion->parts[0].clip, at});
}
