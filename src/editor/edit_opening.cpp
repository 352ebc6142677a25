/*
 * Opens the canvas on one person, fills its pages for them and holds the world still meanwhile.
 * Show, ShowAgain and ShowNext end in open, which chooses the person first, because what follows
 * reads EditChara and EditCharaStatus. ChangePage then remembers who is posed and decides through
 * holdWorld whether the world is held. Closing leads to end, which leaves posed_ as it is, so a
 * picture can outlast the canvas.
 */
#include "combat/item.hpp"
#include "core/invoker.hpp"
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "inventory/inventory.hpp"
#include "looks/edit_type.hpp"
#include "looks/markers.hpp"
#include "looks/painting.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/dance_generic.hpp"
#include "people/abilities/jet_pack.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "people/status_manager.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/stillness.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/text_field.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "shapes/person_objects.hpp"
#include "town/system_manager.hpp"
#include "town/town_camera.hpp"
#include "town/town_menus.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"

// Only the edited person and the player move while the canvas is open. The world's own time goes on for them, so that
// dances dance and the camera glides; everybody else and the town's clock wait.

static const bool fields = [] {
    using M = CanvasCharaEditManager;
    Fields<M> it(typeOf<M>());
    it.field("EditChara", &M::EditChara);
    it.field("NowPlayer", &M::NowPlayer);
    it.field("LipSync", &M::LipSync);
    it.field("ScrollMain", &M::ScrollMain);
    it.field("ScrollPoseMode", &M::ScrollPoseMode);
    it.field("ScrollItem", &M::ScrollItem);
    it.field("ScrollCamera", &M::ScrollCamera);
    it.field("MainPanel", &M::MainPanel);
    it.field("Tabs", &M::Tabs);
    it.field("PartsShown", &M::PartsShown);
    it.field("inputField", &M::inputField);
    it.field("WayToPoses", &M::WayToPoses);
    it.field("WayToNext", &M::WayToNext);
    it.field("ToggleSpeechBubble", &M::ToggleSpeechBubble);
    it.field("ButtonHair", &M::ButtonHair);
    it.field("ButtonEye", &M::ButtonEye);
    it.field("ButtonCloth", &M::ButtonCloth);
    it.field("ButtonCloth2", &M::ButtonCloth2);
    it.field("ButtonClothUV", &M::ButtonClothUV);
    it.field("ButtonAcce", &M::ButtonAcce);
    it.field("ButtonAcce2", &M::ButtonAcce2);
    it.field("ButtonGlasses", &M::ButtonGlasses);
    it.field("ButtonMask", &M::ButtonMask);
    it.field("ButtonAngerEye", &M::ButtonAngerEye);
    it.field("ButtonSadnessEye", &M::ButtonSadnessEye);
    it.field("ButtonEyeOpen", &M::ButtonEyeOpen);
    it.field("ButtonAngerEyeBrows", &M::ButtonAngerEyeBrows);
    it.field("ButtonAfraidEyeBrows", &M::ButtonAfraidEyeBrows);
    it.field("ButtonSadMouth", &M::ButtonSadMouth);
    it.field("ButtonSadMouth50", &M::ButtonSadMouth50);
    it.field("ButtonSmileMouth", &M::ButtonSmileMouth);
    it.field("ButtonMouthOpenBig", &M::ButtonMouthOpenBig);
    it.handler("ChangePage", &M::ChangePage);
    it.handler("ShowNext", &M::ShowNext);
    // showWhatThereIs asks for this one by its name after a delay, so the string has to be the
    // same there.
    it.handler("NameNext", &M::NameNext);
    return true;
}();

// ---- Who is edited ----

void EditOpening::InitializeEditChara() {
    if (!EditChara) choose(TownPlayer::now().m_Character);
}

// Both references change together here. Null clears both, and somebody without a CharacterStatus
// leaves EditCharaStatus empty, at which open gives up.
void EditOpening::choose(const Ref<Object>& whom) {
    EditChara = whom;
    EditCharaStatus = whom ? whom->get<CharacterStatus>() : Ref<CharacterStatus>();
}

/// Whoever is posed lets go of what is in the hands, but for the fists.
static void emptyHands(Object& who) {
    auto carried = who.get<Inventory>();
    auto held = carried ? carried->GetCurrentItem(Inventory::Kind::Primary) : Ref<Item>();
    if (held && held->name().find("Fist") == std::string::npos) carried->UnequipCurrentItem(true);
}

// ---- Opening ----

constexpr int Standing = 1;                            // the first poses that one sees

