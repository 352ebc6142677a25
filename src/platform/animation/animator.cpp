#include "platform/animation/playing.hpp"
#include "platform/events.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/stillness.hpp"
#include "platform/world.hpp"

// What the game asks of an animator, and its place in the frame.

static const RegisterRecord<Animator::Rest> rest([](Fields<Animator::Rest>& it) {
    it.field("Bone", &Animator::Rest::bone);
    it.field("At", &Animator::Rest::at);
    it.field("Size", &Animator::Rest::size);
    it.field("Turn", &Animator::Rest::turn);
});

static const Register<Animator> type("Animator", [](Fields<Animator>& it) {
    it.field("Speed", &Animator::Speed);
    it.field("DefaultState", &Animator::DefaultState);
    it.field("RootMotion", &Animator::RootMotion);
    it.field("UpdateWhenUnseen", &Animator::UpdateWhenUnseen);
    it.field("Rests", &Animator::Rests);
    it.property("Skeleton", &Animator::skeleton, &Animator::setSkeleton);
});

static const std::string layerNames[]{"Base", "UpperBody", "LeftArm", "RightArm", "LeftHand", "RightHand", "Additive", "OverRide"};

Animator::Animator() : playing_(std::make_unique<Playing>()) {}
Animator::~Animator() = default;

// ---- In the frame ----

static std::vector<Ref<Animator>> animators;

static const bool joined = [] {
    World::join(World::Stage::Animation, [](float seconds) {
        for (size_t i = 0, count = animators.size(); i < count; i++)
            if (auto one = animators[i]; one && !isStill(*one->object())) World::guard(*one, "update", [&] { one->update(seconds * one->Speed); });
        std::erase(animators, nullptr);
    });
    return true;
}();

void Animator::onWake() {
    if (!DefaultState.empty() && !playing_->layers[Base].playing()) play(DefaultState, Base, 0);
}

void Animator::onEnable() { animators.push_back(this); }

void Animator::onDisable() {
    for (auto& one : animators)
        if (one == this) one = nullptr;        // the frame may be walking the list
}

void Animator::update(float seconds) {
    auto& it = *playing_;
    it.bind(*this);
    if (it.shapes.stale()) it.shapes.find(*object());
    std::array<double, Layers> before;
    for (size_t i = 0; i < Layers; i++) {
        auto& layer = it.layers[i];
        before[i] = layer.now.time;
        if (!layer.playing()) continue;
        layer.advance(seconds);
        if (!layer.now.motion) continue;
        layer.now.moveFace(it.shapes, layer.blended);
        if (layer.now.over() && !layer.now.leading().then.empty()) play(layer.now.leading().then, static_cast<int>(i));
    }
    it.walk(*this, seconds);
    if (it.posedIn < 0 || UpdateWhenUnseen || it.shapes.seen()) {
        it.pose();
        it.posedIn = Time::frame();
    }
    Ref<Object> body = object();
    for (auto& event : it.passed(before))      // a handler may play something else, or end the body
        if (body && !body->send(event.handler, event.argument) && body) body->events().raise(event.handler, {event.argument});
}

// ---- States ----

/// "OverRide.Smile" means that layer.
static int layerNamedBy(const std::string& state) {
    auto found = std::find(std::begin(layerNames), std::end(layerNames), state.substr(0, state.find('.')));
    return state.find('.') == state.npos || found == std::end(layerNames) ? -1 : static_cast<int>(found - layerNames);
}

void Animator::play(const std::string& state, int layer, float blendSeconds, float startTime) {
    if (int named = layerNamedBy(state); named >= 0) layer = named;
    auto& it = *playing_;
    auto& where = at(it.layers, layer);
    if (state.empty()) return where.play({}, blendSeconds, it.bones, layer);

    MotionRef motion = it.motionFor(state, layer);
    if (!motion || !motion->made()) logOnce("Nobody has made the motion \"" + state + "\" yet");
    if (!motion) motion = Motions::all().find("human", "Unknown");
    where.play(it.run(state, motion, startTime), blendSeconds, it.bones, layer);
    if (!it.shapes.stale()) where.now.takeFace(it.shapes);       // as it is now: what code sets from here on stays
}

MotionRef Animator::Playing::motionFor(const std::string& state, int layer) const {
    for (auto& slot : {state, state + " Empty"})
        if (auto filled = slots.find(slot); filled != slots.end())
            return std::make_shared<const NamedMotion>(NamedMotion{state, {}, {{filled->second, {}}}});
    auto& all = Motions::all();
    if (auto found = all.find(skeleton, state)) return found;
    std::string prefix = layerNames[layer] + ".";
    return all.find(skeleton, state.starts_with(prefix) ? state.substr(prefix.size()) : prefix + state);
}

MotionRun Animator::Playing::run(const std::string& state, MotionRef motion, double startTime) {
    MotionRun run;
    run.name = state;
    run.motion = std::move(motion);
    for (size_t i = 0; i < run.motion->by.size(); i++) run.numbers[i] = &numbers[run.motion->by[i]].value;
    run.weigh();
    run.time = startTime;
    run.seconds = startTime * run.length();
    return run;
}

