#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

/// The top of a slide: whoever steps there slides down.
class SuberidaiTrigger : public Component {
public:
    Ref<Object> StartTrm, EndTrm;                      ///< where one sits down, and where it ends

    void onTriggerEnter(const Contact& guest) override;

private:
    Routine Slide(Ref<Object> who);
};

/// One of the four mounds in the canal: who crosses them in a row, from either end, is honoured.
class SuiroTukaTrigger : public Component {
public:
    int num = 1;

    void onTriggerEnter(const Contact& guest) override;
};

/// How many of them the player has crossed: below 0 from the far end.
class SuiroManager : public Component {
public:
    static inline Ref<SuiroManager> Instance;

    int SuiroTuka = 0;

    void SuiroEnter(int mound);

    void onWake() override { Instance = this; }
};