void EditOpening::Show(bool player, int page) {
    auto& town = TownPlayer::now();
    // Without a status for the player there is no GiveChara to ask, so the player is taken.
    auto  whom = player || !town.m_CharacterStatus ? town.m_Character : town.m_CharacterStatus->GiveChara;
    NowPlayer = player;
    open(whom, page);
    // open has already set page_, so ChangePage does not notice that Items was left and does not
    // colour anybody; hence the call here.
    if (page_ != Items) editor().ColourPeople();
}

void EditOpening::ShowAgain() { EditChara ? open(EditChara, -1) : Show(true); }

void EditOpening::ShowNext() {
    auto next = editor().NextBeside();
    if (!next) return;
    // Set before open, which reads it to decide whether the person has to be kept here.
    NowPlayer = next == TownPlayer::now().m_Character;
    open(next, -1);
}

void EditOpening::open(const Ref<Object>& whom, int page) {
    auto& canvas = editor();
    bool  player = NowPlayer;
    // holdWorld takes hold only while nothing is held. Letting go first makes it ask anew who is
    // in the picture.
    world_.letGo();
    for (auto& part : {Tabs, canvas.ColorParts, inputField ? Ref<Object>(inputField->object()) : Ref<Object>()}) show(part, true);     // a paint shop has none
    choose(whom);
    if (!EditCharaStatus) return;
    TownCamera::now().SetDragThreshold_ScrollView();
    // The number is the player's, also when somebody else is edited. The mate is loaded again only
    // when it differs from the one loaded last.
    int body = TownPlayer::now().m_CharaNum;
    if (canvas.LoadedMateCharaNum != body) canvas.LoadMate();
    canvas.EditCharaNum = body;
    if (inputField) inputField->text = StatusManager::GetName(EditCharaStatus);
    if (EditChara->get<DanceGeneric>()) TownMessages::now().ShowEventNotice(Localize::FindMessage("動物は表情、セリフの操作はできません"));
    showWhatThereIs();
    emptyHands(*EditChara);
    if (!player) canvas.KeepHere(*EditCharaStatus);

    // A negative page means the last one about people: after Camera and then Items, -1 opens
    // Camera.
    page_ = page < 0 ? aboutPeople_ : page;
    // Before ChangePage, because HoldBack does nothing until begin has set isActive.
    canvas.object()->setActive(true);
    if (canvas.PoseNum < 0) canvas.ShowCategory(Standing);
    ChangePage(page_);
    frame(true);
    Time::setScale(1);
    struct { const Ref<Toggle>& choice; bool on; } const kept[] = {
        {canvas.toggleTouchSelectSwitch, PropsSelection::TouchSelectMode},
        {canvas.toggleSelectEffect, PropsSelection::PropsSelectEffectShow},
        {canvas.toggleSelectEffectLoop, PropsSelection::PropsSelectEffectLoop},
        {ToggleSpeechBubble, EditCharaStatus->FukidashiON},
    };
    // Set silently, so that showing a setting is not taken for somebody changing it.
    for (auto& [choice, on] : kept)
        if (choice) choice->setSilently(on);
}

void EditOpening::showWhatThereIs() {
    auto& canvas = editor();
    auto  colours = [&](EditType part) { return coloursOf(*EditChara, part); };
    auto  looks = EditChara->get<PersonLooks>();
    // A patterned outfit gets ButtonClothUV in place of both cloth colour buttons.
    bool  patterned = looks && Dyes::of(looks->wanted().outfit).patterned;
    show(ButtonHair, colours(EditType::Hair) > 0);
    show(ButtonEye, colours(EditType::Eye) > 0);
    show(ButtonCloth, !patterned && colours(EditType::Cloth) > 0);
    // The second button needs a second colour: one colour shows ButtonCloth alone, two show both.
    show(ButtonCloth2, !patterned && colours(EditType::Cloth) > 1);
    show(ButtonClothUV, patterned);
    show(ButtonAcce, colours(EditType::HairAcce) > 0);
    show(ButtonAcce2, colours(EditType::HairAcce) > 1);
    show(ButtonGlasses, colours(EditType::Glasses) > 0);
    show(ButtonMask, colours(EditType::Mask) > 0);

    auto& face = *EditCharaStatus;
    // -1 says that this face has no such shape, so there is nothing for the button to move.
    show(ButtonAfraidEyeBrows, face.ShapeKey_EyeBrowAfraid != -1);
    show(ButtonAngerEye, face.ShapeKey_Eyeanger != -1);
    show(ButtonAngerEyeBrows, face.ShapeKey_EyeBrowAnger != -1);
    show(ButtonEyeOpen, face.ShapeKey_EyeOpen != -1);
    // Both buttons for the sad mouth hang on the same shape.
    show(ButtonSadMouth, face.ShapeKey_MouthAfraid != -1);
    show(ButtonSadMouth50, face.ShapeKey_MouthAfraid != -1);
    show(ButtonSadnessEye, face.ShapeKey_Eyesadness != -1);
    show(ButtonSmileMouth, face.ShapeKey_MouthSmile != -1);
    show(ButtonMouthOpenBig, face.ShapeKey_MouthOpenBig != -1);

    constexpr float seen = .3f;                        // seconds: whoever walked on behind one's back stands there only once in view
    NameNext();
    canvas.later("NameNext", seen);

    ShowPartsSeen();
    canvas.RefreshHeadScaleText();
    canvas.RefreshPanelsHoldHands();
    canvas.RefreshPosButton();
    canvas.ShowAnimeSpeed();
    canvas.ShowHeldPose();
    canvas.ItemPropsSaveSlotChange(false, false);
    canvas.RefreshPropsDetailPanels();
}

