#include "town/body_kinds.hpp"

#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/object.hpp"

static bool names(const Ref<Object>& body, std::initializer_list<const char*> marks) {
    if (body)
        for (auto mark : marks)
            if (contains(body->name(), mark)) return true;
    return false;
}

bool BodyKinds::isBoy(Ref<Object> body) { return names(body, {"Boku", "MobMan", "MobBoy", "Man_"}); }

bool BodyKinds::isGirl(Ref<Object> body) {
    return (names(body, {"Girl"}) && !names(body, {"Child"})) || names(body, {"vovuzi", "Vovuzi"}) ||
           (body && body->name().starts_with("2_"));
}

bool BodyKinds::isChild(Ref<Object> body) {
    if (!body) return false;
    auto status = body->get<CharacterStatus>();
    return names(body, {"Child"}) || (status && status->isChild);
}

bool BodyKinds::isCatButler(Ref<Object> body) { return names(body, {"nekoS"}); }
bool BodyKinds::isTeddy(Ref<Object> body) { return names(body, {"Teddy"}); }
bool BodyKinds::isKitten(Ref<Object> body) { return names(body, {"Kitten_"}); }

bool BodyKinds::isAltRigModel(Ref<Object> body) { return body && body->find("altrig:Hips"); }
bool BodyKinds::isFaceModel(Ref<Object> body) { return body && body->find("root/center/groove/upper body/upper body2/neck/head"); }

int BodyKinds::GetCharaNum(Ref<Object> body) {
    if (isBoy(body)) return 0;
    if (isGirl(body)) return 1;
    if (isChild(body)) return 2;
    return isCatButler(body) ? 3 : 1;
}

Ref<Object> BodyKinds::GetRoot(Ref<Object> body) {
    if (!body) return {};
    auto root = body->find("root");
    return root ? root : body->find("altrig:Hips");
}

std::string BodyKinds::GetBetweenString(const std::string& start, const std::string& end, const std::string& text) {
    auto from = text.find(start), to = text.find(end);
    if (from == std::string::npos || to == std::string::npos || to < from + start.size()) return {};
    from += start.size();
    return text.substr(from, to - from);
}
