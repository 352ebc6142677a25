#pragma once
#include "npc/wearer.hpp"

enum class DeskObjType;

/// What somebody holds, carries, eats and drinks.
class Bearer : public Wearer {
public:
    // ---- Meals, tea, books and dumbbells ----
    bool    EatFlag = false;                           ///< the player's body eats what it was given
    Playing Eats;                                      ///< at a table; drinking, too

    void Eat(int index);                               ///< of its items; -1 is the last
    void Drink(int index);
    void EatKnifeForkStart(bool playAnim, bool addStatus);
    void EatForkStart(bool playAnim, bool addStatus);
    void EatHandStart(bool playAnim, bool addStatus);
    void EatHasiStart(bool playAnim, bool addStatus);
    void EatSpoonStart(bool playAnim, bool addStatus);
    void EatSpoonHStart(bool playAnim, bool addStatus);
    void EatObjStart(DeskObjType kind, bool playAnim, bool addStatus);
    void Drink1Start(DeskObjType kind, bool playAnim, bool isCup, bool addStatus);
    void ReadBookStart(bool playAnim);
    void SadouStart(bool playAnim);
    void SadouObjMake();
    void SadouMazeDeleteAndYunomiHand();
    void DanberuStart(bool playAnim);

    // ---- Its school bag: at the desk during lessons, else over the shoulder ----
    Ref<Object> ChestTrm, KabanTrm;

    void KabanOku();
    void KabanOku(Ref<SitObject> seat, Ref<Object> bag);
    void KabanToru();

    // ---- What an action made, and what goes with it ----
    List<Ref<Object>> WillDestroyObj;

    void WillDestroyObjReset();
    void DestroyWillDestroyObjFromName(const std::string& text);
    void ChangeWillDestroyObjParent(const std::string& text, Ref<Object> parent);
    Ref<Object> GetWillDestroyObj() const;
    void SetWillDestroyObj(Ref<Object> thing);

    // The kind of thing goes by its name, so that clips and scenes can say it.
    void MakeObjHandL(const std::string& kind);
    Ref<Object> MakeObjHandR(const std::string& kind);
    void MakeObjHandR_NoParent(const std::string& kind);
    void MakeObjHead(const std::string& kind);
    void MakeObjChest(const std::string& kind);
    void MakeObjLowerBody(const std::string& kind);
    void DestroyObjHandL(const std::string& kind);
    void DestroyObjHandR(const std::string& kind);
    void DestroyObjHead(const std::string& kind);
    void DestroyObjChest(const std::string& kind);
    void DestroyObjUpperBody(const std::string& kind);
    void DestroyObjLowerBody(const std::string& kind);
    void SetColONItem(Bone hand);
    void SetDrinkObjPose(Ref<Object> thing);
};
