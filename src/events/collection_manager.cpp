/*
 * Fills in the texts of a counter and brings it up: Show switches it on if it is hidden, and plays
 * the count motion if it is already there. Parts that are not set are passed over, so a counter
 * may do without them.
 */
#include "events/collection_manager.hpp"

#include "platform/object.hpp"
#include "platform/ui/images.hpp"

static const Register<CollectionManager> type("CollectionManager", [](Fields<CollectionManager>& it) {
    it.field("CollectionObj", &CollectionManager::CollectionObj);
    it.field("titletxt", &CollectionManager::titletxt);
    it.field("Numtxt", &CollectionManager::Numtxt);
    it.field("Maxtxt", &CollectionManager::Maxtxt);
    it.field("CountAnime", &CollectionManager::CountAnime);
    it.field("ShakeAnime", &CollectionManager::ShakeAnime);
});

void CollectionManager::Show(const std::string& title, int count, int maximum) {
    if (titletxt) titletxt->text = title;
    if (Numtxt) Numtxt->text = std::to_string(count);
    // 3 of 10 reads as 3 and /10, in two texts.
    if (Maxtxt) Maxtxt->text = "/" + std::to_string(maximum);
    if (!CollectionObj) return;
    if (CollectionObj->activeSelf()) PlayCountAnime();
    else CollectionObj->setActive(true);
}

void CollectionManager::PlayCountAnime() {
    if (CountAnime) CountAnime->begin();
}

void CollectionManager::PlayShakeAnime() {
    if (ShakeAnime) ShakeAnime->begin();
}

void CollectionManager::Hide() {
    if (CollectionObj) CollectionObj->setActive(false);
}
