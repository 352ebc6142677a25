/*
 * Checks how people fall, sit down hurt, lie, rest and get up again. Fall gives one person on
 * level ground along with the template from which the limp limbs are built; later tests use the
 * school's stairs or a whole visit to the town. A fall starts with RagdollON or with damage, and
 * then the world runs in steps while the heights of head and hips tell the posture. Three states
 * are kept apart: sitting down after a blow, lying limp for a set time, and having given up, in
 * which case others find a collider in the Ragdoll layer by which to help.
 */
#include "combat/condition.hpp"
#include "combat/respawner.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/carry.hpp"
#include "people/body/ground_below.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/lying.hpp"
#include "people/body/pose_set.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_health.hpp"
#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "platform/scenes.hpp"
#include "talk/chat_event.hpp"
#include "tests/events/visit.hpp"
#include "tests/town/player_half.hpp"
#include "vehicles/footing.hpp"

/// Somebody of the town on level ground, and what people fall by.
struct Fall {
    // Declared first, so that the world exists before the people in it and is destroyed after
    // them.
    TestWorld town;
    Ref<CharacterHealth>  health;
    Ref<RagdollGenerater> limbs;

    Fall() {
        town.ground();
        auto templates = town.add<RagdollManager>();
        // Girls and boys share one template here, and it is set before anybody is made who might
        // fall by it.
        templates->RagdollGirl = templates->RagdollBoy = Resources::object("Ragdoll/Person");
        health = town.make<CharacterHealth>("Cast/1");
        limbs = health->object()->get<RagdollGenerater>();
        // body() goes through health, so this cannot come before the person is made.
        body().get<CharacterAI>()->m_CharacterStatus = body().get<CharacterStatus>();
        town.run(0.3f);
    }
    Object& body() { return *health->object(); }
    float   head() { return limbs->Head_T->position().y; }
    // Counts the colliders of the Ragdoll layer within two metres of the hips, up to the ten that
    // the array can hold. The tests expect one for each person who gave up and none for somebody
    // who merely fell.
    int     lyingDead() {
        std::array<Ref<Collider>, 10> found;
        return Physics::overlap(limbs->Hip_T->position(), 2, found, layerMask({"Ragdoll"}));
    }
};

TEST(Ragdolls, WhoIsHitSitsDownWithABumpIsLeftAloneAndUpAgain) {
    Fall it;
    auto  other = it.town.make<CharacterHealth>("Cast/2", {0, 0, 1});
    float tall = it.head(), lowest = tall;
    // The blow lands at chest height from the front and pushes backwards, towards negative z. The
    // attacker is the person who stands on that side.
    auto  blow = [&](float amount) { it.health->Damage(amount, it.body().position() + Vec3{0, 1, 0.5f}, {0, 0, -9}, 0, other->object()); };
    blow(1);
    // Taken after the first blow, which counts. Those in the loop must take nothing from it,
    // although one comes every tenth of a second.
    float after = it.health->m_CurrentHealth;
    for (int i = 0; i < 24; i++) {
        it.town.run(0.1f);
        EXPECT_FALSE(it.limbs->isRagDoll) << "nobody lies about like dead";
        EXPECT_GT(it.head(), 0.55f) << "after " << i << " tenths of a second";
        // The lowest height is kept because the moment of sitting is not known beforehand; that
        // she sat at all is checked after the loop.
        lowest = std::min(lowest, it.head());
        blow(1);
    }
    EXPECT_LT(lowest, 0.9f) << "she never sat";
    EXPECT_EQ(it.health->m_CurrentHealth, after) << "whoever sits there is left alone";
    // Now 3.1 seconds have passed since the first blow, and she must stand at her old height
    // although blows kept coming while she sat.
    it.town.run(0.7f);
    EXPECT_NEAR(it.head(), tall, 0.1f);
    blow(1000);
    for (int i = 0; i < 30; i++) {
        it.town.run(0.1f);
        EXPECT_GT(it.head(), 0.5f) << "out of breath one sits, too";
    }
}

