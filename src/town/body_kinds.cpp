#include "town/body_kinds.hpp"

#include "people/character_status.hpp"
#include "platform/object.hpp"

static const CharacterStatus* recordOf(const Ref<Object>& body) { return body ? body->get<CharacterStatus>().get() : nullptr; }
static bool isPupilsSize(const CharacterStatus& who) { return !who.isChild && !who.isBaby && !who.isCatB && !who.isTeddy && !who.isAnimal; }

bool BodyKinds::isBoy(Ref<Object> body) {
    auto who = recordOf(body);
    return who && isPupilsSize(*who) && who->Sex == 0;
}

bool BodyKinds::isGirl(Ref<Object> body) {
    auto who = recordOf(body);
    return who && isPupilsSize(*who) && who->Sex == 1;
}

bool BodyKinds::isChild(Ref<Object> body) { return recordOf(body) && recordOf(body)->isChild; }
bool BodyKinds::isCatButler(Ref<Object> body) { return recordOf(body) && recordOf(body)->isCatB; }
bool BodyKinds::isTeddy(Ref<Object> body) { return recordOf(body) && recordOf(body)->isTeddy; }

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
