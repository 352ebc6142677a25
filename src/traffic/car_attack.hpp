#pragma once
#include "platform/component.hpp"

class ChatEvent;

/// What a vehicle does to those it hits, and who is blamed.
class CarAttack : public Component {
public:
    Ref<ChatEvent> Passenger_ChatEvent;

    void        SetAttacker(Ref<Object> driver);
    Ref<Object> GetAttacker() const;
    void        PlaySound();
};