TEST(Ragdolls, WhoFallsIsLimpAndGetsUpAgain) {
    Fall it;
    float tall = it.head();
    it.limbs->RagdollON(3, false);
    // The blast comes from half a metre in front of her, so the hips have to land behind the spot
    // where she stood.
    it.limbs->AddExplosionForceRigidbodies(450, it.body().position() + Vec3{0, 1, 0.5f}, 0, 0);
    ASSERT_TRUE(it.limbs->isRagDoll);
    it.town.run(2);
    EXPECT_LT(it.head(), 0.5f);
    EXPECT_GT(it.head(), 0);
    EXPECT_LT(it.limbs->Hip_T->position().z, -0.4f);
    // Head and hips stay within a body's length of each other, which shows that the joints held.
    EXPECT_LT(distance(it.limbs->Head_T->position(), it.limbs->Hip_T->position()), 0.8f);
    EXPECT_EQ(it.lyingDead(), 0);

    // Two of the three seconds are over, so the limp state has to end within the next 1.2.
    // Standing up is a movement of its own and gets three seconds more.
    ASSERT_TRUE(it.town.runUntil([&] { return !it.limbs->isRagDoll; }, 1.2f));
    it.town.run(3);
    EXPECT_NEAR(it.head(), tall, 0.1f);
    EXPECT_NEAR(it.body().position().y, 0, 0.05f);
    EXPECT_FALSE(it.limbs->isRagdollCheck());
    EXPECT_TRUE(it.body().get<RigidbodyCharacterController>()->enabled());
}

TEST(Ragdolls, TheLastOrderDecidesHowLongOneLies) {
    Fall it;
    it.limbs->RagdollON(1, false);
    it.town.run(0.5f);
    // The first fall would have ended at 1 second. The second begins at 0.5 and lasts until 3.5,
    // so at 2.5 the person must still lie, and by 3.7 the fall must be over.
    it.limbs->RagdollOFF();
    it.limbs->RagdollON(3, false);
    it.town.run(2);
    EXPECT_TRUE(it.limbs->isRagDoll) << "the first fall's end does not end the second";
    EXPECT_TRUE(it.town.runUntil([&] { return !it.limbs->isRagDoll; }, 1.2f));
}

TEST(Ragdolls, NobodyIsHitOnTheFloorAndEverybodyOnceTheyStandWhateverTheyPlay) {
    Fall it;
    auto attacker = it.town.make<CharacterHealth>("Cast/2", {0, 0, 1});
    // Tries a real blow of one point and tells by the health whether it counted, so a blow that
    // counts also costs that point.
    auto struck = [&] {
        float before = it.health->m_CurrentHealth;
        it.health->Damage(1, it.body().position(), {}, 0, attacker->object());
        return it.health->m_CurrentHealth < before;
    };
    it.limbs->RagdollON(1, false);
    it.town.run(0.9f);
    EXPECT_FALSE(struck()) << "lies";
    it.town.run(0.5f);
    EXPECT_EQ(conditionOf(it.body()), Condition::GettingUp);
    EXPECT_FALSE(struck()) << "gets up";
    // Another motion replaces that of getting up. The protection must end all the same, or
    // somebody interrupted in this way could never be hit again.
    it.body().get<RigidbodyCharacterController>()->play(Motion::whole("DanceRotate"));
    it.town.run(2);
    EXPECT_TRUE(struck());
}

TEST(Ragdolls, NobodyFallsByATemplateThatLacksALimb) {
    Fall it;
    // A copy is broken, because the resource itself serves the other tests too.
    auto broken = copy(Resources::object("Ragdoll/Person"));
    broken->find("RightShin")->get<Collider>()->destroyNow();
    it.limbs->RagdollCopy = broken;
    // The missing limb has to be noticed before anything is switched over: a fall begun halfway
    // would leave the person neither limp nor in control, so the controller must still be on.
    it.limbs->RagdollON(1, false);
    EXPECT_FALSE(it.limbs->isRagDoll);
    EXPECT_FALSE(it.limbs->isRagdollCheck());
    EXPECT_TRUE(it.body().get<RigidbodyCharacterController>()->enabled());
}

TEST(Ragdolls, WhoGaveUpRestsAndCanBeHelpedUp) {
    Fall it;
    it.health->Damage(1000, it.body().position() + Vec3{0, 1, 0.5f}, {0, 0, -9});
    it.town.run(5);
    EXPECT_TRUE(it.limbs->isRagDoll);
    EXPECT_EQ(it.lyingDead(), 1);
    // Remembered before the help comes, since getting up moves the hips. The comparison below
    // leaves out the height, as one who stands has them higher.
    Vec3 lay = it.limbs->Hip_T->position();
    auto speech = it.body().get<ChatEvent>();
    // Set by hand, so that the test shows that SpawnThere clears it.
    speech->isDied = true;
    it.body().get<CharacterRespawner>()->SpawnThere();
    EXPECT_FALSE(speech->isDied) << "it never greets again";
    it.town.run(2);
    EXPECT_FALSE(it.limbs->isRagDoll);
    EXPECT_EQ(it.health->m_CurrentHealth, it.health->m_MaxHealth);
    EXPECT_GT(it.head(), 1);
    EXPECT_LT(distance(flat(lay), flat(it.body().position())), 0.5f);
    EXPECT_EQ(it.lyingDead(), 0);
}

