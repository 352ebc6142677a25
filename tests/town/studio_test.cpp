// A picture, as a player makes it: from the menu to the tick, and out of the editor by every other way.
#include "combat/health.hpp"
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/props_item_select_list.hpp"
#include "editor/worn_item.hpp"
#include "looks/dressing.hpp"
#include "looks/edit_type.hpp"
#include "looks/look_data.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/generic_anime.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/device.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/text_field.hpp"
#include "player/camera_controller.hpp"
#include "start/runtime_initializer.hpp"
#include "talk/chat_hp_ui.hpp"
#include "tests/test_world.hpp"
#include "town/town_camera.hpp"
#include "town/town_hours.hpp"
#include "town/town_menus.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"
#include "town/town_vehicles.hpp"
#include "vehicles/vehicle_camera_controller.hpp"

namespace {
const std::string paper = "/Screens/Pose/Page/Paper/";

// Hits the control itself and not a point on the screen, so the layout of the page does not
// matter. A missing path ends this helper alone, and the test goes on.
void press(const std::string& path) {
    auto control = World::find(path);
    ASSERT_TRUE(control) << path;
    if (auto toggle = control->get<Toggle>()) toggle->onClick();
    else control->get<Button>()->click();
}

/// Which parts of somebody are seen, and their colours.
struct Looks {
    std::vector<std::pair<bool, Colour>> parts;

    // A part without a material gets an empty colour and so keeps its place in the list. Looks are
    // compared place by place, so a part added or taken away makes them differ as well.
    explicit Looks(const Object& who) {
        for (auto& part : who.allInChildren<Renderer>()) parts.push_back({part->enabled(), part->materialCount() ? part->material()->colour() : Colour{}});
    }
    bool operator==(const Looks&) const = default;
};

/// Where all who walk are now, and who has gone how far since.
struct Crowd {
    std::vector<std::pair<Ref<Object>, Vec3>> all;

    Crowd() {
        for (auto& one : World::all<CharacterAI>()) all.push_back({one->object(), one->object()->position()});
    }
    // An empty answer means that nobody moved, and a failed check prints who did and how far. Up
    // to 0.05 counts as standing still; whoever has gone or been switched off since is passed
    // over.
    std::string moved() const {
        std::string names;
        for (auto& [one, at] : all)
            if (one && one->active() && length(one->position() - at) > 0.05f) names += one->name() + " " + std::to_string(length(one->position() - at)) + ", ";
        return names;
    }
};
}

