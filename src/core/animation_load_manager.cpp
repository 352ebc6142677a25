/*
 * Swaps clips into an animator's slots at run time. Loading starts a routine that waits a frame,
 * then puts the clip from the folder into the slot named after it plus " Empty"; unloading clears
 * the slot of the name loaded last. That name is static, so all managers share it.
 */
#include "core/animation_load_manager.hpp"

#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"

static const Register<AnimationLoadManager> type("AnimationLoadManager", [](Fields<AnimationLoadManager>& it) {
    it.field("clipFolder", &AnimationLoadManager::clipFolder);
    it.handler("LoadAnimation", &AnimationLoadManager::LoadAnimation);
    it.handler("UnloadPreviousLoadAnimation", &AnimationLoadManager::UnloadPreviousLoadAnimation);
});

std::string AnimationLoadManager::lastClipName;

void AnimationLoadManager::onStart() { animator = object()->get<Animator>(); }

void AnimationLoadManager::LoadAnimation(std::string clipName, std::string) {
    animator = object()->get<Animator>();
    start(LoadClipRoutine(clipName));
    lastClipName = clipName;
}

// States that play a slot go on from where they are when its clip changes.
Routine AnimationLoadManager::LoadClipRoutine(std::string clipName) {
    co_await nextFrame();
    if (animator) animator->replaceClip(clipName + " Empty", resourceAt<const AnimationClip>(clipFolder + clipName));
}

void AnimationLoadManager::UnloadPreviousLoadAnimation() {
    // The slot is emptied before the release, since a clip still held there would count as used.
    if (animator) animator->replaceClip(lastClipName + " Empty", nullptr);
    Resources::releaseUnused();
}