static Animator::State stateOf(const MotionRun& run) {
    if (!run.motion) return {};
    return {run.name, static_cast<float>(run.time), run.length(), run.leading().loops};
}

Animator::State Animator::current(int layer) const {
    auto& it = at(playing_->layers, layer);
    return stateOf(it.blended < 1 ? it.before : it.now);
}

Animator::State Animator::next(int layer) const { return blending(layer) ? stateOf(playing_->layers[static_cast<size_t>(layer)].now) : State{}; }
bool Animator::blending(int layer) const { return at(playing_->layers, layer).blended < 1; }
bool Animator::is(const std::string& state, int layer) const { return current(layer).name == state; }
bool Animator::hasState(const std::string& state) const { return playing_->motionFor(state, std::max(layerNamedBy(state), 0)) != nullptr; }

Animator::State Animator::beginning(const std::string& state, int layer) const {
    int  named = layerNamedBy(state);
    auto motion = playing_->motionFor(state, named >= 0 ? named : layer);
    if (!motion) motion = Motions::all().find("human", "Unknown");
    auto& clip = *motion->parts[0].clip;
    return {state, 0, clip.seconds, clip.loops};
}


float Animator::layerWeight(int layer) const { return at(playing_->layers, layer).weight; }
void  Animator::setLayerWeight(int layer, float weight) { at(playing_->layers, layer).weight = clamp01(weight); }

void Animator::replaceClip(const std::string& slot, AnimationClipRef clip) {
    auto& it = *playing_;
    if (clip) it.slots[slot] = clip;
    else it.slots.erase(slot);
    for (int layer = 0; layer < Layers; layer++) {
        MotionRun& now = it.layers[static_cast<size_t>(layer)].now;
        if (now.name != slot && now.name + " Empty" != slot) continue;
        if (auto motion = it.motionFor(now.name, layer)) now = it.run(now.name, motion, now.time);
    }
}

AnimationClipRef Animator::clipIn(const std::string& slot) const {
    auto found = playing_->slots.find(slot);
    return found == playing_->slots.end() ? nullptr : found->second;
}

// ---- Numbers ----

void Animator::setFloat(const std::string& name, float value, float dampSeconds) {
    auto& number = playing_->numbers[name];
    number.value = dampSeconds > 0 ? smoothDamp(number.value, value, number.speed, dampSeconds, Time::step()) : value;
    if (std::abs(number.value - value) < 1e-4f) number.value = value;    // so that who waits for it sees it arrive
}

/// Doors and the like have a state for each value.
static void change(Animator& animator, float& number, float value, const std::string& state) {
    if (number == value) return;
    number = value;
    if (animator.hasState(state)) animator.play(state);
}

void Animator::setInt(const std::string& name, int value) {
    change(*this, playing_->numbers[name].value, static_cast<float>(value), name + "=" + std::to_string(value));
}

void Animator::setBool(const std::string& name, bool value) {
    change(*this, playing_->numbers[name].value, value, name + (value ? "=true" : "=false"));
}

float Animator::getFloat(const std::string& name) const {
    auto found = playing_->numbers.find(name);
    return found == playing_->numbers.end() ? 0 : found->second.value;
}

int Animator::getInt(const std::string& name) const { return static_cast<int>(getFloat(name)); }

// ---- The body ----

void Animator::Playing::bind(Animator& body) {
    if (bones.bound()) return;
    bones.bind(*body.object(), body.Rests);
    if (skeleton == "human") bones.standUp();
    below.clear();
    if (auto stand = Motions::all().find(skeleton, "Below")) run("", stand, 0).sample(bones, Base, below);
    below.resize(bones.slots.size());
    for (size_t i = 0; i < below.size(); i++)
        if (bones.slots[i].role) below[i].weight = 1;
    posedIn = -1;
}

Ref<Object> Animator::bone(Bone role) {
    playing_->bind(*this);
    auto* slot = playing_->bones.slot(static_cast<int>(role));
    return slot ? slot->object : nullptr;
}

bool Animator::isHuman() { return playing_->skeleton == "human" && bone(Bone::Hips); }

void Animator::rebind() {
    playing_->bones = {};
    playing_->layers = {};
    playing_->bind(*this);
    if (!DefaultState.empty()) play(DefaultState, Base, 0);
}

const std::string& Animator::skeleton() const { return playing_->skeleton; }

void Animator::setSkeleton(const std::string& kind) {
    if (kind == playing_->skeleton) return;
    playing_->skeleton = kind;
    if (playing_->bones.bound()) rebind();
}

bool Animator::posed() const { return playing_->posedIn == Time::frame(); }

void Animator::restPose() {
    playing_->bind(*this);
    for (auto& rest : Rests)
        if (rest.bone) rest.bone->setLocalPose(rest.at, rest.turn);
    for (auto& [bone, slot] : playing_->bones.followers)
        if (bone) bone->setLocalRotation({});
}