// Changes one thing after another on the same open page, then leaves it in five ways. The first
// way alone is asked to undo the changes; all five must close the page and set clock and crowd
// going again.
TEST(StudioInTown, FourTapsMakeAPictureAndTimeGoesOnAfterEveryWayOut) {
    TestWorld town("08:05");                           // everybody is on the way to school
    RuntimeInitializer::InitializeBeforeSceneLoad();
    Scenes::load("Hollowmere");
    town.run(3);
    Localize::CurrentLanguageKey = LanguageKey::Japanese;
    auto me = TownPlayer::now().m_Character;
    auto open = [&] {
        TownMenus::now().ShowGameSetting();
        press("/Screens/Menu/Page/Paper/Buttons/Pose");
        town.run(0.5f);
        EXPECT_TRUE(CanvasCharaEditManager::isActive);
    };

    auto& canvas = *CanvasCharaEditManager::Instance;  // a paint shop stops the car and asks for its colour
    // There may be no vehicle camera; driven is then a mere filler, and the check after closing is
    // left out.
    auto  view = TownVehicles::now().m_VehicleCameracontroller;
    auto  driven = view ? view->mode : VehicleCameraMode::SmoothFollow;
    canvas.ShowCar();
    EXPECT_TRUE(World::find(paper + "Main/Color/Palette"));
    EXPECT_FALSE(World::find("/Screens/Pose/Page/Tabs"));
    EXPECT_EQ(canvas.EdittingType, EditType::Car);
    press(paper + "Close");
    if (view) { EXPECT_EQ(view->mode, driven); }

    TownMenus::now().ShowGameSetting();
    press("/Screens/Menu/Page/Paper/Buttons/Props");
    EXPECT_TRUE(World::find("/Screens/Props"));
    press("/Screens/Props/Page/Paper/Close");

    open();                                            // people, though things were on the page before
    press("/Screens/Pose/Page/Tabs/Body");
    press(paper + "Main/Body/Numbers");
    town.frames(2);
    EXPECT_TRUE(World::find("/Screens/Numbers"));
    press("/Screens/Numbers/Page/Paper/Close");
    press("/Screens/Pose/Page/Tabs/Poses");
    // Taken with the page already open, so whoever is found to have moved did so while everybody
    // should be held.
    Crowd before;
    float hour = TownHours::now().GameTime;
    // Changes the pose's speed as ten taps would, so that the tick has something to undo when
    // Speed must be back at 1.
    for (int i = 0; i < 10; i++) canvas.PoseAnimeSpeedSet(false);
    press(paper + "PoseMode/Poses/List/Content/Flower Face");
    town.run(1);
    EXPECT_TRUE(me->get<RigidbodyCharacterController>()->m_GenericAnime->IsActive());
    EXPECT_EQ(World::find(paper + "PoseMode/Poses/Played")->get<Text>()->text, "お花フェイス");
    press("/Screens/Pose/Page/Tabs/Faces");
    press(paper + "Main/Faces/List/Content/SetSmileEyes");
    EXPECT_TRUE(TownPlayer::now().m_CharacterStatus->PoseEyeSmile);
    press("/Screens/Pose/Page/Tabs/Color");
    press(paper + "Main/Color/Palette/Content/12");    // the hair's, which is marked
    EXPECT_EQ(*LookData::ChosenColor(TownPlayer::now().m_CharaNum, EditType::Hair, 0), 12);
    press("/Screens/Pose/Page/Tabs/Words");
    auto line = World::find(paper + "Main/Words/Low/Line")->get<TextField>();
    line->onClick();
    line->type("Cheese!");
    line->finish();
    press(paper + "Main/Words/Low/Say");
    town.frames(2);
    // Owner, sight and text must fit in one and the same bubble, as each alone could belong to
    // another one.
    EXPECT_TRUE(std::ranges::any_of(TownTalk::now().ChatBubbles, [&](auto& one) { return one->m_Character == me && one->_isVisible && one->ChatText->text == "Cheese!"; }));
    press("/Screens/Pose/Page/Tabs/Filters");
    press(paper + "CameraMode/Filters/List/Content/12");
    EXPECT_EQ(TownCamera::now().m_Camera->filters.back().name, "CameraFilter12");
    town.run(3);
    // Exactly equal, not nearly: over four seconds have run since hour was read, and the clock
    // must not have moved at all.
    EXPECT_EQ(TownHours::now().GameTime, hour);
    EXPECT_EQ(before.moved(), "");                     // they hold their breath, and nobody has sunk or slid

    press("/Screens/Pose/Page/Tabs/Body");
    // Taken after the hair's colour was chosen, so whatever that changed is to stay after the
    // tick. Hiding the person and dyeing all of them come later and must be undone.
    Looks own(*me);
    press(paper + "Main/Body/Shown/Jet pack");
    EXPECT_TRUE(me->findBelow("face")->get<Renderer>()->enabled()) << "only the pack goes";
    press(paper + "Main/Body/Shown/Character");
    // The press before hid the person; this one shows them again, and the pack with them. The
    // third hides them once more, so that the tick finds somebody unseen.
    press(paper + "Main/Body/Shown/Character");
    EXPECT_TRUE(World::find(paper + "Main/Body/Shown/Jet pack")->get<Toggle>()->isOn()) << "it came back with the person";
    press(paper + "Main/Body/Shown/Character");
    canvas.ChangeColor(3, EditType::Chara, false);
    EXPECT_FALSE(own == Looks(*me));
    canvas.SetCharaRotateAdd(20, 0, 0);

    // The tick comes first because it has to find the changes made above. The fall comes last, as
    // it leaves a player without health.
    struct { const char* way; std::function<void()> leave; } ways[] = {
        {"the tick", [&] { press(paper + "Close"); }},
        {"a clear view", [&] { press("/Screens/Pose/Clear view"); }},
        {"the menu", [&] {
            TownMenus::now().ShowGameSetting();
            town.frames(3);
            EXPECT_FALSE(World::find("/Screens/Pose"));                // it would lie over the menu
            TownMenus::now().SettingBack();
        }},
        {"a change of character", [&] { TownPlayer::now().ChangeSelectCharacter(0, true); town.run(1); press(paper + "Close"); }},
        {"a fall", [&] { TownPlayer::now().m_Character->get<Health>()->m_CurrentHealth = 0; }},
    };
    for (auto& [way, leave] : ways) {
        // The first way starts from the page as it stands; a later one needs it opened again,
        // since the way before has closed it.
        if (!CanvasCharaEditManager::isActive) open();
        leave();
        town.frames(3);
        EXPECT_FALSE(CanvasCharaEditManager::isActive) << way;
        EXPECT_FALSE(World::find("/Screens/Pose")) << way;
        // Made a string first, as two plain character pointers would be compared by address.
        if (way == std::string("the tick")) {          // all is as before; for a photograph all stays
            EXPECT_FALSE(me->get<RigidbodyCharacterController>()->m_GenericAnime->IsActive());
            EXPECT_FALSE(TownPlayer::now().m_CharacterStatus->PoseEyeSmile);
            EXPECT_EQ(me->get<Animator>()->Speed, 1);  // or no step would be taken
            EXPECT_TRUE(TownCamera::now().m_Camera->filters.empty());
            EXPECT_TRUE(own == Looks(*me)) << "nobody walks on unseen, or dyed from head to foot";
            // This is the cosine of the tilt: .999 allows less than three degrees, while a tilt of
            // 20 would give about .94.
            EXPECT_GT((me->rotation() * Up).y, .999f) << "nor tilted";
        }
        // Both are read anew after leaving, so the two seconds that follow must move the clock and
        // at least one person by themselves.
        before = Crowd();
        hour = TownHours::now().GameTime;
        town.run(2);
        EXPECT_GT(TownHours::now().GameTime, hour) << way;
        EXPECT_NE(before.moved(), "") << way;
    }
}

