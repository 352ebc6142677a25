#pragma once
#include "people/abilities/generic_action_type.hpp"
#include "platform/component.hpp"

class ItemSub;

/// A dish that is ready to be eaten by who sits before it.
class EatTrigger : public Component {
public:
    GenericActionType type = GenericActionType::None;
    Ref<Object>       HashiSpoonFork;                  ///< its cutlery, until somebody begins
    bool              OnSit = false;
    bool              Ate = false;                     ///< somebody has begun

    /// Makes what was just served a dish for that guest.
    static void Offer(Object& served, const ItemSub& dish, Ref<Object> guest);
    /// Takes away what was left at that seat.
    static void ClearTable(Object& seat);
    /// Sushi comes after its board.
    static void LayPieces(Object& dish, bool there);

    void Begin();                                      ///< piece after piece is taken, if it comes in pieces
    void TakePiece();

    void onTriggerEnter(const Contact& visitor) override;
    void onTriggerLeave(const Contact& visitor) override;

private:
    void offerTo(Object& guest);
    int  taken_ = 0;
};
