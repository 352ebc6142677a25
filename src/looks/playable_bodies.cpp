#include "looks/chara_make_manager.hpp"
#include "looks/chara_make_tpc_manager.hpp"
#include "looks/chosen_look.hpp"
#include "looks/doll.hpp"
#include "looks/dressing.hpp"
#include "looks/look_data.hpp"
#include "looks/markers.hpp"
#include "looks/wearing.hpp"
#include "people/character_status.hpp"
#include "platform/resources.hpp"
#include "save/setting_manager.hpp"
#include "shapes/person_objects.hpp"
#include "start/load_game_manager.hpp"

#include <stdexcept>

// The playable characters walk into the town as the maker or the last save showed them.

static const Register<CharaMakeTPCManager> holder("CharaMakeTPCManager");

static Ref<Object> makePlayable(int chara, Ref<Object> bed) {
    PersonLook look = chosenLook(chara);
    bool sewn = isSewn(look.outfit);                           // or it comes ready made
    auto path = (!sewn ? "" : "Cast/" + std::to_string(castOf(chara)) + "/") + look.outfit;
    auto original = Resources::object(path);
    if (!original) throw std::runtime_error(path + " cannot be made");
    auto body = copy(original, bed);
    auto looks = body->get<PersonLooks>();
    if (!sewn) look.outfit = looks->look.outfit;
    looks->wearNow(look);
    if (auto face = body->inChildren<FaceNum>(true)) face->num = at(LookData::FaceNum, chara);
    if (auto hair = body->inChildren<HairScript>(true)) hair->Num = at(LookData::HairNum, chara);
    wearChosen(body, chara);
    if (auto way = LoadGameManager::Instance(); way && way->LoadFlag) {
        takeAlong(*body, *body);                               // what waited under a helmet goes on waiting
        Dressing::SetClothOptionPos(body, chara, -1);
    }
    auto settings = SettingManager::Instance;
    auto slot = static_cast<size_t>(settings ? settings->Slot : 0);
    if (auto who = body->get<CharacterStatus>(); who && at(SettingManager::CnameChange[slot], chara)) {
        who->Name = at(SettingManager::Cname[slot], chara);
        who->NameChange = true;
    }
    return body;
}

// They sleep in the holder, so that they neither walk nor fall while the town is being loaded.
void CharaMakeManager::MakeTPC_Ready() {
    auto& holder = *CharaMakeTPCManager::Instance;
    auto  bed = holder.object()->find("Bodies");
    ReadCostumes();
    for (int chara : {0, 1, 2, 3}) {
        auto& body = at(holder.Characters, chara);
        if (body) body->destroy();
        body = makePlayable(chara, bed);
    }
}
