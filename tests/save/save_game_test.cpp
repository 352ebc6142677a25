/*
 * Plays whole rounds of saving and loading in a small test town and checks what reaches the disk
 * and what comes back. Town sets up two players, one pupil and the managers; tests change live
 * values, save into a slot, let frames pass, spoil the live values and load. People who are not
 * players reach a save through the queue CStatusList, while players are written without being in
 * it. Some switches and tables are static and outlive a test, so tests that change them put them
 * back. The later tests add weapons through Armed, and the last one checks the debug set-up.
 */
#include "combat/item.hpp"
#include "combat/weapon_manager.hpp"
#include "inventory/inventory.hpp"
#include "inventory/item_pickup.hpp"
#include "inventory/item_sub.hpp"
#include "looks/character_base_manager.hpp"
#include "looks/material_change_color_info.hpp"
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "people/character_status.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "save/record_types.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "start/debug_settings.hpp"
#include "tests/cut_off.hpp"
#include "tests/save/saved_records.hpp"
#include "tests/test_world.hpp"
#include "tests/town/resting_town.hpp"
#include "town/town_hours.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"
#include "ui/canvas_serihu_long_manager.hpp"
#include "ui/canvas_system_massage_manager.hpp"
#include "vehicles/car_manager.hpp"

#include <filesystem>
#include <limits>
#include <map>

namespace {
/// The players, a class with one pupil, and what saves them.
struct Town : TestWorld {
    // Members are built in the order they stand here, so the settings and the scene are there
    // before the managers that follow them. The save manager comes last, in the constructor.
    Ref<SettingManager>  settings = make<SettingManager>("SettingManager");
    Ref<SystemManager>   scene = restingTown(*this);
    Ref<StudentManager>  people = add<StudentManager>("StudentManager");
    Ref<SaveGameManager> saves;
    Ref<CharacterStatus> boy, girl, pupil;

    Town() {
        boy = person(48);
        girl = person(8);
        pupil = person(12);
        // The position in ChangeCharacter is the player's number in the names of weapon files: the
        // boy is 0 and the girl is 1.
        TownPlayer::now().ChangeCharacter = {boy->object(), girl->object(), nullptr, nullptr, nullptr};
        // A pupil's place in the list is the ID less one, so ID 12 stands at 11.
        people->Students1_1[11] = pupil->object();
        // Added once the players and the pupil are in their places, then given two frames to
        // start.
        saves = add<SaveGameManager>("SaveGameManager");
        frames(2);
    }

    // A living person: the status sits on a body together with a CharacterAI and points to it. The
    // AI is what copyOf leaves out.
    Ref<CharacterStatus> person(int id) {
        auto body = makeObject("Person" + std::to_string(id));
        auto ai = body->add<CharacterAI>();
        auto status = body->add<CharacterStatus>();
        status->ID = id;
        status->m_CharacterAI = ai;
        return status;
    }
};

// What is left of somebody whose body is gone: a status with the ID but without a CharacterAI.
Ref<CharacterStatus> copyOf(Town& town, int id) {
    auto copy = town.add<CharacterStatus>("Person (Dummy");
    copy->ID = id;
    return copy;
}
}

TEST(SaveGame, BringsBackTheDayTheMoneyAndTheFriends) {
    Town town;
    town.girl->Money = 4321;
    TownHours::now().day = 17;
    town.pupil->Likability[8] = 77;
    town.saves->AddWaitSaveStatus(town.pupil, false);
    town.saves->AddWaitSaveStatus(town.girl, false);   // players wait for the save itself
    EXPECT_EQ(town.saves->CStatusList.size(), 1);
    // A paused game. The save has to set the time going again, which the scale of 1 shows after
    // three frames.
    Time::setScale(0);
    town.saves->Save(true);
    town.frames(3);
    EXPECT_EQ(Time::scale(), 1);
    EXPECT_TRUE(town.settings->SaveSetumei);

    // Spoil the live values and empty the queue, so that what is found afterwards can come only
    // from the files.
    town.girl->Money = 0;
    TownHours::now().day = 0;
    town.pupil->Likability = List<int16_t>(150);
    town.saves->CStatusList.clear();
    town.saves->Load();
    EXPECT_EQ(town.girl->Money, 4321);
    EXPECT_EQ(TownHours::now().day, 17);
    EXPECT_EQ(town.pupil->Likability[8], 77);
    EXPECT_TRUE(town.settings->Saved[0]);
    // Loading puts the pupil back into the queue, so the next save writes them again.
    EXPECT_EQ(town.saves->CStatusList.size(), 1);
}

