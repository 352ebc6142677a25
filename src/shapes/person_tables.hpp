#pragma once
#include "shapes/person_head.hpp"

namespace tailor {

/// The tables under content/people. A fault stops the load with file, line and reason.
struct Tables {
    struct Outfit {
        PersonLook wearer;                                 ///< who has it on when nobody else does
        Pieces     pieces;                                 ///< in the order they are put on
        bool       bareHead = false;                       ///< a face and hair of one's own come on it later
        std::string root;                                  ///< what its bones hang on
        std::string who;                                   ///< the kind of body: "girl", "child boy", "baby"
    };
    struct Hairstyle {
        Locks locks;
        bool  forehead = false;                            ///< combed back: high and bare
        bool  ears = true;                                 ///< they show
    };

    std::map<std::string, Outfit>    outfits;
    std::map<std::string, Hairstyle> hair;
    std::map<std::string, FaceStyle> faces;
    std::map<int, PersonLook>        cast;

    static const Tables& read();                           ///< at the first call
    static Pieces        dyed(Pieces pieces, const std::map<std::string, Colour>& colours);
};

/// Without looking whether the same person is there already.
PersonRef makeAnew(const PersonLook& look);

}