// What is done on the page must reach the friend and not the player, outlast a clear view, and end
// with the tick.
TEST(StudioInTown, AFriendIsPosedFromTheTalkMenuAndGoesOnAfterwards) {
    TestWorld town("08:05");
    RuntimeInitializer::InitializeBeforeSceneLoad();
    Scenes::load("Hollowmere");
    town.run(3);
    auto me = TownPlayer::now().m_CharacterStatus;
    Ref<CharacterStatus> friendly;
    for (auto& one : World::all<CharacterAI>())
        if (one->m_CharacterStatus && one->object()->tag() == "Character 1" && one->m_RigidbodyCC && !friendly) friendly = one->m_CharacterStatus;
    ASSERT_TRUE(friendly);
    // Liking is kept under the ID of whoever is liked, so this is what the friend thinks of the
    // player. ShowTalk takes no argument, so the partner is named beforehand through GiveChara.
    friendly->Likability[me->ID] = 300;
    friendly->m_Controller->SetPosition(me->object()->position() + me->object()->forward() * 1.2f);
    me->GiveChara = friendly->object();
    TownTalk::now().ShowTalk();
    press("/Screens/Talk/Page/Paper/Buttons/Edit");
    town.run(0.5f);
    auto& canvas = *CanvasCharaEditManager::Instance;
    ASSERT_TRUE(CanvasCharaEditManager::isActive);
    EXPECT_EQ(canvas.EditChara, friendly->object());
    EXPECT_FALSE(canvas.NowPlayer);
    EXPECT_EQ(Time::scale(), 1);

    press(paper + "PoseMode/Poses/List/Content/Victory Arm Up");
    town.run(2);
    EXPECT_TRUE(friendly->m_Controller->m_GenericAnime->IsActive());
    EXPECT_FALSE(me->m_Controller->m_GenericAnime->IsActive());
    press("/Screens/Pose/Things");
    // The place is chosen before the thing, and the list is asked for that same place, so that the
    // number fits the head.
    canvas.ChangeItemParent(ItemParentType::Head);
    canvas.SetItemObj(PropsItemSelectList::Instance->Offered(ItemParentType::Head, PropsType::All)[1]->Num, 0);
    EXPECT_TRUE(WornItem::on(friendly->object(), ItemParentType::Head));
    EXPECT_FALSE(WornItem::on(me->object(), ItemParentType::Head)) << "who poses gets the hat";
    canvas.ChangePage(EditOpening::Poses);
    press("/Screens/Pose/Clear view");
    Vec3 at = friendly->object()->position();
    town.run(3);
    EXPECT_TRUE(friendly->m_Controller->m_GenericAnime->IsActive());
    EXPECT_LT(length(friendly->object()->position() - at), 0.1f);      // and stays for the photograph

    // The clear view just put the page away. It takes the tick to end the pose, and after it the
    // friend's AI must be on and the camera back with the player.
    canvas.Show(true);
    press(paper + "Close");
    town.run(1);
    EXPECT_FALSE(friendly->m_Controller->m_GenericAnime->IsActive());
    EXPECT_TRUE(friendly->m_CharacterAI->enabled());
    EXPECT_EQ(TownCamera::now().m_CameraController->Character(), me->object());
}

