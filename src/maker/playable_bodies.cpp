#include "maker/chara_make_manager.hpp"
#include "maker/chara_make_tpc_manager.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"

#include <stdexcept>

// What the playable characters wear until the maker lets players choose.
static const char* const UsualBodies[]{"Cast/48/CharaPlayerBoy/Boku_Uniform1(Player", "Cast/8/CharaPlayerGirl/vovuziItokoBody(Player"};

static const Register<CharaMakeTPCManager> holder("CharaMakeTPCManager");

void CharaMakeManager::ChangeGender() { CharaNum = 1 - CharaNum; }

// They sleep in the holder, so that they neither walk nor fall while the town is being loaded.
void CharaMakeManager::MakeTPC_Ready() {
    auto& holder = *CharaMakeTPCManager::Instance;
    auto  bed = holder.object()->find("Bodies");
    for (size_t i = 0; i < std::size(UsualBodies); i++) {
        if (holder.Characters[i]) holder.Characters[i]->destroy();
        auto original = Resources::object(UsualBodies[i]);
        if (!original) throw std::runtime_error(std::string(UsualBodies[i]) + " cannot be made");
        holder.Characters[i] = copy(original, bed);
    }
}
