#include "core/localize.hpp"
#include "looks/chara_make_canvas_manager.hpp"
#include "looks/chara_make_manager.hpp"
#include "looks/chosen_look.hpp"
#include "looks/doll.hpp"
#include "looks/now_chara_making.hpp"
#include "looks/wearing.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/text_field.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "shapes/person_objects.hpp"
#include "shapes/person_tables.hpp"
#include "ui/calls.hpp"

// The boy and the girl as they are being made. Each stands there as one body with nothing but looks.

static const Register<CharaMakeManager> type("CharaMakeManager", [](Fields<CharaMakeManager>& it) {
    it.field("isFade", &CharaMakeManager::isFade); it.field("CharaNum", &CharaMakeManager::CharaNum);
    it.field("CanvasPlayMovieUnlock", &CharaMakeManager::CanvasPlayMovieUnlock); it.field("DollStand", &CharaMakeManager::DollStand);
    it.field("CameraTargetFace", &CharaMakeManager::CameraTargetFace); it.field("CameraTargetBody", &CharaMakeManager::CameraTargetBody);
    it.field("inputManager", &CharaMakeManager::inputManager);
});
static const Calls<CharaMakeManager> buttons{
    {"SetName", &CharaMakeManager::SetName},
};
static const Register<NowCharaMaking> marker("NowCharaMaking");

void CharaMakeManager::onWake() { Instance = this; }

void CharaMakeManager::onStart() {
    if (!DollStand) return;                            // here it only makes the bodies for the town
    ReadCostumes();
    if (Played < static_cast<int>(dolls_.size())) CharaNum = Played;
    ShowLook(1 - CharaNum);
    ShowLook(CharaNum);
    CameraTargetToBody();
    RefreshNameInput();
}

// ---- How they look ----

void settleHair(Object& doll) {
    auto looks = doll.get<PersonLooks>();
    if (looks->wanted().hat != looks->look.hat) looks->wearNow(looks->wanted());
}

bool isSewn(const std::string& outfit) { return tailor::Tables::read().outfits.contains(outfit); }

/// A ready-made body shows the face and the hair that are chosen; its clothes are its own.
static Ref<Object> copyDoll(PersonLook look, const Ref<Object>& stand) {
    auto asleep = makeObject("Asleep", stand);
    asleep->setActive(false);
    auto doll = copy(Resources::object(look.outfit), asleep);
    doll->setActive(false);
    doll->setParent(stand, Object::Keep::Local);
    asleep->destroy();
    auto looks = doll->get<PersonLooks>();
    look.outfit = looks->look.outfit;
    looks->wearNow(look);
    return doll;
}

Ref<Object> makeDoll(int chara, const PersonLook& look, const Ref<Object>& stand) {
    if (!isSewn(look.outfit)) return copyDoll(look, stand);
    auto doll = makeObject(look.outfit.substr(look.outfit.rfind('/') + 1), stand);
    doll->setActive(false);
    buildBody(*doll, look, false, tailor::Tables::read().outfits.at(look.outfit).root.c_str());
    auto who = doll->add<CharacterStatus>();           // nobody of the roster: it only tells how things fit
    who->Sex = chara % 2;
    who->setEnabled(false);
    markLook(*doll);
    return doll;
}

void CharaMakeManager::ShowLook(int chara) {
    if (!DollStand) return;
    Ref<Object> old = at(dolls_, chara), doll = makeDoll(chara, chosenLook(chara), DollStand);
    wearChosen(doll, chara);
    settleHair(*doll);
    float breath = 0;                                  // it does not start breathing anew with each shirt
    if (old) {
        doll->setLocalRotation(old->localRotation());
        if (auto animator = old->get<Animator>()) breath = animator->current().time;
        old->setActive(false);
        old->destroy();
    }
    at(dolls_, chara) = doll;
    doll->setActive(chara == CharaNum);
    doll->get<Animator>()->play("Move.Idle", Animator::Base, 0, breath);
    doll->get<Animator>()->update(0);
}

void CharaMakeManager::ChangeGender() {
    auto before = Doll();
    CharaNum = 1 - CharaNum;
    for (int chara : {0, 1})
        if (auto doll = at(dolls_, chara)) doll->setActive(chara == CharaNum);
    if (!DollStand) return;
    Played = CharaNum;
    Doll()->setLocalRotation(before->localRotation());
    Doll()->get<Animator>()->play("Move.Idle", Animator::Base, 0);
    RefreshNameInput();
    if (auto lists = CharaMakeCanvasManager::Instance) SelectPart(lists->Open);        // the other's hat may have one colour only
}

/// Their own name stands there until one types: it need not be wiped out first.
void CharaMakeManager::RefreshNameInput() {
    auto settings = SettingManager::Instance;
    if (!inputManager || !settings) return;
    auto slot = static_cast<size_t>(settings->Slot);
    auto& name = at(SettingManager::Cname[slot], CharaNum);
    inputManager->hint = Localize::FindName(at(SettingManager::OwnNames, CharaNum));
    inputManager->text = at(SettingManager::CnameChange[slot], CharaNum) ? name : "";
}

// ---- How they are looked at ----

static Ref<Object> headOf(const Ref<Object>& doll) {
    auto animator = doll ? doll->get<Animator>() : nullptr;
    return animator ? animator->bone(Bone::Head) : nullptr;
}

void CharaMakeManager::CameraTargetToFace() { view_ = CameraTargetFace; }
void CharaMakeManager::CameraTargetToBody() { view_ = CameraTargetBody; }

/// Glides to where it is sent, so far to the side that the doll stands in the middle of what the page leaves free.
void CharaMakeManager::lookOn(float step) {
    constexpr float freeMiddle = 230, middle = 975 / 2.f, speed = 5, usualHead = 1.33f;      // units; units; a second; metres
    auto camera = Camera::main();
    if (!camera || !view_ || !Doll()) return;
    Vec3  to = view_->position();
    if (auto head = headOf(Doll()); head && view_ == CameraTargetFace) to.y += head->position().y - DollStand->position().y - usualHead;
    float away = distance(flat(to), flat(DollStand->position()));
    float high = static_cast<float>(Screen::height()) / Canvas::unit();
    to += camera->object()->right() * ((middle - freeMiddle) * 2 * away * std::tan(radians(camera->fieldOfView / 2)) / high);
    camera->object()->setPosition(seen_ ? lerp(camera->object()->position(), to, speed * step) : to);
    seen_ = true;
}

void CharaMakeManager::TurnRound(bool back) { turnsTo_ = back ? 150.f : 0; }

/// The doll turns under the thumb, and a little further when it is let go.
void CharaMakeManager::onStep() {
    if (!DollStand || !Doll()) return;
    constexpr float most = 10, rest = 6, round = 420;  // degrees a frame; how soon it stands still; degrees a second
    float step = Time::realStep(), way = std::clamp(TouchControls::axis("Mouse X") * 2, -most, most);
    bool  held = false;
    for (auto& finger : Touches::now()) held |= !finger.ended;
    if (held) spin_ = way;
    else spin_ *= std::max(0.f, 1 - rest * step);
    if (way != 0) turnsTo_.reset();
    float now = Doll()->localAngles().y;
    float next = turnsTo_ ? moveTowardsAngle(now, *turnsTo_, round * step) : now - spin_;
    if (next != now) Doll()->setLocalAngles({0, next, 0});
    if (turnsTo_ && std::abs(turnBetween(next, *turnsTo_)) < .1f) turnsTo_.reset();
    lookOn(step);
}
