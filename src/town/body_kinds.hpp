#pragma once
#include "platform/ref.hpp"

#include <string>

class Object;

/// What kind of body somebody has, as its record and bones tell.
struct BodyKinds {
    static bool isBoy(Ref<Object> body);
    static bool isGirl(Ref<Object> body);
    static bool isChild(Ref<Object> body);
    static bool isCatButler(Ref<Object> body);
    static bool isTeddy(Ref<Object> body);
    static bool isAltRigModel(Ref<Object> body);
    static bool isFaceModel(Ref<Object> body);
    static int  GetCharaNum(Ref<Object> body);
    static Ref<Object> GetRoot(Ref<Object> body);
    static std::string GetBetweenString(const std::string& start, const std::string& end, const std::string& text);
};
