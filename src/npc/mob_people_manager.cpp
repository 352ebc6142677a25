/*
 * Moves one crowd to whatever area the player is in, a member at a time. Check compares the area
 * noted in PlacedFor with the present one, and moveOne gives the member the place and setup of the
 * model with the same index in that area's list. The first member takes the police officer along.
 * Apart from that, MobWayPointSearch sends its object along the path to school.
 */
#include "npc/mob_people_manager.hpp"

#include "combat/condition.hpp"
#include "npc/character_ai.hpp"
#include "npc/ways.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "talk/chat_change.hpp"
#include "talk/chat_event.hpp"
#include "town/town_places.hpp"
#include "traffic/police_manager.hpp"

using M = MobPeopleManager;
static const Register<M> type("MobPeopleManager", [](Fields<M>& it) {
    it.field("Mobs", &M::Mobs);
    it.field("AI_Yuhodo", &M::AI_Yuhodo);
    it.field("AI_Jutaku", &M::AI_Jutaku);
    it.field("AI_Yuenchi", &M::AI_Yuenchi);
    it.field("AI_Mizuumi", &M::AI_Mizuumi);
    it.field("AI_Farm", &M::AI_Farm);
    it.field("AI_Zeimu123F", &M::AI_Zeimu123F);
    it.field("AI_Zeimu4F", &M::AI_Zeimu4F);
    it.field("AI_JutakuPolice", &M::AI_JutakuPolice);
    it.field("AI_MizuumiPolice", &M::AI_MizuumiPolice);
    it.handler("Check", &M::Check);
});

void M::onStart() {
    MobCount = static_cast<int>(Mobs.size());
    // None stands for nowhere yet, so the first round in a real area tries everybody.
    PlacedFor.assign(Mobs.size(), CharaPlace::None);
}

/// Who stands where in that area, by place in the crowd.
const std::vector<Ref<CharacterAI>>* M::places(CharaPlace area) const {
    switch (area) {
    case CharaPlace::Yuhodo: return &AI_Yuhodo;
    case CharaPlace::Jutaku: return &AI_Jutaku;
    case CharaPlace::Yuenchi: return &AI_Yuenchi;
    case CharaPlace::Mizuumi: return &AI_Mizuumi;
    case CharaPlace::Farm: return &AI_Farm;
    case CharaPlace::Zeimusyo: return &AI_Zeimu123F;
    case CharaPlace::Zeimusyo4F: return &AI_Zeimu4F;
    default: return nullptr;
    }
}

/// Where a crowd is close enough to be watched, nobody moves in view.
static bool movesOnlyUnseen(CharaPlace area) {
    return area == CharaPlace::Jutaku || area == CharaPlace::Zeimusyo || area == CharaPlace::Zeimusyo4F;
}

static bool isBusy(const CharacterAI& who) {
    bool occupied = who.isMoveMode == MoveMode::Chase || who.isMoveMode == MoveMode::Attack || who.isMoveMode == MoveMode::Defend ||
                    who.isMoveMode == MoveMode::Runaway;
    // Somebody switched off or knocked out counts as busy too, and is left where they are.
    return occupied || !who.enabled() || knockedOut(who);
}

/// Its place, what it does there and how it greets.
static void takeOver(CharacterAI& who, const CharacterAI& model) {
    who.NavMeshOFF();                                  // its old way ends here
    place(who, model.object()->position(), model.object()->rotation());
    // DeepCopy wants a pointer that is not const, hence the cast.
    who.DeepCopy(const_cast<CharacterAI*>(&model));
    auto voice = model.object()->get<ChatEvent>();
    if (who.m_chatEvent && voice) who.m_chatEvent->SetAisatu(voice->str_Aisatu);
    auto lines = who.object()->get<ChatChange>(), others = model.object()->get<ChatChange>();
    if (lines && others) lines->DeepCopy(*others);
}

void M::Check() {
    if (waitsFor("Check")) return;                     // one pass at a time
    // The round ends here without a further call, so somebody has to call Check again for the next
    // one. With 3 members, calls 0.05 seconds apart handle 0, 1 and 2, and the fourth just
    // rewinds.
    if (CheckCursor >= MobCount) {
        CheckCursor = 0;
        return;
    }
    auto area = TownPlaces::now().m_CharaPlace;
    if (auto& body = Mobs[static_cast<size_t>(CheckCursor)]; body && at(PlacedFor, CheckCursor) != area) moveOne(*body, area);
    // Goes on even if moveOne left that member alone; PlacedFor still holds the old area then, so
    // the next round tries again.
    CheckCursor++;
    later("Check", 0.05f);
}

void M::moveOne(Object& body, CharaPlace area) {
    auto who = body.get<CharacterAI>();
    if (!who || isBusy(*who)) return;
    if (auto models = places(area)) {
        auto model = static_cast<size_t>(CheckCursor) < models->size() ? (*models)[static_cast<size_t>(CheckCursor)] : nullptr;
        bool seen = who->m_IsRendered && who->m_IsRendered->isRendered;
        // Leaving before the area is noted keeps the member due for another try, for instance once
        // it is out of view.
        if (!model || (seen && movesOnlyUnseen(area))) return;
        who->ResetAI(true);
        takeOver(*who, *model);
        // Tied to the first member, so the officer is placed at most once a round, and just when
        // that member has really moved.
        if (CheckCursor == 0 && (area == CharaPlace::Jutaku || area == CharaPlace::Mizuumi)) PlacePolice(area);
    }
    // An area without a list gets here too: people stay as they are, but count as placed until the
    // area changes.
    at(PlacedFor, CheckCursor) = area;
}

void M::PlacePolice(CharaPlace area) {
    // Any area but Mizuumi picks the other list here; the test before takeOver keeps it from being
    // used for a wrong area.
    auto& models = area == CharaPlace::Mizuumi ? AI_MizuumiPolice : AI_JutakuPolice;
    auto  officer = PoliceManager::Instance ? PoliceManager::Instance->PoliceManLive : nullptr;
    auto  who = officer ? officer->get<CharacterAI>() : nullptr;
    if (!who || isBusy(*who) || models.empty() || !models[0]) return;
    if (area == CharaPlace::Mizuumi || area == CharaPlace::Jutaku) takeOver(*who, *models[0]);
}

// ---- The path to school ----

static const Register<MobWayPointSearch> search("MobWayPointSearch", [](Fields<MobWayPointSearch>& it) {
    it.handler("NextWayPoint", &MobWayPointSearch::NextWayPoint);
});

void MobWayPointSearch::onStart() { m_SplineMove = object()->get<PathMover>(); }

void MobWayPointSearch::NextWayPoint() {
    auto path = World::find("SchoolIN1");
    if (!path || !m_SplineMove) return;
    m_SplineMove->Points = {object()->position()};     // first onto the path
    for (auto& point : path->children()) m_SplineMove->Points.push_back(point->position());
    m_SplineMove->Speed = 3;
    m_SplineMove->Closed = false;
    // A mover that has run before would otherwise go on from the distance it had already covered.
    m_SplineMove->setTravelled(0);
    m_SplineMove->Playing = true;
}
