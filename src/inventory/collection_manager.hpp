/*
 * Keeps one shared counter for a title, a count and a maximum; the instance that woke last
 * answers.
 */
#pragma once
#include "platform/component.hpp"

#include <string>

/// The counter of collecting missions.
class CollectionManager : public Component {
public:
    static inline Ref<CollectionManager> Instance;

    Ref<Object> CollectionObj;

    void Show(const std::string& title, int count, int maximum);
    void Hide();

    void onWake() override { Instance = this; }
};
