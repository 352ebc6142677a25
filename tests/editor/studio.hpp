#pragma once
#include "editor/canvas_chara_edit_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "platform/ui/images.hpp"
#include "save/setting_manager.hpp"
#include "tests/town/small_town.hpp"
#include "town/town_player.hpp"

/// The girl before the edit canvas, with friends who can be asked to join in.
struct Studio : SmallTown {
    Ref<CanvasCharaEditManager> canvas;

    Studio() : SmallTown("10:50", "CharaPlayerGirl/vovuziItokoBody(Player") {
        ground();
        TownPlayer::now().m_CharaNum = 1;
        add<SettingManager>();
        canvas = CanvasCharaEditManager::Instance;
        canvas->Show(true);
        frames(2);
    }
    /// Somebody of the cast who stands there.
    Ref<CharacterStatus> friendAt(Vec3 fromPlayer, int liking = 500, const char* who = "Cast/9") {
        auto one = copy(Resources::object(who), player->position() + fromPlayer, Quat{});
        one->setTag("Character 1");
        auto status = one->get<CharacterStatus>();
        status->Likability[8] = static_cast<int16_t>(liking);
        frames(2);
        return status;
    }
    Ref<Text> label() { return add<Text>("Label"); }
};
