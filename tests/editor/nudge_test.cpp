/*
 * Nudges parts and characters in a small studio and compares where they stood before with where
 * they stand afterwards. Steps come in by straight calls on the canvas, by messages that buttons
 * send, and through a window of numbers that works on whatever Show chose last. Many loops ask for
 * more than there is room for, so that the limit and not the step decides the result.
 */
#include "core/table_text_loader.hpp"
#include "editor/canvas_pos_scale.hpp"
#include "looks/markers.hpp"
#include "people/abilities/hand_ik_manager.hpp"
#include "people/body/lying.hpp"
#include "people/tongue_script.hpp"
#include "platform/ui/controls.hpp"
#include "tests/editor/studio.hpp"
#include "ui/button_setting.hpp"

#include <map>

TEST(Nudge, MovesWhatIsWornButNothingThatWasHungOn) {
    Studio town;
    auto&  it = *town.canvas;
    auto   part = [&](const char* name, auto marker) {
        auto one = makeObject(name, town.player);
        one->add<typename decltype(marker)::type>();
        return one;
    };
    struct Mask { using type = MaskScript; };
    struct Hat { using type = BoushiScript; };
    auto left = part("Left", Mask{}), right = part("Right", Mask{}), item = part("Item", Mask{}), hat = part("Hat", Hat{});
    item->add<ItemEquipPosemode>();
    // One step spreads the pair: x is turned round for the left mask, while the item with
    // ItemEquipPosemode stays at zero although it bears a MaskScript too.
    it.SetMaskPosAdd(0.005f, 0.01f, 0);
    EXPECT_NEAR(left->localPosition().x, -0.005f, 1e-6);
    EXPECT_NEAR(right->localPosition().x, 0.005f, 1e-6);
    EXPECT_NEAR(right->localPosition().y, 0.01f, 1e-6);
    EXPECT_EQ(item->localPosition(), Vec3{});
    it.SetHairAccePosAdd(0.01f, 0, 0);                 // no ribbon: the hat
    EXPECT_NEAR(hat->localPosition().x, 0.01f, 1e-6);
}

/// As one sees somebody who looks out of the picture: left there is their own right.
TEST(Nudge, EachArrowMovesItsPartWhereItPoints) {
    Studio town;
    auto   hands = town.add<HandIKManager>();
    hands->HoldHands_MoveTarget = makeObject("Friend");
    auto part = [&]<class Marker>(Marker*) { return Ref<Object>(makeObject("Part", town.player)->add<Marker>()->object()); };
    const std::pair<const char*, Ref<Object>> parts[] = {
        {"HairAcce", part((BoushiScript*)nullptr)}, {"Glasses", part((GlassesScript*)nullptr)}, {"Mask", part((MaskScript*)nullptr)}, {"Blush", part((BlushFace*)nullptr)}, {"Sweat", part((SweatScript*)nullptr)},
        {"Tears", part((TearsScript*)nullptr)}, {"ShadowFace", part((ShadowFaceScript*)nullptr)}, {"Tongue", part((TongueScript*)nullptr)}, {"HoldHandsChara", hands->HoldHands_MoveTarget}, {"CharaSet", town.player}};
    const std::map<std::string, Vec3> arrows{{"up", Up}, {"down", -Up}, {"near", Forward}, {"far", -Forward}, {"back", Right}, {"next", -Right}};
    auto button = town.add<Button>();
    button->object()->add<ButtonSetting>();
    int  moved = 0;
    auto rows = TableTextLoader::LoadRecords("interface/pose/nudges").value();
    // Cells 2 to 5 say where the four buttons of a row point, and cells 8 to 11 hold the messages
    // they send. A button is passed over when no part fits the row, or when it is neither plus nor
    // minus and lacks a known arrow or a message with Pos in it.
    for (auto& row : rows)
        for (size_t i = 0; i < 4; i++) {
            auto arrow = arrows.find(row[2 + i]);
            bool grows = row[2 + i] == "plus", shrinks = row[2 + i] == "minus";
            auto named = std::ranges::find_if(parts, [&](auto& one) { return row[0].find(one.first) != std::string::npos; });
            if (named == std::end(parts) || (!grows && !shrinks && (arrow == arrows.end() || row[8 + i].find("Pos") == std::string::npos))) continue;
            Vec3  from = named->second->localPosition();
            float size = named->second->localScale().x;
            button->press = row[8 + i];
            button->click();
            if (grows || shrinks) {
                EXPECT_EQ(named->second->localScale().x > size, grows) << row[0];
                continue;
            }
            // The direction alone counts, not the length, so the table may use different steps for
            // different parts.
            EXPECT_GT(dot(named->second->localPosition() - from, arrow->second), 0) << row[0] << " " << row[2 + i];
            moved++;
        }
    // Buttons that are passed over fail nothing, so this count keeps a renamed table from passing
    // untried. Changes of size are not counted.
    EXPECT_GT(moved, 40);
}