TEST(Ragdolls, WhoGaveUpSitsOutOfBreathOnNobodyAndIsUpAgainByAndBy) {
    Fall it;
    // The second stands about 0.42 metres from the first, too near for both to sit down on the
    // spot, so they have to make room for each other.
    auto second = it.town.make<CharacterHealth>("Cast/4", {0.3f, 0, 0.3f});
    it.town.run(0.3f);
    for (auto& who : {it.health, second}) who->Damage(1000, who->object()->position() + Vec3{0, 1, 0.5f}, {0, 0, -9});
    it.town.run(7);
    for (auto& who : {it.health, second}) {
        auto  limbs = who->object()->get<RagdollGenerater>();
        auto& body = *who->object();
        EXPECT_TRUE(lies(body));
        // LyingRoom is the least gap that is kept between people who lie or sit like this, and
        // each of the two is measured.
        EXPECT_GE(gapWhileLying(body), LyingRoom);
        EXPECT_LT(distance(limbs->KneeL_T->position(), limbs->KneeR_T->position()), 0.2f);
        // Hips and feet are on the floor but not in it, while the head stays above half a metre:
        // this is sitting, with the knees together.
        for (auto& part : {limbs->Hip_T, limbs->FootL_T, limbs->FootR_T}) {
            EXPECT_GT(part->position().y, 0) << part->name();
            EXPECT_LT(part->position().y, 0.3f) << part->name();
        }
        EXPECT_GT(limbs->Head_T->position().y, 0.5f) << "nobody lies about";
    }
    EXPECT_EQ(it.lyingDead(), 2) << "one can help them up";

    // Both wait the same 80 seconds, and the tag is what tells them apart: an enemy does not
    // recover without help.
    second->object()->setTag("Enemy");
    it.town.run(80);
    EXPECT_FALSE(it.limbs->isRagDoll);
    EXPECT_EQ(it.health->m_CurrentHealth, it.health->m_MaxHealth);
    EXPECT_FALSE(second->IsAlive()) << "who must be beaten stays it";
}

TEST(Ragdolls, WhoGaveUpCanBeCarriedAndSetDown) {
    Fall it;
    it.health->Damage(1000, {}, {});
    it.town.run(1.5f);
    auto friendly = it.town.make<Carry>("Cast/2", {0, 0, 1});
    it.town.run(0.3f);
    auto motor = friendly->object()->get<RigidbodyCharacterController>();
    // The burden is put in directly here. The next test goes through SetTarget, where the other's
    // liking has a say.
    friendly->m_CarryObject = &it.body();
    ASSERT_TRUE(motor->TryStartAbility(friendly));
    it.town.run(1);
    EXPECT_TRUE(it.body().isBelow(friendly->object()));
    EXPECT_GT(it.limbs->Hip_T->position().y, 0.6f);
    // While she is carried she is no ragdoll, as limp limbs would pull against the arms that hold
    // her. Once set down she lies again and can be helped as before.
    EXPECT_FALSE(it.limbs->isRagdollCheck());
    friendly->StopAbility();
    it.town.run(4);
    EXPECT_LT(it.limbs->Hip_T->position().y, 0.3f);
    EXPECT_EQ(it.lyingDead(), 1);
}

TEST(Ragdolls, WhoGaveUpIsAskedBeforeSomebodyCarriesThemOff) {
    for (int liking : {5, -5}) {
        Fall it;
        it.health->Damage(1000, {}, {});
        it.town.run(1.5f);
        auto friendly = it.town.make<Carry>("Cast/2", {0, 0, 1});
        it.town.run(0.3f);
        auto me = friendly->object()->get<CharacterStatus>();
        // It is the liking of the one who lies there for the one who carries, so the index is the
        // carrier's ID.
        it.body().get<CharacterStatus>()->Likability[static_cast<size_t>(me->ID)] = static_cast<int16_t>(liking);
        friendly->SetTarget(&it.body());
        friendly->object()->get<RigidbodyCharacterController>()->TryStartAbility(friendly);
        it.town.run(1);
        EXPECT_EQ(it.body().isBelow(friendly->object()), liking > 0) << liking;
    }
}

