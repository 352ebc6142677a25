#include "online/answers.hpp"

#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "online/ovrel_web.hpp"
#include "online/url_manager.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "ui/canvas_serihu_long_manager.hpp"

static Ref<CanvasCharaEditManager> canvas() { return CanvasCharaEditManager::Instance; }

Connecting::Connecting() : possible_(!canvas() || canvas()->ShowNowConnecting(true)) {}
Connecting::~Connecting() {
    if (possible_ && canvas()) canvas()->ShowNowConnecting(false);
}

void tellPlayer(const std::string& message) {
    if (auto dialog = CanvasSerihuLongManager::Instance) dialog->Show("", Localize::FindMessage(message), false, false);
}

bool hasAnswer(const OvrelWeb& request) {
    if (request.isTimeout) return tellPlayer("Timeout"), false;
    if (!request.isError) return request.isDone;
    logError(request.errorCode + ":" + request.error);
    tellPlayer(request.errorCode == "00" ? "Unable to connect to the server." : "The server could not do that.");
    return false;
}

bool hasService() {
    if (!URLManager::SharePropsBaseURL.empty()) return true;
    tellPlayer("Sharing is off: no service is set.");
    return false;
}
