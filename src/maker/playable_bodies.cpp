/*
 * Makes the boy's and the girl's bodies ready under the holder's "Bodies" object before they are
 * needed. When a saved game is continued and its costume loads, the body's path is built from the
 * chosen clothes, and dress then puts on face, hair and accessories by the numbers kept in
 * CharaMakeManager. Otherwise the usual bodies are copied as they are.
 */
#include "look/markers.hpp"
#include "maker/chara_make_manager.hpp"
#include "maker/chara_make_tpc_manager.hpp"
#include "platform/object.hpp"
#include "platform/person_body.hpp"
#include "platform/resources.hpp"
#include "save/setting_manager.hpp"

#include <stdexcept>

// The playable boy and girl as their saved game has them, or as everybody knows them.
static const char* const UsualBodies[]{"Cast/48/CharaPlayerBoy/Boku_Uniform1(Player", "Cast/8/CharaPlayerGirl/vovuziItokoBody(Player"};

static const Register<CharaMakeTPCManager> holder("CharaMakeTPCManager");

// Swaps 0 and 1, and has a meaning for these two alone: 2 would become -1.
void CharaMakeManager::ChangeGender() { CharaNum = 1 - CharaNum; }

/// ".../FaceAoi/face" is by FaceAoi, ".../Hair_Rizento_hnum2" that hair.
static std::string wordOf(const std::string& path, int fromEnd) {
    // With fromEnd 1, ".../FaceAoi/face" puts end on the last letter of FaceAoi and begin on the
    // slash before it, so end - begin is the length of the word. With 0, end stays npos and the
    // rest of the path is taken.
    size_t end = path.npos;
    while (fromEnd-- > 0) end = path.rfind('/', end) - 1;
    size_t begin = path.rfind('/', end);
    return path.substr(begin + 1, end == path.npos ? end : end - begin);
}

static void dress(Ref<Object> body, int chara) {
    using Maker = CharaMakeManager;
    auto looks = body->get<PersonLooks>();
    auto number = [&](const Maker::Choices& choices) { return at(choices, chara); };
    PersonLook look = looks->look;
    // A face is known by its folder, hair by the last word of its path, hence 1 here and 0 below.
    look.face = wordOf(Maker::FaceRes[chara][number(Maker::FaceNum)], 1);
    look.hair = wordOf(Maker::HairResStrs[chara][number(Maker::HairNum)], 0);
    if (auto hair = body->inChildren<HairScript>(true)) hair->Num = number(Maker::HairNum);
    looks->wearNow(look);
    Maker::ChangeHairAcce(body, number(Maker::HairAcceNum));
    Maker::ChangeGlasses(body, number(Maker::GlassesNum));
    Maker::ChangeMask(body, number(Maker::MaskNum));
    Maker::ChangeWings(body, number(Maker::WingsNum));
    Maker::ChangeTail(body, number(Maker::TailNum));
    Maker::ChangeEars(body, number(Maker::EarsNum));
}

// They sleep in the holder, so that they neither walk nor fall while the town is being loaded.
void CharaMakeManager::MakeTPC_Ready() {
    auto& holder = *CharaMakeTPCManager::Instance;
    auto  bed = holder.object()->find("Bodies");
    auto  settings = SettingManager::Instance;
    // The costume is loaded only when a game is continued; if that fails, both bodies are the
    // usual ones.
    bool  made = settings && settings->ContinueFlag && LoadCostume(1);
    for (int chara = 0; chara < static_cast<int>(std::size(UsualBodies)); chara++) {
        auto& body = at(holder.Characters, chara);
        // A body left from an earlier call goes first, so calling again does not pile up copies.
        if (body) body->destroy();
        std::string path = UsualBodies[chara];
        // The search from 5 skips the slash of "Cast/" and finds the one after the number:
        // "Cast/48/CharaPlayerBoy/..." is cut to "Cast/48/", and the name of the clothes is added.
        if (made) path = path.substr(0, path.find('/', 5) + 1) + (*ClothStr(chara))[at(ClothNum, chara)];
        auto original = Resources::object(path);
        if (!original) throw std::runtime_error(path + " cannot be made");
        body = copy(original, bed);
        if (made) dress(body, chara);
    }
}