TEST(StudioInTown, TwoWhoHoldHandsPoseEachInTheirOwnWayForOnePhoto) {
    TestWorld town("12:30");
    RuntimeInitializer::InitializeBeforeSceneLoad();
    Scenes::load("Hollowmere");
    town.run(3);
    auto me = TownPlayer::now().m_CharacterStatus;
    Ref<CharacterStatus> pal;
    // Keeps the first who fits. Somebody who sits is passed over, as they are to be led by the
    // hand.
    for (auto& one : World::all<CharacterAI>())
        if (!pal && one->object()->tag() == "Character 1" && one->m_RigidbodyCC && one->m_CharacterStatus && !does<Sit>(*one->object())) pal = one->m_CharacterStatus;
    ASSERT_TRUE(pal);
    pal->Likability[me->ID] = 300;
    pal->m_Controller->SetPosition(me->object()->position() + me->object()->forward() * 1.2f);
    me->GiveChara = pal->object();
    TownTalk::now().ShowTalk();
    press("/Screens/Talk/Page/Paper/Buttons/Hold hands");
    town.run(1);
    ASSERT_TRUE(pal->m_CharacterAI->isHoldHands);

    // Gives the name of the running pose, or nothing. bothPose joins the two with a bar, so one
    // comparison tells who holds which pose, and a bare bar means that neither poses.
    auto poses = [](const CharacterStatus& who) { return who.m_Controller->m_GenericAnime->IsActive() ? who.m_Controller->m_GenericAnime->GetBaseState() : std::string(); };
    auto bothPose = [&] { return poses(*me) + "|" + poses(*pal); };
    TownMenus::now().ShowGameSetting();
    press("/Screens/Menu/Page/Paper/Buttons/Pose");
    press(paper + "PoseMode/Poses/List/Content/Flower Face");
    press("/Screens/Pose/Next");
    EXPECT_EQ(CanvasCharaEditManager::Instance->EditChara, pal->object());
    press(paper + "PoseMode/Poses/List/Content/Victory Arm Up");
    town.run(2);
    EXPECT_EQ(bothPose(), "Flower Face|Victory Arm Up");
    // Goes on to the next person until it is the player's turn again. Nine presses are the limit,
    // so the loop ends even if that turn never comes.
    for (int others = 0; others < 9 && CanvasCharaEditManager::Instance->EditChara != me->object(); others++) press("/Screens/Pose/Next");
    EXPECT_EQ(CanvasCharaEditManager::Instance->mtext->text, "Flower Face") << "the page tells what each holds";

    std::string photo;
    float       share = 1;
    // Takes the place of the device's sharing and notes the poses and the pictured share at the
    // very moment of the picture, which a look afterwards could miss.
    device().shareScreenshot = [&] {
        photo = bothPose();
        share = device().pictured;
        return true;
    };
    press("/Screens/Pose/Picture");
    town.run(1);
    // The handler refers to locals of this test, so it is taken out again once the picture is
    // made.
    device().shareScreenshot = nullptr;
    EXPECT_EQ(photo, "Flower Face|Victory Arm Up");
    EXPECT_EQ(share, EditOpening::freeShare()) << "what one sees beside the page";
    auto hand = [](const CharacterStatus& who, Bone side) { return who.object()->get<Animator>()->bone(side)->position(); };
    EXPECT_LT(distance(hand(*me, Bone::RightHand), hand(*pal, Bone::LeftHand)), 0.25f);

    press("/Screens/Pose/Clear view");                 // from here one may go and ask one more
    // Merely opening the talk must not end either pose. It is shut again with nothing chosen
    // before the page comes back.
    TownTalk::now().ShowTalk();
    town.frames(3);
    EXPECT_EQ(bothPose(), "Flower Face|Victory Arm Up");
    TownTalk::now().m_CanvasTalk->setActive(false);
    CanvasCharaEditManager::Instance->ShowAgain();
    press(paper + "Close");
    town.run(1);
    EXPECT_EQ(bothPose(), "|");
    EXPECT_TRUE(pal->m_CharacterAI->isHoldHands);
    EXPECT_FALSE(pal->m_CharacterAI->enabled()) << "whoever is led by the hand goes nowhere else";
}