TEST(Ragdolls, ADriverTakesTheWheelInTheFirstFrameAndIsLeftAlone) {
    Fall it;
    // With the animator off, the pose can come from PoseSet alone, and it has to be there after
    // two frames.
    it.body().get<Animator>()->setEnabled(false);
    it.body().add<PoseSet>();
    it.town.frames(2);
    Vec3 hips = it.limbs->Hip_T->position();
    for (auto& ahead : {it.limbs->KneeL_T, it.limbs->KneeR_T, it.limbs->HandL_T, it.limbs->HandR_T})
        EXPECT_GT(ahead->position().z - hips.z, 0.2f) << ahead->name();
    // The head is turned by hand after the pose was taken. It has to stay so, which shows that
    // PoseSet does not write its pose again in each frame.
    it.limbs->Head_T->setLocalRotation({});
    it.town.frames(2);
    EXPECT_LT(length(it.limbs->Head_T->localRotation() * Up - Up), 0.01f);
}

/// Degrees that a limb is turned farther than its joint lets it, seen from how it hung when it was tied.
static float beyond(const Joint& joint, Quat tied) {
    // The first product is how the limb hangs from its parent now, and the inverse of the tied
    // pose takes away how it hung at the start. A limb that has not moved gives no turn at all.
    Quat  turned = tied.inverse() * (joint.connected->object()->rotation().inverse() * joint.object()->rotation());
    // The part of the turn around the joint's axis. A quaternion holds half the angle, hence the
    // 2, and turnBetween brings the result into the range from -180 to 180.
    float twist = turnBetween(0, 2 * degrees(std::atan2(dot({turned.x, turned.y, turned.z}, joint.axis), turned.w)));
    // What remains once the twist is undone is the swing away from the axis.
    float swing = angleBetween(turned * Quat::around(joint.axis, -twist), Quat{});
    // A joint that hardly swings is judged by its twist: turned by 70 where 60 are allowed, it is
    // 10 beyond.
    float bent = joint.swing1 < 5 ? std::max(twist - joint.highTwist, joint.lowTwist - twist) : 0;      // a shoulder that swings far turns with it
    // The two swing limits are taken together, so 30 and 40 allow 50. The worst excess counts, and
    // a limb within its limits gives 0.
    return std::max({bent, swing - std::hypot(joint.swing1, joint.swing2), 0.f});
}

TEST(Ragdolls, TwentyOnTheSchoolsStairsComeToRestInOnePiece) {
    TestWorld town;
    Scenes::load("Hollowmere");
    town.frames(2);
    constexpr float top = 104, high = 4.05f;              // where the eastern stairs end
    std::vector<Ref<RagdollGenerater>> all;
    for (int i = 0; i < 20; i++) {
        // Five rows of four, 0.7 apart along the stairs and 0.5 across, so they start close
        // together and fall over one another.
        Vec3 at{top - 1.5f + 0.7f * static_cast<float>(i / 4), high + 0.1f, 101 + 0.5f * static_cast<float>(i % 4)};
        all.push_back(copy(Resources::object("Cast/" + std::to_string(i + 9)), at, Quat::looking(-Right))->get<RagdollGenerater>());
    }
    town.run(0.3f);
    struct Limb { Ref<Joint> joint; Quat tied; };
    std::vector<Limb> limbs;
    for (auto& who : all) {
        // This has to come before RagdollON, which would otherwise find somebody out of sight.
        town.see(who->object()->inChildren<IsRendered>(true)->object(), true);         // the unseen fall when one looks
        who->RagdollON(0, false);
        // Each joint's pose is noted as soon as the fall begins, before the world runs, because
        // its limits count from there.
        for (auto& joint : who->object()->allInChildren<Joint>())
            limbs.push_back({joint, joint->connected->object()->rotation().inverse() * joint->object()->rotation()});
        for (auto& part : who->Hip_T->allInChildren<Body>()) part->setVelocity({-5, 0, 0});
    }
    // Ten joints for each of the twenty, so nobody is missing a limb and nobody stayed on their
    // feet.
    ASSERT_EQ(limbs.size(), 200u);
    std::vector<Ref<Object>> bones;
    for (auto& who : all)
        for (auto& bone : {who->Hip_T, who->Head_T, who->ArmL_T, who->Arm2R_T, who->KneeL_T, who->KneeR_T}) bones.push_back(bone);
    std::string moves;
    town.run(4);
    // The first round always runs, as the list is still empty then. Each lets half a second pass
    // and lists the bones that moved more than 8 centimetres; the loop ends with the first round
    // in which none did, or after ten.
    for (int tries = 0; tries == 0 || (!moves.empty() && tries < 10); tries++) {
        std::vector<Vec3> lay;
        for (auto& bone : bones) lay.push_back(bone->position());
        town.run(0.5f);
        moves.clear();
        for (size_t i = 0; i < bones.size(); i++)
            if (distance(bones[i]->position(), lay[i]) > 0.08f) moves += bones[i]->root()->name() + " " + bones[i]->name() + ", ";
    }
    EXPECT_EQ(moves, "") << "still moves";
    for (auto& bone : bones) {
        Vec3   at = bone->position();
        RayHit ground;
        // The ray begins 1.2 metres above the bone, so it also finds a floor that the bone has
        // sunk through. The bone may then be at most 5 centimetres below it.
        ASSERT_TRUE(Physics::ray(at + Up * 1.2f, -Up, &ground, 5, layerMask({"Ground", "Stairs", "Building"}), Triggers::Ignore)) << at.x << " " << at.z;
        EXPECT_GT(at.y, ground.point.y - 0.05f) << bone->root()->name() << " " << bone->name();
    }
    EXPECT_GT(std::ranges::count_if(all, [&](auto& who) { return who->Hip_T->position().y < high - 1; }), 10) << "they did fall down the stairs";
    // Fifteen degrees of excess are allowed, since the solver lets joints give way a little under
    // the weight of a heap.
    for (auto& [joint, tied] : limbs) EXPECT_LT(beyond(*joint, tied), 15) << joint->object()->root()->name() << " " << joint->name();
}

