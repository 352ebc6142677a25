/*
 * Times a whole change of the player's clothes against building one body in the outfit now worn
 * and destroying it at once. The constructor makes a town with one player and keeps one person in
 * each outfit for as long as the comparison lives, then changes clothes once itself. Both sides
 * end with World::freeMemory(), so each pays for clearing up after itself.
 */
#include "benches/ratio.hpp"
#include "music/sound_manager.hpp"
#include "people/character_status.hpp"
#include "people/person_bodies.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "shapes/person_objects.hpp"
#include "town/system_manager.hpp"

/// The player changes clothes, back and forth, against building one body and throwing it away.
struct ChangeOfClothes : Comparison {
    static constexpr const char* Outfits[]{"CharaPlayerGirl/vovuziItokoBody(Player", "CharaPlayerGirl/vovuziItokoSailor(Player"};
    Ref<SystemManager>     game;
    std::vector<PersonRef> sewn;                       // they stay, as they do while somebody near wears them
    int                    worn = 0;

    ChangeOfClothes() {
        World::clear();
        makeObject("SoundManager")->add<SoundManager>();               // clothes rustle
        game = makeObject("SystemManager")->add<SystemManager>();
        game->setEnabled(false);
        SystemManager::Instance = game;
        game->m_CharaNum = 1;
        game->m_Character = makeSomebody(look(0), {}, {}, true);
        game->m_CharacterStatus = game->m_Character->get<CharacterStatus>();
        game->ChangeCharacter = {{}, game->m_Character};
        for (int outfit : {0, 1}) sewn.push_back(makePerson(look(outfit)));
        // The player was made in outfit 0, so this call already puts on outfit 1.
        ours();
    }
    ~ChangeOfClothes() override { World::clear(); }

    static PersonLook look(int outfit) {
        PersonLook look = PersonLook::ofCast(8);
        look.outfit = Outfits[outfit];
        return look;
    }
    void ours() override {
        // Goes 1, 0, 1 and so on, so no call asks for the outfit put on last.
        worn = 1 - worn;
        game->ClothObjFileName[1] = Outfits[worn];
        game->ChangeClothPlayer(game->m_Character, false, false, {});
        World::freeMemory();
    }
    void bare() override {
        makeSomebody(look(worn), {}, {}, true)->destroyNow();
        World::freeMemory();
    }
};
static const Ratio<ChangeOfClothes> change("a change of clothes", 2);
