// Small scenes wherever the player goes, as one walks past them.
#include "effects/effect_triggers.hpp"
#include "events/bystanders.hpp"
#include "people/everybody.hpp"
#include "platform/sight/view.hpp"
#include "tests/events/visit.hpp"
#include "town/town_camera.hpp"

#include <set>

// Collects whoever is active within the distance, leaving out the one the player steers. The
// result holds bare pointers that keep nobody alive, so across frames they may be compared but not
// followed.
static std::set<const CharacterStatus*> peopleNear(Vec3 at, float metres) {
    std::set<const CharacterStatus*> all;
    for (auto& one : everybody())
        if (one && one->object()->active() && !TownPlayer::Steers(*one->object()) && distance(one->object()->position(), at) < metres) all.insert(one.get());
    return all;
}

TEST(Company, IsThereWhereNoTableHasPutAnybody) {
    Visit town;
    // Noon, early evening and late at night, at three places far from each other.
    struct { Vec3 place; float hour; } cases[] = {{{-129, 7.8f, 287}, 12}, {{-74, 7.8f, 17}, 18}, {{-144, 7.8f, 183}, 23}};
    for (auto& [place, hour] : cases) {
        town.go(place, hour, 5);
        EXPECT_GE(peopleNear(place, 30).size(), 4u) << place.x << " at " << hour;
        EXPECT_EQ(peopleNear(place, 1.2f).size(), 0u) << "nobody comes into the player";
    }
}

TEST(Company, NobodyComesOrGoesBeforeTheWalkersEyes) {
    // At .12 metres a frame the 600 frames below make a walk of 72 metres.
    constexpr float noticed = 28, pace = .12f;           // metres, metres a frame
    Visit town;
    Vec3  at{-150, 7.8f, 60};
    town.go(at, 12, 8);
    auto inPicture = [&] {
        auto camera = TownCamera::now().mainCamera;
        View view(*camera);
        std::set<const CharacterStatus*> all;
        // A point above the feet decides, without any margin, so somebody at the very edge of the
        // picture counts as outside until that point is in.
        for (auto* one : peopleNear(camera->object()->position(), noticed))
            if (view.holds(one->object()->position() + Up, 0)) all.insert(one);
        return all;
    };
    // `before` holds who is seen and `around` who is near at all. The second reaches 60 metres,
    // more than twice as far as `noticed`, so that somebody who walks into the picture was already
    // known one frame earlier.
    auto before = inPicture(), around = peopleNear(at, 60);
    size_t met = before.size();
    for (int frame = 0; frame < 600; frame++) {
        at.z += pace;
        TownPlayer::now().m_Character->setPose(at, {});
        town.frames(1);
        auto now = inPicture(), nowAround = peopleNear(at, 60);
        // Whoever is seen now must have been near in the last frame, and below, whoever was seen
        // then must still be near. Both sets move on only after the two checks.
        for (auto* one : now) {
            EXPECT_TRUE(around.contains(one)) << "out of nothing, in frame " << frame;
            // Counts each entry into the picture, so one who leaves it and returns counts twice.
            met += !before.contains(one);
        }
        for (auto* one : before) EXPECT_TRUE(nowAround.contains(one)) << "into nothing, in frame " << frame;
        before = now;
        around = nowAround;
    }
    // Without people on the way the checks in the loop would pass with nothing to look at.
    EXPECT_GT(met, 8u);
}

TEST(Company, PlaysFarFromFires) {
    constexpr float safe = 4;                            // metres
    Visit town;
    auto  fires = World::all<FirePos>(true);
    for (Vec3 yard : {Vec3{-336.1f, 27.9f, 513}, {-70.4f, 8.5f, 465}}) {
        town.go(yard, 12);
        for (auto& place : World::all<Bystander>()) {
            // Other bystanders may stand by a fire; the rule is for places with this name.
            if (place->object()->name() != "Company") continue;
            for (auto& fire : fires) EXPECT_GT(distance(fire->object()->position(), place->object()->position()), safe) << "a small child may be among them";
        }
    }
}

/// An arm's length lies between them, or they look the same way, as a choir does. On a seat they sit as its makers meant.
TEST(Company, FriendsStandApartEverywhere) {
    // The cosine .85 is an angle of about 32 degrees.
    constexpr float apart = 1.2f, inARow = .65f, sameWay = .85f;         // metres, metres, a cosine
    // Two who face each other one metre apart are too near, two who look the same way at that
    // distance are not. Below .65 metres the direction no longer helps.
    auto tooNear = [&](const Object& one, const Object& other) {
        float away = distance(one.position(), other.position());
        return away < inARow || (away < apart && dot(one.forward(), other.forward()) < sameWay);
    };
    Visit town;
    std::vector<Ref<Bystander>> standing;
    for (auto& one : World::all<Bystander>(true))
        if (!one->Sits) standing.push_back(one);
    // Guards the loops over all pairs against an empty list.
    ASSERT_GT(standing.size(), 200u);
    for (size_t i = 0; i < standing.size(); i++)
        for (size_t k = i + 1; k < standing.size(); k++) {
            const Object &one = *standing[i]->object(), &other = *standing[k]->object();
            if (!tooNear(one, other)) continue;
            // Places may lie close together if they are never open at the same time. The hours are
            // read only for such close pairs and compared every half hour, 48 times a day.
            auto first = *HoursOfDay::read(standing[i]->hours().c_str()), second = *HoursOfDay::read(standing[k]->hours().c_str());
            for (float time = 0; time < 24 * 3600; time += 1800) ASSERT_FALSE(first.holds(time) && second.holds(time)) << one.name() << " and " << other.name();
        }

    // The first half compares places; this one compares the bodies that really stand there, and
    // makes no exception for those who look the same way.
    struct { Vec3 place; float hour; } fields[] = {{{152, 0, 160}, 12}, {{211, 0, 228}, 16}, {{-150, 7.8f, 60}, 20}, {{60, 0, 50}, 9}};
    size_t seen = 0;
    for (auto& [place, hour] : fields) {
        town.go(place, hour, 5);
        std::vector<const Object*> all;
        for (auto& one : World::all<Bystander>())
            if (one->Body && one->object()->name() == "Company") all.push_back(one->Body.get());
        // Added up over the four fields, so one of them may be nearly empty as long as more than
        // twenty people were compared in all.
        seen += all.size();
        for (size_t i = 0; i < all.size(); i++)
            for (size_t k = i + 1; k < all.size(); k++) EXPECT_GT(distance(all[i]->position(), all[k]->position()), apart) << place.x << " at " << hour;
    }
    EXPECT_GT(seen, 20u);
}
