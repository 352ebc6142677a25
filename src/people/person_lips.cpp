/*
 * Moves the lips, either with one clip for a whole line or sound by sound. MouthTalk starts the
 * clip and schedules MouthTalkEnd. The vowels and SetShapeMouthCloseAnime share two stored weights
 * and change them by one step a call, so they have to be called repeatedly to arrive.
 */
#include "combat/condition.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "people/abilities/die.hpp"
#include "people/person_face.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "save/setting_manager.hpp"

// Lips: a talking clip for whole lines, and single sounds that glide into each other.

namespace {
constexpr int MouthLayer = 6;
// Has to divide 100 and the vowels' targets, or the weights step past them.
constexpr int LipStep = 10;                            // of 100, a frame
}

void PersonFace::MouthTalk(float seconds) {
    bool wanted = (SettingManager::Instance && SettingManager::Instance->LipSync) ||
                  (CanvasCharaEditManager::Instance && CanvasCharaEditManager::Instance->LipSync);
    bool hurt = m_DamageVisualization && m_DamageVisualization->IsActive();
    // Leaves before the timer is set, so no MouthTalkEnd follows from this call.
    if (!wanted || hurt || !m_Animator || isAnimal) return;
    isTalking = true;
    m_Animator->play("MouthTalk", MouthLayer);
    later("MouthTalkEnd", seconds);
}

void PersonFace::MouthTalkEnd() {
    isTalking = false;
    bool hurt = m_DamageVisualization && m_DamageVisualization->IsActive();
    if (m_Animator && !hurt && !isFallen(*object()) && !isAnimal) m_Animator->play("MouthClose", MouthLayer, 0.2f, 0.5f);
}

/// One step towards that much open lips.
void PersonFace::stepLips(int open) {
    if (LipOpenWeight < open) LipOpenWeight += LipStep;
    else if (LipOpenWeight > open) LipOpenWeight -= LipStep;
    LipCloseWeight = 0;
    face(ShapeKey_MouthClose, 0);
    face(ShapeKey_MouthOpen, LipOpenWeight);
}

void PersonFace::speakVowel(int open, int small, float seconds) {
    stepLips(open);
    // Jumps at once, while the opening glides.
    face(ShapeKey_MouthSmall, small);
    backAfter(seconds);
}

void PersonFace::SetShapeMouthA(float seconds) { speakVowel(100, 0, seconds); }
void PersonFace::SetShapeMouthI(float seconds) { speakVowel(40, 0, seconds); }
void PersonFace::SetShapeMouthU(float seconds) { speakVowel(70, 60, seconds); }
void PersonFace::SetShapeMouthE(float seconds) { speakVowel(70, 0, seconds); }
void PersonFace::SetShapeMouthO(float seconds) { speakVowel(90, 40, seconds); }
// Glides to 30, sets no timer and leaves MouthSmall alone.
void PersonFace::SetShapeMouthOpen50(float) { stepLips(30); }
void PersonFace::SetShapeMouthOpen25(float) { stepLips(20); }

void PersonFace::SetShapeMouthCloseAnime(float) {
    // From 40, the opening is gone after four calls; MouthClose, which stepLips had put to 0,
    // needs ten.
    if (LipOpenWeight > 0) LipOpenWeight -= LipStep;
    if (LipCloseWeight < 100) LipCloseWeight += LipStep;
    face(ShapeKey_MouthClose, LipCloseWeight);
    face(ShapeKey_MouthOpen, LipOpenWeight);
}
