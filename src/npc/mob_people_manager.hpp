#pragma once
#include "platform/component.hpp"
#include "town/chara_place.hpp"

#include <vector>

class CharacterAI;
class PathMover;

/// The town's crowd: the same few people stand in whatever area the player visits.
class MobPeopleManager : public Component {
public:
    static inline Ref<MobPeopleManager> Instance;

    std::vector<Ref<Object>>      Mobs;
    std::vector<Ref<CharacterAI>> AI_Yuhodo, AI_Jutaku, AI_Yuenchi, AI_Mizuumi, AI_Farm, AI_Zeimu123F, AI_Zeimu4F, AI_JutakuPolice,
        AI_MizuumiPolice;                              ///< who each of them is there
    std::vector<CharaPlace> PlacedFor;
    int CheckCursor = 0, MobCount = 0;

    void Check();                                      ///< one of them; the next follows by itself until all had their turn
    void PlacePolice(CharaPlace area);

    void onWake() override { Instance = this; }
    void onStart() override;

private:
    void moveOne(Object& body, CharaPlace area);
    const std::vector<Ref<CharacterAI>>* places(CharaPlace area) const;
};

/// Sends one of the crowd along the path to school.
class MobWayPointSearch : public Component {
public:
    Ref<PathMover> m_SplineMove;

    void NextWayPoint();

    void onStart() override;
};