namespace {
using Folder = std::map<std::string, std::string>;

// All files as a start finds them.
Folder afterAStart() {
    // Setting the same folder again makes the file layer look at it as a fresh start does, before
    // mend reports what it had to repair.
    files::setFolder(files::folder());
    EXPECT_TRUE(files::mend().names.empty()) << "nothing was damaged";
    Folder found;
    // This goes through the top level alone. Folders such as copies are passed over, so the
    // comparison covers the game's own files and not their spares.
    for (auto& entry : std::filesystem::directory_iterator(files::folder()))
        if (entry.is_regular_file()) found[entry.path().filename()] = files::read(entry.path().filename().string());
    return found;
}

// SaveInto does not finish within the call; the two frames let it run to its end.
void save(Town& town, int slot = 0) {
    town.saves->SaveInto(slot);
    town.frames(2);
}
}

TEST(SaveGame, RemembersWhoIsNotInTown) {
    Town town;
    // The test never queues the pupil itself: earning money has to be enough to get them into the
    // save. 500 at the start and 1234 more make the 1734 below.
    town.pupil->AddMoney(1234);
    save(town);
    TaggedFile::Delete("SavedStatus_Slot0");                           // the list of people is only a list

    town.saves->CStatusList.clear();
    town.pupil->Money = 0;
    town.saves->Load();
    EXPECT_EQ(town.pupil->Money, 1734);

    // Fewer pupils are wanted: the next save knows this one all the same, also in a slot that was empty.
    town.settings->NumberOfStudents = StudentDensity::VeryLittle;
    std::swap(town.people->Students1_1[11], town.people->Students1_1[3]);     // one who stays at home then
    town.people->DestroyHiddenStudents();
    town.frames(1);
    // A Ref turns false once its object is destroyed. The body is gone here, and the lookup below
    // has to answer with a record that still holds the money.
    EXPECT_FALSE(town.pupil);
    EXPECT_EQ(town.saves->GetCharacterStatusFromID(12, false)->Money, 1734);
    save(town, 1);
    // Read straight from the file of slot 1, past the managers, since a lookup in the town could
    // answer from memory.
    EXPECT_EQ(TaggedFileReader("CharacterStatusAll_Slot1.txt").Read<SavedCharacter>("CharacterStatus12_Slot1").Money, 1734);
}

TEST(SaveGame, AKilledSaveIsTheOldGameOrTheNewOne) {
    Town town;
    town.girl->Money = 100;
    save(town);
    // The spare folder lies beside the real one and not inside it, because bringBack deletes the
    // real one completely before copying.
    const auto before = files::folder(), kept = std::filesystem::path(before.string() + "-kept");
    auto       bringBack = [&] {
        std::filesystem::remove_all(before);
        std::filesystem::copy(kept, before, std::filesystem::copy_options::recursive);
        files::setFolder(before);
    };
    // The spare is taken before afterAStart, so each attempt begins with the files just as the
    // first save left them.
    std::filesystem::copy(before, kept, std::filesystem::copy_options::recursive);
    const Folder old = afterAStart();

    // Changes to a player, the clock, the settings and the list of people, so that the new save
    // differs from the old in several places and a mixture of the two would show.
    town.girl->Money = 900;
    TownHours::now().day = 5;
    town.settings->LipSync = false;
    town.saves->AddWaitSaveStatus(town.pupil, false);  // new in this save
    std::vector<Folder> found;
    // The save is cut off at one point after another. Each time the old folder is brought back
    // first, and what a start makes of the remains is collected. The last attempt runs through.
    int                 kills = cutOffEverywhere(bringBack, [&] { save(town); }, [&] { found.push_back(afterAStart()); });
    std::filesystem::remove_all(kept);

    const Folder& fresh = found.back();                // the one that got through
    EXPECT_NE(fresh, old);
    EXPECT_GT(kills, 100);
    for (auto& folder : found) EXPECT_TRUE(folder == old || folder == fresh);
    // Both outcomes have to occur often. If the kills had all fallen before or all after the
    // moment the new save starts to count, the check above would prove little.
    EXPECT_GT(std::ranges::count(found, old), 20);
    EXPECT_GT(std::ranges::count(found, fresh), 10);
}

