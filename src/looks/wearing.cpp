#include "looks/wearing.hpp"

#include "looks/dressing.hpp"
#include "looks/look_data.hpp"
#include "looks/markers.hpp"
#include "looks/material_change_color_info.hpp"
#include "people/character_status.hpp"
#include "platform/content/records.hpp"
#include "shapes/person_objects.hpp"
#include "town/body_kinds.hpp"

// Hats, glasses, masks, wings, tails and ears: all are things that hang at a place of the body, one of each kind.

FittingRules::Words wordsFor(Ref<CharacterStatus> who, int sex) {
    FittingRules::Words words{sex == 1 ? "girl" : "boy"};
    if (!who) return words;
    Ref<Object> body = who->object();
    if (BodyKinds::isChild(body)) words.push_back("child");
    if (BodyKinds::isCatButler(body)) words.push_back("cat butler");
    if (BodyKinds::isTeddy(body)) words.push_back("teddy");
    if (who->isHorse) words.push_back("horse");
    return words;
}

/// Of a new one that no rule knows yet.
static const char* usualPlace(const Object& thing) {
    if (thing.get<HairAcceScript>()) return "hat flat";
    if (thing.get<GlassesScript>()) return "glasses";
    if (thing.get<MaskScript>()) return "mask";
    if (thing.get<EarsScript>()) return "ears";
    if (thing.get<WingsScript>()) return "wings";
    return thing.get<TailScript>() ? "tail" : "";
}

static FittingRules& rules() {
    static FittingRules all("looks/worn");
    return all;
}
static const ReadAtStart table([] { rules().fit({}); });

static Fit fitOf(const Object& thing, Ref<PersonLooks> body, Ref<CharacterStatus> who) {
    std::string name = thing.name();
    name = name.substr(0, name.find("(Clone)"));
    std::string hair = body ? body->look.hair : "", face = body ? body->look.face : "";
    Fit fit = rules().fit({{"thing", {name}}, {"who", wordsFor(who, who ? who->Sex : 0)}, {"hair", {hair}}, {"face", {face}}});
    if (fit.by.empty()) fit.by = usualPlace(thing);
    return fit;
}

/// Under a hat hair lies flat, and stands up again without it.
void pressHair(Object& body) {
    auto looks = body.get<PersonLooks>();
    auto hat = body.inChildren<HairAcceScript>();
    if (!looks) return;
    bool flat = hat && fitOf(*hat->object(), looks, body.get<CharacterStatus>()).by.ends_with("flat");
    if (flat == looks->wanted().hat) return;
    PersonLook look = looks->wanted();
    look.hat = flat;
    looks->wear(look);
}

bool wearAtItsPlace(Object& thing) {
    auto body = thing.inParents<PersonLooks>(true);
    auto who = thing.inParents<CharacterStatus>(true);
    Fit  fit = fitOf(thing, body, who);
    if (fit.by.empty()) return false;
    auto place = body ? body->place(fit.by.substr(0, fit.by.find(' '))) : nullptr;
    auto bone = place ? body->object()->findBelow(place->bone) : nullptr;
    if (!bone) {                                       // an animal: the rule says where on its head
        thing.setLocalPose(fit.at * 0.01f, Quat::angles(fit.turn));
        thing.setLocalScale(fit.size);
        return true;
    }
    thing.setPose(bone->toWorld(place->at + fit.at * (0.01f * place->size)), bone->rotation() * Quat::angles(fit.turn));
    thing.setLocalScale(fit.size * place->size);
    return true;
}

// ---- Along to another body ----

template<class Marker> static void take(Object& from, Object& to, Ref<Object> MaterialChangeColorInfo::*ofOutfit, EditType part, const char* place) {
    auto linked = [&](Object& body) {
        auto info = body.get<MaterialChangeColorInfo>();
        return info ? info.get()->*ofOutfit : Ref<Object>();
    };
    auto looks = to.get<PersonLooks>();
    auto where = looks ? looks->place(place) : nullptr;
    auto bone = where ? to.findBelow(where->bone) : nullptr;
    auto face = bone ? bone->find("face") : nullptr;
    for (auto& marker : from.allInChildren<Marker>(true)) {
        Ref<Object> worn = marker->object();
        if (!bone || worn == linked(from)) continue;
        worn->setParent(face ? face : bone);
        worn->setActive((&from == &to || !linked(to)) && Dressing::LeavesRoom(looks->wanted().outfit, part));
        wearAtItsPlace(*worn);
    }
}

void takeAlong(Object& from, Object& to) {
    using Info = MaterialChangeColorInfo;
    take<HairAcceScript>(from, to, &Info::HairAcce, EditType::HairAcce, "hat");
    take<GlassesScript>(from, to, &Info::Glasses, EditType::Glasses, "glasses");
    take<MaskScript>(from, to, &Info::Mask, EditType::Mask, "mask");
    take<ItemEquipHead_Game>(from, to, &Info::Mask, EditType::Mask, "mask");       // out of the pocket
    take<EarsScript>(from, to, &Info::Ears, EditType::Ears, "ears");
    take<WingsScript>(from, to, &Info::Wings, EditType::Wings, "wings");
    take<TailScript>(from, to, &Info::Tail, EditType::Tail, "tail");
}

// ---- Found by others ----

static int numberOf(const LookTable& table, const std::string& name) { return name.empty() ? 0 : std::max(0, table.find(name)); }

template<class Marker> static void mark(Object& body, const char* name, Ref<Object> MaterialChangeColorInfo::*link) {
    auto piece = body.find("Mesh")->find(name);
    if (!piece) return;
    piece->add<Marker>();
    auto info = body.get<MaterialChangeColorInfo>();
    if (!info) info = body.add<MaterialChangeColorInfo>();
    info.get()->*link = piece;
}

void markLook(Object& body) {
    auto looks = body.get<PersonLooks>();
    auto face = body.findBelow("face"), hair = face ? face->find(looks->look.hair) : nullptr;
    if (face) face->add<FaceNum>()->num = numberOf(LookData::FaceRes[looks->look.girl], looks->look.face);
    auto who = body.get<CharacterStatus>();
    if (face && who && who->enabled()) face->add<IsRenderedFace>();    // a doll has nobody to wake
    if (hair) hair->add<HairScript>()->Num = LookData::GetHairNum(looks->look.hair);
    mark<BoushiScript>(body, "hat", &MaterialChangeColorInfo::HairAcce);
    mark<GlassesScript>(body, "glasses", &MaterialChangeColorInfo::Glasses);
    mark<MaskScript>(body, "mask", &MaterialChangeColorInfo::Mask);
    mark<WingsScript>(body, "wings", &MaterialChangeColorInfo::Wings);
    mark<TailScript>(body, "tail", &MaterialChangeColorInfo::Tail);
    mark<EarsScript>(body, "ears", &MaterialChangeColorInfo::Ears);
}
