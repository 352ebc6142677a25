// Rain that people mind.
#include "looks/markers.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/everybody.hpp"
#include "platform/roof.hpp"
#include "tests/events/visit.hpp"
#include "ui/canvas_weather_manager.hpp"

/// Who holds one, and who stands in the open with a free hand and has none.
static std::pair<int, int> countUmbrellas(Vec3 at) {
    int held = 0, wet = 0;
    for (auto& one : everybody()) {
        if (!one || !one->object()->active() || TownPlayer::Steers(*one->object()) || distance(one->object()->position(), at) > 30 || !one->HandRtrm) continue;
        auto thing = one->HandRtrm->inChildren<ItemEquipHandR>(true);
        if (thing && thing->object()->name().starts_with("Kasa")) held++;
        else if (!thing && one->object()->get<CharacterAI>() && one->object()->tag() == "Character 1" && !underRoof(one->object()->position() + Up * 2, one->object())) wet++;
    }
    return {held, wet};
}

TEST(Umbrellas, AreUpInTheOpenWhileItRains) {
    constexpr Vec3 lawn{-9, 0, -70};
    Visit town;
    town.go(lawn, 12, 5);
    // Nobody holds one before the rain, so those counted later were taken out because of it.
    EXPECT_EQ(countUmbrellas(lawn).first, 0);
    CanvasWeatherManager::Instance->SetRain(5);
    town.run(3);
    auto [held, wet] = countUmbrellas(lawn);
    EXPECT_GE(held, 4);
    EXPECT_LE(wet, 1) << "who has just come";
    CanvasWeatherManager::Instance->SetRain(0);
    town.run(3);
    EXPECT_EQ(countUmbrellas(lawn).first, 0);
}

TEST(Umbrellas, AreTooSmallForBears) {
    constexpr Vec3 stage{-102, 8.7f, -82};
    Visit town;
    CanvasWeatherManager::Instance->SetRain(5);
    town.go(stage, 12, 5);
    int bears = 0;
    for (auto& one : everybody()) {
        if (!one || !one->isTeddy || !one->object()->active() || !one->HandRtrm || distance(one->object()->position(), stage) > 30) continue;
        bears++;
        EXPECT_FALSE(one->HandRtrm->inChildren<ItemEquipHandR>(true)) << one->name();
    }
    // Without this the test would pass even if no bear had come near.
    EXPECT_GT(bears, 0);
}

TEST(Umbrellas, StayShutInClass) {
    Visit town;
    CanvasWeatherManager::Instance->SetRain(5);
    Vec3 desk = TownPlayer::now().m_CharacterStatus->MySeat->object()->position();
    for (float hour : {8.6f, 9.3f, 11.2f}) {
        town.go(desk, hour, 8);
        int pupils = 0;
        for (auto& one : everybody()) {
            // A height within 1 of the desk leaves out other floors, which the distance of 6 alone
            // would let in: somebody 4 higher, right above, is only 4 away.
            if (!one || !one->object()->active() || !one->HandRtrm || std::abs(one->object()->position().y - desk.y) > 1 || distance(one->object()->position(), desk) > 6) continue;
            pupils++;
            auto thing = one->HandRtrm->inChildren<ItemEquipHandR>(true);
            // Other things may be in the hand here, unlike with the bears, who may hold no item at
            // all.
            EXPECT_FALSE(thing && thing->object()->name().starts_with("Kasa")) << one->name() << " at " << hour;
        }
        EXPECT_GT(pupils, 3) << hour;
    }
}