TEST(SaveGame, SaysItIsSavedOnlyIfItIs) {
    Town town;
    auto line = town.add<CanvasSystemMassageManager>("Line");
    auto dialog = town.make<CanvasSerihuLongManager>("ErrorDialog");
    save(town);
    const Folder old = afterAStart();
    // The first save may have left its line on the screen. Hidden now, it can be visible later
    // only if the failed save shows it.
    line->Hide();
    Time::setScale(0);
    town.girl->Money = 900;
    // A folder takes the place of a file the save needs. create_directory makes just the last
    // level, so copies must already exist from the save above.
    std::filesystem::create_directory(files::folder() / "copies/Slot1.1");      // nothing can be written there
    save(town, 1);
    town.frames(2);
    EXPECT_FALSE(line->object()->active());
    EXPECT_TRUE(dialog->active());
    EXPECT_EQ(dialog->Sname->text, "Could not save");
    EXPECT_EQ(town.settings->Slot, 0) << "the game stays where it is";
    EXPECT_FALSE(town.settings->Saved[1]);
    // The blocking folder does not disturb this comparison, because afterAStart reads regular
    // files at the top level and nothing below.
    EXPECT_EQ(afterAStart(), old);
    EXPECT_EQ(Time::scale(), 1);                       // and goes on
}

TEST(SaveGame, SaysSoLongEnoughEachTime) {
    TestWorld town;
    auto line = town.make<CanvasSystemMassageManager>("Interface/SystemLine");
    line->Show("Saving", 2);
    // The second message comes at 1.5 seconds and lasts until 3.5. At 2.5 the first one's two
    // seconds are over but the line must still stand; at 3.7 it must be gone.
    town.run(1.5f);
    line->Show("Saved", 2);
    town.run(1);
    EXPECT_TRUE(line->active()) << "the first one's time is over, not this one's";
    town.run(1.2f);
    EXPECT_FALSE(line->active());
}

TEST(SaveGame, GoesWhereThePlayerSays) {
    Town town;
    auto page = copy(Resources::object("Interface/SaveSlots"));
    // Leaf stands for slot 1, as the second half shows. Choosing it and then closing the page must
    // leave the slot at 0.
    page->find("Page/Paper/Slots/Leaf")->get<Toggle>()->onClick();
    page->find("Page/Paper/Close")->get<Button>()->click();
    EXPECT_EQ(town.settings->Slot, 0) << "looking is not choosing";

    page->setActive(true);
    page->find("Page/Paper/Slots/Leaf")->get<Toggle>()->onClick();
    page->find("Page/Paper/Save")->get<Button>()->click();
    town.frames(3);
    EXPECT_FALSE(page->active());
    EXPECT_EQ(town.settings->Slot, 1);
    EXPECT_TRUE(town.settings->StatusSaveDataExists(1));
    // Nothing was saved into slot 0 in this town, so the chosen slot must be the one place with
    // data.
    EXPECT_FALSE(town.settings->StatusSaveDataExists(0));
}

