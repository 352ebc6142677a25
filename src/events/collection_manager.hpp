#pragma once
#include "platform/component.hpp"

#include <string>

class SlideIn;
class Text;

/// The counter of collecting missions: how many of how many.
class CollectionManager : public Component {
public:
    static inline Ref<CollectionManager> Instance;

    Ref<Object>  CollectionObj;                        ///< hidden until something is collected
    Ref<Text>    titletxt, Numtxt, Maxtxt;
    Ref<SlideIn> CountAnime, ShakeAnime;

    void Show(const std::string& title, int count, int maximum);
    void PlayCountAnime();
    void PlayShakeAnime();
    void Hide();

    void onWake() override { Instance = this; }
};