void EditOpening::NameNext() {
    auto next = editor().NextBeside();
    show(WayToNext, next.alive());
    if (next && WayToNext) WayToNext->find("Text")->get<Text>()->text = StatusManager::GetName(next->get<CharacterStatus>());
}

void EditOpening::ShowPartsSeen() {
    // The first renderer found speaks for the whole part. Where nothing is worn, or it has no
    // renderer, the answer is true, so showAll finds nothing to switch on there.
    auto isSeen = [](const Ref<Component>& worn) {
        auto look = worn ? worn->object()->inChildren<Renderer>(true) : Ref<Renderer>();
        return !look || look->enabled();
    };
    auto offer = [&](const char* name, const Ref<Component>& worn, std::optional<bool> seen = {}) {
        auto choice = PartsShown ? PartsShown->find(name) : Ref<Object>();
        show(choice, worn.alive());
        if (choice) choice->get<Toggle>()->setSilently(seen.value_or(isSeen(worn)));
    };
    offer("Character", EditCharaStatus);
    // Hat and hair accessory share one switch; if both are worn, it tells about the hat.
    offer("Hat", EditChara->inChildren<BoushiScript>(true) ? Ref<Component>(EditChara->inChildren<BoushiScript>(true)) : EditChara->inChildren<HairAcceScript>(true));
    offer("Mask", EditChara->inChildren<MaskScript>(true));
    offer("Wings", EditChara->inChildren<WingsScript>(true));
    offer("Tail", EditChara->inChildren<TailScript>(true));
    offer("Bag", EditChara->inChildren<Kaban>(true));
    auto pack = EditChara->inChildren<JetPackOpenClose>(true);
    offer("Jet pack", pack, pack && pack->Visible);    // folded, it shows nothing
}

void EditOpening::ChangePage(int page) {
    if (page < Main || page > Camera) return;
    auto& canvas = editor();
    // Compared before page_ changes, since the old page decides whether people need their colours
    // again.
    if (page_ == Items && page != Items) canvas.ColourPeople();
    page_ = page;
    if (page != Items) aboutPeople_ = page;
    // Each person is noted once, however often the pages change. endPicture goes through this
    // list, so whoever is missing from it keeps their pose when the picture ends.
    if (page != Items && !canvas.PaintsCar && std::ranges::find(posed_, EditChara) == posed_.end()) posed_.push_back(EditChara);
    if (page == Poses) canvas.AnimalHumanoid();
    // Indexed by Page, so the order has to be that of the enum.
    const Ref<Object> pages[] = {ScrollMain, ScrollPoseMode, ScrollItem, ScrollCamera};
    show(MainPanel, page != Items);
    for (int i = Main; i <= Camera; i++) show(pages[i], i == page);
    if (page == Items) showThings();
    holdWorld();
}

/// Whoever poses wants something to hold; whoever comes to build goes on with that.
void EditOpening::showThings() {
    auto& canvas = editor();
    bool  standing = canvas.itemParentType == ItemParentType::Props;
    // With nobody posed it is Props. With somebody posed, Props turns into WristR, and another
    // parent chosen earlier stays.
    canvas.ChangeItemParent(posed_.empty() ? ItemParentType::Props : standing ? ItemParentType::WristR : canvas.itemParentType);
    canvas.ShowChip();
    canvas.ChooseItemColour();
    canvas.RefreshSharePropsUIs();
    show(WayToPoses, !posed_.empty());
}