TEST(SaveGame, ANewGameTakesNobodysPlaceBeforeItIsSaved) {
    Town town;
    // Reads the file anew at each call, so it tells what is stored and not what the static table
    // holds.
    auto unlocked = [] { return TaggedFile::LoadArray<bool>("Unlock_Chara_Slot0"); };
    town.saves->AddWaitSaveStatus(town.pupil, false);
    auto cars = town.add<CarManager>();
    auto paint = town.make<MaterialChangeColorInfo>("Car/Car_SUV");
    paint->Paint(0, Colour{1, .5f, .7f, 1});
    cars->AddCar(CarKind::MyCar, paint->object());
    cars->SaveFlag = true;
    save(town);
    EXPECT_TRUE(TaggedFile::Exists(paint->name() + "_Slot0"));

    paint->Paint(0, {});
    cars->SaveFlag = false;
    // From here the slot's files belong to another game. Storing the settings must not touch them,
    // while a real save must replace them entirely, without mixing the two games.
    town.saves->SlotIsOurs = false;                    // a new game, with that slot still chosen
    town.saves->CStatusList.clear();
    SaveGameManager::Unlock_Chara[4] = true;
    town.settings->SaveSystem(true);
    EXPECT_FALSE(unlocked()[4]) << "a switch was touched";
    save(town);
    EXPECT_TRUE(unlocked()[4]);
    EXPECT_FALSE(TaggedFileReader("CharacterStatusAll_Slot0.txt").TagExists("CharacterStatus12_Slot0")) << "a friend from the other game";
    EXPECT_FALSE(TaggedFile::Exists(paint->name() + "_Slot0")) << "a car of the other game's colour";
    // The table is static and would carry the unlocked character into later tests.
    SaveGameManager::Unlock_Chara[4] = false;
}

TEST(SaveGame, OneRecordWaitsForEverybody) {
    Town  town;
    // A reference, so it follows the queue through the calls below.
    auto& queue = town.saves->CStatusList;
    auto  left = copyOf(town, 12);
    town.saves->AddWaitSaveStatus(left, false);
    town.saves->AddWaitSaveStatus(town.pupil, false);  // the living replaces what was left of it
    town.saves->AddWaitSaveStatus(town.pupil, false);
    // A copy that arrives after the living person must not push them out, and one with ID -1 is
    // not taken at all. That leaves one entry out of five calls.
    town.saves->AddWaitSaveStatus(copyOf(town, 12), false);
    town.saves->AddWaitSaveStatus(copyOf(town, -1), false);
    town.frames(1);
    ASSERT_EQ(queue.size(), 1);
    EXPECT_EQ(queue[0], town.pupil);
    // The copy that was replaced is destroyed as well, not just dropped from the queue.
    EXPECT_FALSE(left);

    auto newBody = town.person(12);
    // The entry is found by its ID, so a new body with number 12 takes the place of the old one
    // without a second entry.
    town.saves->ChangeMobSaveStatus(newBody);
    EXPECT_EQ(queue[0], newBody);
    town.saves->DeleteSaveStatus(newBody);
    EXPECT_TRUE(queue.empty());
}

TEST(SaveGame, WhoComesBackHasWhatWasNotSavedYet) {
    Town town;
    // The file says 100 and the waiting record says 900. For the new body the waiting record has
    // to win, or money earned since the last save would be lost.
    town.pupil->Money = 100;
    town.settings->SaveStatusAll({town.pupil});
    auto left = copyOf(town, 12);
    left->Money = 900;                                 // earned after the save, before the body was unloaded
    town.saves->AddWaitSaveStatus(left, false);

    List<Ref<CharacterStatus>> list{town.person(12)};
    EXPECT_TRUE(town.settings->LoadStatusAll(list, 0));
    EXPECT_EQ(list[0]->Money, 900);
}

TEST(SaveGame, ThingsComeBackAsTheCatalogueKnowsThem) {
    Town town;
    auto catalogue = town.add<ItemManager>("ItemManager");
    // Two things share one Name, and the wrong one stands first in the catalogue. A search by Name
    // alone would return served, but the pupil must get cake back.
    auto served = town.add<ItemSub>("Cafe_Cake"), cake = town.add<ItemSub>("Cake");
    served->Name = cake->Name = "Strawberry cake";
    catalogue->itemsubs = {served, cake};
    auto other = town.person(30);
    auto gone = town.add<ItemSub>("Gone");
    town.pupil->items.add(cake);
    town.pupil->items.add(gone);
    gone->object()->destroyNow();
    // The answer lists the IDs that were written. The record with ID -1 is left out, and the
    // destroyed thing does not stop the pupil from being saved.
    EXPECT_EQ(town.settings->SaveStatusAll({town.pupil, copyOf(town, -1), other}), (std::vector{12, 30}));
    EXPECT_EQ(town.settings->SaveStatusAll({other}), std::vector{30});     // the first stays in the file

    List<Ref<CharacterStatus>> everybody;
    // An empty list with true at the end is filled with everybody in the file. A list with people
    // in it has those people loaded instead.
    EXPECT_TRUE(town.settings->LoadStatusAll(everybody, 0, true));
    ASSERT_EQ(everybody.size(), 2);
    ASSERT_EQ(everybody[0]->items.size(), 1);
    EXPECT_EQ(everybody[0]->items[0], cake);
    catalogue->itemsubs.clear();                       // nothing to compare with: things stay as they are
    List<Ref<CharacterStatus>> again;
    EXPECT_TRUE(town.settings->LoadStatusAll(again, 0, true));
    EXPECT_EQ(again[0]->items.size(), 1);
    // Nothing was ever saved into slot 2, so loading reports failure.
    EXPECT_FALSE(town.settings->LoadStatusAll(everybody, 2));
}

