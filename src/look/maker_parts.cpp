// The maker's own parts, fitted to whom it shows.
#include "look/markers.hpp"
#include "maker/chara_make_manager.hpp"
#include "platform/object.hpp"

// Looks a part up without adding an entry; a number that was not built gives an empty Ref, which
// most setters below pass on as it is.
static Ref<Object> made(const CharaMakeManager::Made& parts, int chara, int number) {
    auto& own = at(parts, chara);
    auto  found = own.find(number);
    return found == own.end() ? Ref<Object>() : found->second;
}

// Body and animator are switched on before the bone is asked for, and stay on. Without them
// CharaHeadTrm keeps its former value.
void CharaMakeManager::GetCharaHeadTrm() {
    auto body = made(ClothI, CharaNum, at(ClothNum, CharaNum));
    auto animator = body ? body->get<Animator>() : nullptr;
    if (!animator) return;
    body->setActive(true);
    animator->setEnabled(true);
    CharaHeadTrm = animator->bone(HeadBone);
}

// Its number is the outfit, not the face: the current face is fitted to the body's name, or to an
// empty one if that outfit was not built.
void CharaMakeManager::FacePosSet(int outfit) {
    int  face = at(FaceNum, CharaNum);
    auto body = made(ClothI, CharaNum, outfit);
    SetFacePos(made(FaceI, CharaNum, face), body ? body->name() : "", CharaNum, face);
}
void CharaMakeManager::HairPosSet(int number) { SetHairPos(made(HairI, CharaNum, number), number, CharaNum, at(FaceNum, CharaNum)); }
void CharaMakeManager::GlassesPosSet(int number) { SetGlassesPos(made(GlassesI, CharaNum, number), CharaNum, at(FaceNum, CharaNum)); }
void CharaMakeManager::MaskPosSet(int number) { SetMaskPos(made(MaskI, CharaNum, number), CharaNum, at(FaceNum, CharaNum)); }
void CharaMakeManager::WingsPosSet(int number) { SetWingsPos(made(WingsI, CharaNum, number), CharaNum); }
void CharaMakeManager::TailPosSet(int number) { SetTailPos(made(TailI, CharaNum, number)); }

void CharaMakeManager::EarsPosSet(int number) {
    auto ears = made(EarsI, CharaNum, number);
    if (!ears) return;
    // Ears hang on the current face, and are placed only once they do.
    ears->setParent(made(FaceI, CharaNum, at(FaceNum, CharaNum)));
    SetEarsPos(ears, CharaNum, at(FaceNum, CharaNum));
}

void CharaMakeManager::ClothOptionPosSet(int outfit, Ref<Object> body, int chara) {
    // -1 means the current character; any other number also stays chosen for later calls. A given
    // body goes before the outfit's number.
    if (chara != -1) CharaNum = chara;
    SetClothOptionPos(body ? body : made(ClothI, CharaNum, outfit), CharaNum, at(FaceNum, CharaNum));
}