TEST(Nudge, HeadTearsAndTongueGoRoundOrStop) {
    Studio town;
    auto&  it = *town.canvas;
    it.HeadScaleTxt = town.label();
    // 80 steps of 0.01 make 0.8, more than the whole range: from 1.5 downwards they would end at
    // 0.7, but the head stops at 0.9.
    for (int i = 0; i < 80; i++) it.SetHeadScale(0.01f);
    EXPECT_EQ(it.HeadScaleTxt->text, "1.5");
    for (int i = 0; i < 80; i++) it.SetHeadScale(-0.01f);
    EXPECT_EQ(it.HeadScaleTxt->text, "0.9");

    it.SetTearsColor(false);
    EXPECT_EQ(it.tearsColorNum, 0);                    // nobody cries
    makeObject("Tears", town.player)->add<TearsScript>();
    it.SetTearsColor(false);
    EXPECT_EQ(it.tearsColorNum, 12);
    it.SetTearsColor(true);
    EXPECT_EQ(it.tearsColorNum, 0);
}

TEST(Nudge, NobodyIsMovedIntoWhoeverLies) {
    constexpr int lying = 3;
    Studio town;
    auto&  it = *town.canvas;
    auto   window = town.add<CanvasPosScale>("Numbers");
    auto   friendly = town.friendAt({1.5f, 0, 0})->object();
    town.frames(1);
    auto& player = *town.player;
    // Both ways of moving are tried. The first alone asks for 200 times 0.01, which is 2 and would
    // carry the player past the friend at 1.5.
    auto  comeNear = [&] {
        for (int i = 0; i < 200; i++) it.SetCharaPosAdd(0.01f, 0, 0);
        for (int i = 0; i < 20; i++) window->SetItemPosAdd({0.1f, 0, 0});
    };
    it.PoseCateSet(lying);
    ASSERT_TRUE(lies(player));
    window->Show(EditType::Chara);
    comeNear();
    EXPECT_GT(player.position().x, 0.5f) << "as far as there is room";
    EXPECT_GE(gapWhileLying(player), LyingRoom);
    window->SetTransformPos(friendly->position().x, 0);
    EXPECT_GE(gapWhileLying(player), LyingRoom);

    it.SamePoseBestFriends(true);
    town.run(1);
    EXPECT_GE(gapWhileLying(player), LyingRoom);
    it.SamePoseBestFriends(false);
    // setPosition places the player 0.2 from the friend without asking the canvas. Lying down must
    // then be refused, since here the pose and not a step would take the room.
    player.setPosition(friendly->position() + Right * 0.2f);
    it.PoseCateSet(lying);
    town.run(1);
    EXPECT_FALSE(lies(player)) << "there is no room for it";
}

/// The least that was seen in two rounds of what they play, from heads and hips to hips.
static float nearestIn(Studio& town, const Object& one, const Object& other) {
    // 80 samples of 0.1 seconds cover 8 seconds, because a moving pose may be far off at one
    // moment and near at another. Heads are not measured against each other.
    float least = 10;
    for (int i = 0; i < 80; i++) {
        town.run(0.1f);
        auto at = [](const Object& who, Bone bone) { return who.get<Animator>()->bone(bone)->position(); };
        for (auto [a, b] : {std::pair{Bone::Hips, Bone::Hips}, {Bone::Head, Bone::Hips}, {Bone::Hips, Bone::Head}}) least = std::min(least, distance(at(one, a), at(other, b)));
    }
    return least;
}

TEST(Nudge, NobodysHeadComesNearSomebodysHips) {
    for (const char* pose : {"Deep Bow", "Touching the Toes", "Squats", "Kneeling Politely", "Tying a Shoe", "Picking Something Up", "Move.Idle"}) {
        Studio town;
        auto&  it = *town.canvas;
        auto   friendly = town.friendAt({0, 0, 1.8f})->object();
        it.SelectPoseByName(pose);
        it.PoseAnimeSet(true, town.player, false);
        town.run(0.5f);
        // 250 steps of 0.01 ask for 2.5 where the friend stands 1.8 away. The gap must fall below
        // 1.5, so refusing every step would not pass, and yet the bones must stay more than 0.37
        // apart while the poses play on.
        for (int i = 0; i < 250; i++) it.SetCharaPosAdd(0, 0, 0.01f);
        EXPECT_LT(friendly->position().z - town.player->position().z, 1.5f) << pose << ": as far as there is room";
        EXPECT_GT(nearestIn(town, *town.player, *friendly), 0.37f) << pose;
    }
    Studio town;                                       // two who belong together may
    auto&  it = *town.canvas;
    auto   friendly = town.friendAt({0.6f, 0, 0})->object();
    for (auto& [who, pose] : {std::pair{town.player, "Back to Back Left"}, {friendly, "Back to Back Right"}}) {
        it.SelectPoseByName(pose);
        it.PoseAnimeSet(true, who, false);
        town.run(0.5f);
    }
    // The loop above ended with the friend, but the steps have to be the player's: 40 of 0.01
    // narrow 0.6 to 0.2, whereas moving the friend would widen it to 1.
    it.EditChara = town.player;
    for (int i = 0; i < 40; i++) it.SetCharaPosAdd(0.01f, 0, 0);
    EXPECT_NEAR(friendly->position().x - town.player->position().x, 0.2f, 0.02f);
}

