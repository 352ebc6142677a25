/*
 * Clears the death text and hides its image at the start, and later switches the mark that a
 * message is being processed. The other fields are only bound here, for code elsewhere to fill.
 */
#include "ui/canvas_info_manager.hpp"

#include "platform/show.hpp"
#include "platform/ui/images.hpp"
#include "town/town_messages.hpp"

static const Register<CanvasInfoManager> type("CanvasInfoManager", [](Fields<CanvasInfoManager>& it) {
    it.field("Text_Enemy", &CanvasInfoManager::Text_Enemy);
    it.field("Text_Friend", &CanvasInfoManager::Text_Friend);
    it.field("Text_Pop", &CanvasInfoManager::Text_Pop);
    it.field("Text_BestFriend", &CanvasInfoManager::Text_BestFriend);
    it.field("Text_Dead", &CanvasInfoManager::Text_Dead);
    it.field("ImageDead", &CanvasInfoManager::ImageDead);
    it.field("FPS", &CanvasInfoManager::FPS);
    it.field("MessageProcessing", &CanvasInfoManager::MessageProcessing);
});

void CanvasInfoManager::onWake() {
    Instance = this;
    if (Text_Dead) Text_Dead->text.clear();
    show(ImageDead, false);
}

void CanvasInfoManager::MessageProcessingShow(bool on) {
    // Only switching on reports to the town's messages; the mark itself follows in either case,
    // also in a scene without them.
    if (on && TownMessages::here()) TownMessages::now().MessageProcessTimePlus();
    show(MessageProcessing, on);
}