/// For a picture the town stands still. Whoever builds in it wants to see it live.
void EditOpening::holdWorld() {
    if (page_ == Items) {
        world_.letGo();
        for (auto& prop : editor().PropslistObjs)
            if (prop) HoldBack(*prop);
    } else if (!StillWorld::holds()) {
        // Changing between the pages about people keeps the hold that is there; coming from Items,
        // a new one begins.
        world_.hold(editor().InPicture());
    }
}

void EditOpening::HoldBack(Object& prop) {
    if (isActive && prop.tag() == "Enemy") setStill(prop, true);
}

// ---- The camera stands before them, and looks past them as far as the page reaches ----

float EditOpening::freeShare() {
    auto canvas = CanvasCharaEditManager::Instance;
    auto page = canvas && canvas->MainPanel ? canvas->MainPanel->find("Page") : Ref<Object>();
    // Where the page begins, as a share of the width: at 1152 of 1920 pixels it is 0.6. Without a
    // page the whole width is free, which is 1.
    return page ? clamp01(page->get<Place>()->spot().frame.toScreen({}).x / static_cast<float>(Screen::width())) : 1;
}

void EditOpening::frame(bool on) {
    auto camera = TownCamera::here() ? TownCamera::now().m_CameraController : Ref<CameraController>();
    if (!camera || (!on && !framed_)) return;          // another page has it
    framed_ = on;
    constexpr float above = 6;                         // degrees
    Vec2 screen = Canvas::wholeScreen().size;
    // Half the covered share is how far the middle of the free part lies from the middle of the
    // screen, here in screen heights. With 0.6 free on 1920 by 1080 it is 0.2 * 1920 / 1080, about
    // 0.36.
    camera->Aside = on ? (1 - freeShare()) / 2 * screen.x / screen.y : 0;
    auto whom = on ? EditChara : TownPlayer::now().m_Character;
    if (!whom) return;
    if (camera->Character() != whom) camera->SetCharacter(whom);
    // Both values are differences from where the camera is now. 180 degrees more than the person's
    // own direction looks them in the face, and a pitch of 10 needs -4 to come to 6.
    if (on && page_ != Items) camera->Turn(turnBetween(camera->m_Yaw, whom->angles().y + 180), above - camera->m_Pitch);
}

// ---- While it is open, and how it ends ----

void EditOpening::begin() {
    isActive = true;
    if (TownCamera::here()) editor().RefreshCameraPosText();
}

/// The tick, another scene, a menu, a fall: all lead here.
void EditOpening::end() {
    auto& canvas = editor();
    // First of all, so that JoinIn and HoldBack do nothing from here on.
    isActive = false;
    world_.letGo();
    show(MainPanel, false);
    show(ScrollItem, false);
    if (canvas.itemParentType == ItemParentType::Props) canvas.ResetMultiSelectProps(false, false);
    if (!TownTalk::here() || !EditChara) return;
    canvas.LeaveCar();
    // During ClearView the camera stays on the picture, and keepPicture gives it back later.
    if (!clearView_) frame(false);
    bool playing = TownMenus::now().m_CanvasUserController && TownMenus::now().m_CanvasUserController->activeSelf();
    if (playing) TownTalk::now().HideSentakusi();      // else time belongs to whatever page has taken the controls away
}

Routine EditOpening::keepPicture() {
    auto player = TownPlayer::now().m_CharacterController;
    // Three things end the wait: the canvas opens again, the player is gone, or the player moves.
    // In the first case the camera stays with the page.
    co_await until([player] { return isActive || !player || player->m_Moving; });
    if (!isActive) frame(false);
}

void EditOpening::ClearView() {
    // The flag is up just while the canvas is switched off, for end to read.
    clearView_ = true;
    editor().object()->setActive(false);
    clearView_ = false;
    // The wait runs on SystemManager, as the canvas itself has just been made inactive.
    if (auto town = SystemManager::Instance) town->start(keepPicture());
}

void EditOpening::JoinIn(Object& friendly) {
    if (isActive) world_.join(friendly);
}

void EditOpening::ResumeTimeBriefly() {
    // Time that already runs at 1 is left alone, and no later stop is set for it.
    if (Time::scale() == 1) return;
    Time::setScale(1);
    Invoker::InvokeDelayed([canvas = CanvasCharaEditManager::Instance] { if (canvas) canvas->StopTime(); }, 1);
}

void EditOpening::StopTime() {
    // The delayed calls may come after the canvas has closed, and then time must not stop.
    if (editor().active()) Time::setScale(0);
}
