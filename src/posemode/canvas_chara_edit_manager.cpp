#include "posemode/canvas_chara_edit_manager.hpp"

static const Register<CanvasCharaEditManager> type("CanvasCharaEditManager");

void CanvasCharaEditManager::onWake() { Instance = this; }