TEST(SaveGame, FindsEverybodyByTheirNumber) {
    Town town;
    auto teacher = town.person(114);
    town.people->Teacher_Sugaku = teacher->object();
    // Players are looked up with the second argument true; the default leaves them out.
    auto find = [&](int id, bool players = false) { return town.saves->GetCharacterStatusFromID(id, players); };
    EXPECT_EQ(find(12), town.pupil);
    EXPECT_EQ(find(114), teacher);
    EXPECT_EQ(teacher->Sex, 1);
    EXPECT_EQ(find(48, true), town.boy);
    EXPECT_FALSE(find(0));

    for (int id : {98, 13, 100, 104, 139}) {           // nobody there: one hidden record each, however often it is asked for
        // The count before the lookup shows that asking twice adds one record and not two.
        int  before = town.people->MobResources.size();
        auto record = find(id);
        ASSERT_TRUE(record) << id;
        EXPECT_EQ(record->ID, id);
        EXPECT_FALSE(record->object()->active());
        EXPECT_EQ(find(id), record);
        EXPECT_EQ(town.people->MobResources.size(), before + 1);
    }
}

// Outfits are bodies of their own: whoever changes has to be found in the new one.
TEST(SaveGame, FindsEverybodyInTheirNewClothes) {
    Town town;
    auto wardrobe = town.add<CharacterBaseManager>();
    for (int id : {1, 96, 100, 101, 104, 105, 111, 124, 126, 131, 135, 140, 144, 149}) {
        auto changed = town.person(id);
        // The new status takes over the place that belongs to its ID. The lookup must then return
        // this very object and not a hidden record made in its stead.
        wardrobe->ReplaceRosterEntry(changed);
        EXPECT_EQ(town.saves->GetCharacterStatusFromID(id, false), changed) << id;
    }
}

// A record without a body has no health that could take the shield. Its things come all the same.
TEST(SaveGame, AShieldIsForBodies) {
    Town town;
    town.pupil->SieldMax = 150;
    auto cake = town.add<ItemSub>("Cake");
    cake->Name = "Strawberry cake";
    town.pupil->items.add(cake);
    town.settings->SaveStatusAll({town.pupil});
    // The lookup for 13 finds nobody and makes a hidden record. With its ID set to 12 it receives
    // what was saved for the pupil, but has no body.
    List<Ref<CharacterStatus>> placeholder{town.saves->GetCharacterStatusFromID(13, false)};
    placeholder[0]->ID = 12;
    EXPECT_TRUE(town.settings->LoadStatusAll(placeholder, 0));
    EXPECT_EQ(placeholder[0]->SieldMax, 150);
    EXPECT_EQ(placeholder[0]->items.size(), 1);

    town.settings->LoadStatusAllCopy(0);               // the file written anew holds the same
    // Emptied first, so the one thing found afterwards comes from the rewritten file and not from
    // the load before.
    placeholder[0]->items.clear();
    EXPECT_TRUE(town.settings->LoadStatusAll(placeholder, 0));
    EXPECT_EQ(placeholder[0]->items.size(), 1);
}

