#pragma once
#include "core/frame_slots.hpp"
#include "core/picture_quality.hpp"
#include "core/roster.hpp"
#include "core/town_clock.hpp"
#include "core/town_doors.hpp"
#include "core/town_memory.hpp"
#include "core/town_music.hpp"
#include "core/town_places.hpp"
#include "core/town_popularity.hpp"
#include "core/town_scenery.hpp"
#include "core/town_sky.hpp"
#include "core/town_warps.hpp"
#include "platform/component.hpp"
#include "player/added_abilities.hpp"
#include "player/body_kinds.hpp"
#include "player/town_buttons.hpp"
#include "player/town_camera.hpp"
#include "player/town_menus.hpp"
#include "player/town_messages.hpp"
#include "player/town_outfits.hpp"
#include "player/town_player.hpp"
#include "player/town_prompts.hpp"
#include "player/town_talk.hpp"
#include "player/town_vehicles.hpp"

/// The hub of the main scene. Each of its sides is a class with a header of its own, and whoever wants one side includes
/// that alone. What is left here is the order of the frame.
class SystemManager : public Component, public FrameSlots, public PictureQuality, public Roster, public BodyKinds, public AddedAbilities,
                      public TownClock, public TownPlaces, public TownSky, public TownMusic, public TownScenery, public TownDoors,
                      public TownWarps, public TownPopularity, public TownMemory, public TownPlayer, public TownOutfits, public TownCamera,
                      public TownVehicles, public TownTalk, public TownMessages, public TownPrompts, public TownButtons, public TownMenus {
public:
    static Ref<SystemManager> Instance;

    void FrameSlotChecks();
    void FPS_Visible(bool on);
    void ResetAll();
    static std::vector<Ref<Object>> FindObjectsInLayer(int layer);

    void onWake() override;
    void onStart() override;
    void onStep() override;

private:
    // Steps of the frame that belong to no side alone
    void EarlySlotWork();
    void DailyReset();
    void ClassNotices();

    friend struct SystemManagerRegistration;           // gives scenes and delayed calls the sides' later steps too
};

template<class Side> SystemManager& TownSide<Side>::town() { return static_cast<SystemManager&>(static_cast<Side&>(*this)); }
