#pragma once
#include "platform/component.hpp"
#include "town/added_abilities.hpp"
#include "town/body_kinds.hpp"
#include "town/frame_slots.hpp"
#include "town/picture_quality.hpp"
#include "town/roster.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_clock.hpp"
#include "town/town_doors.hpp"
#include "town/town_memory.hpp"
#include "town/town_menus.hpp"
#include "town/town_messages.hpp"
#include "town/town_music.hpp"
#include "town/town_outfits.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"
#include "town/town_popularity.hpp"
#include "town/town_prompts.hpp"
#include "town/town_scenery.hpp"
#include "town/town_sky.hpp"
#include "town/town_talk.hpp"
#include "town/town_vehicles.hpp"
#include "town/town_warps.hpp"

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