TEST(KnockedOut, NobodyDriftsLimpInTheWater) {
    Visit it;
    auto& player = TownPlayer::now();
    // The comparison gives 0 or 1 and serves as the index: if the first of the two is the player
    // the second is taken, so it is somebody whom the player does not control.
    auto  who = player.ChangeCharacter[player.ChangeCharacter[0]->tag() == "Player"];
    struct { const char* water; Vec3 at; } cases[] = {{"canal", {291, 0.7f, 56}}, {"sea", {40, -7, -330}}, {"pool", {80.5f, 2.2f, 127.5f}}, {"far out", {40, -7, -420}}};
    for (auto& [water, at] : cases) {
        it.go(at + Vec3{6, 3, 0}, 12, 0.5f);
        // Coming back also restores the health, so the same person can be knocked out in each
        // round.
        who->get<CharacterRespawner>()->SpawnLocal(at, {});
        it.run(1);
        who->get<Health>()->InstantDeath();
        it.run(1.5f);
        auto& doll = *who->get<RagdollGenerater>();
        Vec3  hips = doll.Hip_T->position();
        // Neither hips nor head may have a water surface over them: the person is either out of
        // the water or afloat on it.
        EXPECT_FALSE(Footing::surfaceOver(hips) || Footing::surfaceOver(doll.Head_T->position())) << water;
    }
    // The far place is the last of the cases, so the body still floats there. The front of the
    // hips points almost straight up.
    EXPECT_GT(who->get<RagdollGenerater>()->Hip_T->forward().y, 0.8f) << "far out one floats on one's back";
}

TEST(KnockedOut, NobodyRestsWhereCarsDrive) {
    Visit it;
    auto& player = TownPlayer::now();
    auto  who = player.ChangeCharacter[player.ChangeCharacter[0]->tag() == "Player"];
    // Looks for ground from 0.3 above the point to 0.7 below it and asks whether that spot is
    // road. Where there is no ground the answer is no.
    auto onRoad = [](Vec3 at) {
        RayHit under;
        return Physics::ray(at + Up * 0.3f, -Up, &under, 1, layerMask({"Ground"})) && isRoad(*under.collider->object(), under.point);
    };
    for (Vec3 street : {Vec3{95, 0.1f, 5}, Vec3{81.7f, 0.1f, 4}}) {
        // Makes sure that the place is road to begin with, or the check at the end would prove
        // nothing.
        ASSERT_TRUE(onRoad(street));
        it.go(street + Vec3{0, 0, 8}, 12, 0.5f);
        who->get<CharacterRespawner>()->SpawnLocal(street, {});
        it.run(0.5f);
        who->get<Health>()->InstantDeath();
        it.run(4);
        auto& doll = *who->get<RagdollGenerater>();
        // Hips, head and a foot are tested apart, because a body can rest with its middle on the
        // pavement and still reach into the road.
        for (auto& part : {doll.Hip_T, doll.Head_T, doll.FootL_T}) EXPECT_FALSE(onRoad(part->position())) << part->name() << " " << part->position().x << " " << part->position().z;
    }
}