// Presses arrows and watches which way a point on the thing goes in the picture, so an arrow is
// judged by what the player sees and not by an axis of the world.
TEST(StudioInTown, ArrowsPointWhereThingsGo) {
    TestWorld town("11:00");
    RuntimeInitializer::InitializeBeforeSceneLoad();
    Scenes::load("Hollowmere");
    town.run(3);
    auto me = TownPlayer::now().m_Character;
    auto hat = Dressing::ChangeHairAcce(me, 19), glasses = Dressing::ChangeGlasses(me, 3), mask = Dressing::ChangeMask(me, 1);
    TownMenus::now().ShowGameSetting();
    press("/Screens/Menu/Page/Paper/Buttons/Pose");
    town.run(1);
    press("/Screens/Pose/Page/Tabs/Body");
    town.frames(2);
    // No frame runs between the two readings, so the camera stands still and the difference comes
    // from the thing alone.
    auto goes = [&](const Object& thing, const std::string& button, Vec3 spot) {       // on the picture: right, up and away
        auto eye = TownCamera::now().m_Camera;
        Vec3 before = eye->toScreen(thing.toWorld(spot));
        press(button);
        return eye->toScreen(thing.toWorld(spot)) - before;
    };
    enum { Right, Up, Away };
    // The enum's Up hides the direction of that name here, so Top is written out. A turn about the
    // thing's own origin leaves that point where it is, so for turns a point one above it is
    // watched.
    constexpr Vec3 Middle{}, Top{0, 1, 0};
    struct { Ref<Object> thing; const char* row; const char* pair; int way; float side; Vec3 spot; } cases[] = {
        {me, "CharaSetPosX Y", "A", Right, -1, Middle},      {me, "CharaSetPosX Y", "B", Up, 1, Middle},      {me, "CharaSetPosZ RotateY", "A", Away, -1, Middle},
        {hat, "HairAcceSetPosX Y", "A", Right, -1, Middle},  {hat, "HairAcceSetPosX Y", "B", Up, 1, Middle},  {hat, "HairAcceSetPosZ", "A", Away, -1, Middle},
        {glasses, "GlassesSetPosX Y", "A", Right, -1, Middle}, {glasses, "GlassesSetPosX Y", "B", Up, 1, Middle}, {mask, "MaskAcceSetPosX Y", "B", Up, 1, Middle},
        {me, "CharaSetRotateX Z", "B", Right, -1, Top}};
    // The less arrow must move the spot to the given side, the more arrow to the other. With side
    // -1, a move of -5 for less gives -5 * -1 = 5, and one of 5 for more gives 5 * 1 = 5. Both are
    // above 0; an arrow that goes the wrong way gives -5.
    for (auto& [thing, row, pair, way, side, spot] : cases)
        for (bool more : {false, true})
            EXPECT_GT(goes(*thing, paper + "Main/Body/Nudges/Content/" + row + "/" + pair + (more ? " more" : " less"), spot)[way] * (more ? -side : side), 0) << row << pair << more;
    press(paper + "Close");

    auto& canvas = *CanvasCharaEditManager::Instance;
    TownMenus::now().ShowGameSetting();
    press("/Screens/Menu/Page/Paper/Buttons/Props");
    town.run(1);
    constexpr int chair = 10062;
    canvas.SetItemObj(chair, 0);
    // The chair is the first of the placed things. One press of less must tip its top to the left
    // in the picture, so the spot above it is watched and not its origin.
    EXPECT_LT(goes(*canvas.PropslistObjs[0], "/Screens/Props/Page/Paper/Turn/Rows/Content/Tilt/B less", Top).x, 0);
}
