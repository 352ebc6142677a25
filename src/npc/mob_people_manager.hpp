#pragma once
#include "core/chara_place.hpp"
#include "platform/component.hpp"

#include <vector>

class CharacterAI;

/// The town's crowd: the same few people stand in whatever area the player visits.
class MobPeopleManager : public Component {
public:
    static inline Ref<MobPeopleManager> Instance;

    std::vector<Ref<Object>>      Mobs;
    std::vector<Ref<CharacterAI>> AI_Yuhodo, AI_Jutaku, AI_Yuenchi, AI_Mizuumi, AI_Farm, AI_Zeimu123F, AI_Zeimu4F, AI_JutakuPolice,
        AI_MizuumiPolice;                              ///< who each of them is there
    std::vector<CharaPlace> PlacedFor;
    int CheckCursor = 0, MobCount = 0;

    void Check();
    void PlacePolice(CharaPlace area);

    void onWake() override { Instance = this; }
};