TEST(Nudge, HeldHandsTellWhereTheyAre) {
    Studio town;
    auto   hands = town.add<HandIKManager>();
    hands->HoldHands_MoveTarget = makeObject("Friend");
    auto   button = town.add<ButtonSetting>();
    // This step is sent before there is a label and must still count: three steps of 0.05 make the
    // 0.15 below.
    button->object()->send("SetHoldHandsCharaXPosition", true);
    button->m_text = town.label();
    button->object()->send("SetHoldHandsCharaXPosition", true);
    button->object()->send("SetHoldHandsCharaXPosition", true);
    EXPECT_EQ(button->m_text->text, "(0.15,0,0)");
    button->object()->send("SetHoldHandsCharaYPosition", false);
    EXPECT_EQ(button->m_text->text, "(0.15,-0.05,0)");
}

TEST(Nudge, NumbersStepTypeAndRefuse) {
    Studio town;
    auto   window = town.add<CanvasPosScale>("Numbers");
    town.frames(1);
    EXPECT_FALSE(window->object()->active());
    window->Show(EditType::Mask);
    EXPECT_FALSE(window->object()->active());          // none is worn

    auto mask = makeObject("Mask", town.player);
    mask->add<MaskScript>();
    mask->setLocalPosition({0.123f, 0, 0});
    window->Show(EditType::Mask);
    EXPECT_TRUE(window->object()->active());
    window->SetItemPosAdd({0, 0.1f, 0});               // a tenth for what is worn
    EXPECT_NEAR(mask->localPosition().x, 0.123f, 1e-6);
    EXPECT_NEAR(mask->localPosition().y, 0.01f, 1e-6);
    // Number 6 is the x of the size and 1 the y of the place. Values that are not finite are
    // refused and leave the old ones standing.
    window->SetTransformScale(1.5f, 6);
    window->SetTransformScale(NAN, 7);
    window->SetTransformPos(INFINITY, 1);
    EXPECT_EQ(mask->localScale(), (Vec3{1.5f, 1, 1}));
    EXPECT_NEAR(mask->localPosition().y, 0.01f, 1e-6);

    window->ItemScaleSpd = 0.1f;
    // 20 steps of 0.1 would take y from 1 to -1 and turn the mask over; it stops at 0.1.
    for (int i = 0; i < 20; i++) window->SetItemScaleXYZ(1, false);
    EXPECT_NEAR(mask->localScale().y, 0.1f, 0.001f) << "no side turns over";
    mask->setLocalScale({-1, 1, 1});
    // -1 means all three sides at once. Shrinking goes towards zero, so the mirrored x goes from
    // -1 to -0.9 and keeps its sign.
    window->SetItemScaleXYZ(-1, false);
    EXPECT_LT(distance(mask->localScale(), {-0.9f, 0.9f, 0.9f}), 0.001f) << "what is mirrored shrinks, too";

    auto glasses = makeObject("Glasses", town.player);
    glasses->add<GlassesScript>();
    window->Show(EditType::Glasses);
    EXPECT_EQ(window->Target, glasses);
    window->Show(EditType::Mask);
    EXPECT_EQ(window->Target, mask);

    window->Show(EditType::Chara);
    // A character has narrower limits than a mask: about 1.2 upwards and about 0.7 downwards.
    for (int i = 0; i < 9; i++) window->SetItemScaleXYZ(-1, true);
    EXPECT_NEAR(town.player->localScale().x, 1.2f, 0.011f);
    for (int i = 0; i < 9; i++) window->SetItemScaleXYZ(1, false);
    EXPECT_NEAR(town.player->localScale().y, 0.7f, 0.011f);
    mask->destroyNow();
    window->Show(EditType::Mask);
    window->SetTransformPos(5, 0);                     // nothing is there to be moved
}
