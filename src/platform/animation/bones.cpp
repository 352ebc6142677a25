#include "platform/animation/playing.hpp"
#include "platform/object.hpp"

// Bones are objects that are named by their role.

// A bone's layers besides the base and the additive one, which move all.
constexpr uint8_t Trunk = 1 << Animator::UpperBody, Face = Trunk | 1 << Animator::OverRide;
constexpr uint8_t LeftSide = Trunk | 1 << Animator::LeftArm, LeftGrip = LeftSide | 1 << Animator::LeftHand;
constexpr uint8_t RightSide = Trunk | 1 << Animator::RightArm, RightGrip = RightSide | 1 << Animator::RightHand;

static const std::vector<std::string> names{
    "Hips", "Spine", "Chest", "UpperChest", "Neck", "Head", "LeftEye", "RightEye",
    "LeftShoulder", "LeftArm", "LeftForearm", "LeftHand", "RightShoulder", "RightArm", "RightForearm", "RightHand",
    "LeftThigh", "LeftShin", "LeftFoot", "LeftToes", "RightThigh", "RightShin", "RightFoot", "RightToes",
    "LeftFingers", "RightFingers"};

static constexpr struct Role {
    Bone    above;                             ///< the role that it hangs on
    uint8_t layers = 0;
} roles[]{
    {Bone::Count}, {Bone::Hips, Trunk}, {Bone::Spine, Trunk}, {Bone::Chest, Trunk},
    {Bone::UpperChest, Face}, {Bone::Neck, Face}, {Bone::Head, Face}, {Bone::Head, Face},
    {Bone::UpperChest, LeftSide}, {Bone::LeftShoulder, LeftSide}, {Bone::LeftArm, LeftSide}, {Bone::LeftForearm, LeftGrip},
    {Bone::UpperChest, RightSide}, {Bone::RightShoulder, RightSide}, {Bone::RightArm, RightSide}, {Bone::RightForearm, RightGrip},
    {Bone::Hips}, {Bone::LeftThigh}, {Bone::LeftShin}, {Bone::LeftFoot},
    {Bone::Hips}, {Bone::RightThigh}, {Bone::RightShin}, {Bone::RightFoot},
    {Bone::LeftHand, LeftGrip}, {Bone::RightHand, RightGrip}};

constexpr int RoleCount = static_cast<int>(Bone::Count);

const std::string& boneName(Bone bone) { return at(names, static_cast<int>(bone)); }

/// All below the body, nearest first, but nothing of another body: somebody may carry another, or wear a living tail.
static std::vector<Ref<Object>> allOf(Object& body) {
    std::vector<Ref<Object>> all{&body};
    for (size_t i = 0; i < all.size(); i++)
        if (i == 0 || !all[i]->get<Animator>()) {
            Ref<Object> one = all[i];
            all.insert(all.end(), one->children().begin(), one->children().end());
        }
    return all;
}

void BodyBones::bind(Object& body, std::vector<Animator::Rest>& rest) {
    auto& all = Motions::all().bones;
    slots.clear();
    followers.clear();
    slotOf.assign(all.size(), -1);
    std::vector<Animator::Rest> known;
    auto below = allOf(body);
    auto nearest = [&](const std::string& name) {
        auto found = std::find_if(below.begin() + 1, below.end(), [&](auto& one) { return one->name() == name; });
        return found == below.end() ? nullptr : *found;
    };

    for (int number = 0; number < static_cast<int>(all.size()); number++) {
        auto&       name = all[static_cast<size_t>(number)];
        bool        role = number < RoleCount;
        Ref<Object> bone;
        if (name == "Itself") bone = &body;
        else if (number == 0 || !role) bone = nearest(name);
        else                                   // a hat may have a part called "Head"
            for (Bone above = roles[number].above; above != Bone::Count && !bone; above = roles[static_cast<int>(above)].above)
                if (auto* holder = slot(static_cast<int>(above))) bone = holder->object->find(name);
        if (!bone) continue;

        auto before = std::find_if(rest.begin(), rest.end(), [&](auto& one) { return one.bone == bone; });
        known.push_back(before != rest.end() ? *before : Animator::Rest{bone, bone->localPosition(), bone->localScale(), bone->localRotation()});
        slotOf[static_cast<size_t>(number)] = static_cast<int>(slots.size());
        uint8_t layers = 1 << Animator::Base | 1 << Animator::Additive | (role ? roles[number].layers : 0);
        slots.push_back({bone, known.back().at, known.back().size, role ? Quat{} : known.back().turn, {}, layers, role});
    }
    rest = std::move(known);

    for (auto [fingers, side] : {std::pair{Bone::LeftFingers, "Left"}, std::pair{Bone::RightFingers, "Right"}})
        if (auto* own = slot(static_cast<int>(fingers))) {
            int place = slotOf[static_cast<size_t>(fingers)];
            if (auto tips = own->object->find(std::string(side) + "Fingertips")) followers.push_back({tips, place});
            if (auto thumb = own->object->parent()->find(std::string(side) + "Thumb")) followers.push_back({thumb, place});
        }
}

const BodyBones::Slot* BodyBones::slot(int number) const {
    int place = bound() ? slotOf[static_cast<size_t>(number)] : -1;
    return place < 0 ? nullptr : &slots[static_cast<size_t>(place)];
}

float BodyBones::hipsHeight() const {
    auto* hips = slot(static_cast<int>(Bone::Hips));
    return hips ? hips->restAt.y : 0;
}