TEST(SaveGame, PeopleOfTheFirstVersionsComeAlong) {
    Town town;
    auto cake = town.add<ItemSub>("Cake");
    cake->Name = "Strawberry cake";
    town.girl->Money = 777;
    // The early layout: one file for each person, another for their things, and the name apart
    // from both. The name under _Chara0 has to end up on the girl with ID 8.
    TaggedFile::Save(*town.girl, "CharacterStatus8_Slot0");
    TaggedFile::SaveList(std::vector{cake}, "CharacterStatus_items8_Slot0");
    TaggedFile::Save("Sora", "_Chara0_Slot0Cname");
    TaggedFile::Save(true, "_Chara0_Slot0CnameChange");
    // One person's file is enough for the slot to count as used, although loading it still fails
    // below until the second player's file is there.
    EXPECT_TRUE(town.settings->StatusSaveDataExists(0));

    List<Ref<CharacterStatus>> everybody;
    EXPECT_FALSE(town.settings->LoadStatusAll(everybody, 0, true)) << "one player alone is no game";
    everybody.clear();
    TaggedFile::Save(*town.boy, "CharacterStatus48_Slot0");
    EXPECT_TRUE(town.settings->LoadStatusAll(everybody, 0, true));
    ASSERT_EQ(everybody.size(), 2);
    EXPECT_EQ(everybody[0]->Money, 777);
    EXPECT_EQ(everybody[0]->Name, "Sora");
    EXPECT_EQ(everybody[0]->items.size(), 1);

    town.girl->Money = 0;
    List<Ref<CharacterStatus>> players{town.girl, town.boy};
    EXPECT_TRUE(town.settings->LoadStatusAll(players, 0));
    EXPECT_EQ(town.girl->Money, 777);
    // With the pupil in the list the whole load fails, even though both players could be read.
    players.add(town.pupil);                           // one is missing
    EXPECT_FALSE(town.settings->LoadStatusAll(players, 0));
    EXPECT_FALSE(town.settings->LoadStatusAll(players, 1)) << "only the first slot is that old";
}

// ---- Weapons ----

namespace {
constexpr int Endless = std::numeric_limits<int>::max();

/// Two players with hands for a pistol, a sword and a beam launcher.
struct Armed : Town {
    Ref<WeaponManager> types = add<WeaponManager>("WeaponManager");

    Armed() {
        int id = 0;
        // The IDs run from 1 in this order: pistol 1, its bullets 2, sword 3, beam launcher 4, its
        // bullets 5. The member pointers let one loop fill the five fields.
        for (auto [kind, name] : {std::pair(&WeaponManager::Pistol, "PistolType"), {&WeaponManager::PistolBullet, "PistolBullet"}, {&WeaponManager::Katana, "KatanaType"},
                                  {&WeaponManager::BeamLauncher, "BeamLauncherType"}, {&WeaponManager::BeamLauncherBullet, "BeamLauncherBullet"}}) {
            (*types).*kind = add<HeldItemType>(name);
            ((*types).*kind)->m_ID = ++id;
        }
        arm(boy->object());
        arm(girl->object());
    }
    // Hangs the three weapons on the body, switched off, since a body has them in its hands before
    // it owns them. Inventory is added last, when they are already there.
    void arm(Ref<Object> body) {
        for (auto& type : {types->Pistol, types->Katana, types->BeamLauncher}) {
            auto item = makeObject("Weapon", body);
            item->setActive(false);
            item->add<Item>()->m_ItemType = type;
        }
        body->add<Inventory>();
    }
    int held(Ref<CharacterStatus> who, Ref<HeldItemType> type) { return who->object()->get<Inventory>()->GetItemCount(type); }
};
}

TEST(SaveGame, WeaponsComeBack) {
    Armed town;
    auto  hands = town.girl->object()->get<Inventory>();
    hands->PickupItem(town.types->Pistol->m_ID, 1, false, true);
    hands->PickupItem(town.types->PistolBullet->m_ID, 12, false, true);
    hands->PickupItem(town.types->BeamLauncher->m_ID, 1, false, true);
    town.boy->object()->get<Inventory>()->PickupItem(town.types->Katana->m_ID, 1, false, true);
    save(town);                                            // hers and his, whoever is played
    // A stored number means what the weapon has: 12 rounds for the pistol, 1 for the sword and
    // Endless for the beam launcher, though no bullets were picked up for it. -1 means not owned.
    EXPECT_EQ(TaggedFile::Load<int>("HasPistol_Chara1_Slot0"), 12) << "its rounds";
    EXPECT_EQ(TaggedFile::Load<int>("HasBeamLauncher_Chara1_Slot0"), Endless);
    EXPECT_EQ(TaggedFile::Load<int>("HasKatana_Chara1_Slot0"), -1);
    EXPECT_EQ(TaggedFile::Load<int>("HasKatana_Chara0_Slot0"), 1);

    auto body = town.person(8);                        // the next run
    town.arm(body->object());
    TownPlayer::now().ChangeCharacter[1] = body->object();
    body->object()->get<Inventory>()->PickupItem(town.types->Pistol->m_ID, 1, false, true);     // it brings one of its own
    // Waking the manager again stands for a new start of the game. LoadFlag then tells it to fetch
    // the weapons, which happens after a delay and not in this call.
    town.saves->onWake();
    town.saves->LoadFlag = true;
    EXPECT_FALSE(town.saves->LoadedWeapon);
    town.run(1.1f);
    EXPECT_TRUE(town.saves->LoadedWeapon);             // from now on a save writes them
    // The body already had a pistol, and still there must be one and not two, with 12 rounds and
    // not 24. Loading again at the end of the first round must change nothing.
    for (int time = 0; time < 2; ++time) {             // the second time nothing is added
        EXPECT_EQ(town.held(body, town.types->Pistol), 1);
        EXPECT_EQ(town.held(body, town.types->PistolBullet), 12);
        EXPECT_EQ(town.held(body, town.types->BeamLauncherBullet), Endless);
        EXPECT_EQ(town.held(body, town.types->Katana), 0);
        town.saves->LoadHasWeapon(1);
    }
    EXPECT_TRUE(town.saves->CheckWeaponShop());

    town.saves->onWake();                              // a new game begins without, and is saved over the old one
    town.saves->LoadFlag = false;
    // Without players there is nobody to ask for weapons, and the save must still write -1 over
    // the numbers of the old game.
    TownPlayer::now().ChangeCharacter = {};
    save(town);
    EXPECT_EQ(TaggedFile::Load<int>("HasPistol_Chara1_Slot0"), -1);
    EXPECT_EQ(TaggedFile::Load<int>("HasKatana_Chara0_Slot0"), -1);
}

TEST(SaveGame, WeaponsThatLieAboutFollowTheTable) {
    Armed town;
    // Seven rounds for player 1, while the sword is left as it is at the start, not owned. The
    // pistol on the ground takes the 7 and the sword disappears.
    town.saves->HasPistol[1] = 7;
    std::vector<Ref<Object>> pickups;
    for (auto& type : {town.types->Pistol, town.types->Katana}) {
        auto pickup = town.add<ItemPickup>();
        pickup->m_ItemList = {{type, 1}};
        pickups.push_back(pickup->object());
    }
    town.saves->ApplyWeaponPickups(pickups, 1);
    EXPECT_EQ(pickups[0]->get<ItemPickup>()->m_ItemList[0].m_Amount, 7);
    EXPECT_FALSE(pickups[1]->active());
}

TEST(DebugSettings, SetTheSceneUp) {
    Town town;
    auto boys = TownPlaces::now().CharacterBoys = makeObject("Boys"), girls = TownPlaces::now().CharacterGirls = makeObject("Girls");
    // The boys are hidden without being named here, so that is the default; the girls stay because
    // HideGirls is turned off.
    auto set = town.add<DebugSettings>("Set-up", {7, 0, 7});
    set->HideGirls = false;
    set->Night = true;
    // The played character is the one moved to the place of the set-up object, at x 7. It must be
    // set before the frame in which DebugSettings does its work.
    TownPlayer::now().m_Character = town.girl->object();
    town.frames(1);
    EXPECT_FALSE(boys->active());
    EXPECT_TRUE(girls->active());
    EXPECT_EQ(town.girl->object()->position().x, 7);
    EXPECT_GE(TownHours::now().GameTime, 72'000);
}
