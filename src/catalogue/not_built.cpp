// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "catalogue/desk_obj_manager.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"

static const Register<DeskObjManager> deskObjManagerType("DeskObjManager");

Ref<Object> DeskObjManager::GetObj(Ref<Object>, DeskObjType, bool, int, Ref<Object>, Ref<Object>, bool, bool) { return notBuilt("DeskObjManager::GetObj"); }
DeskObjType DeskObjManager::GetObjType(Ref<Object>) const { return notBuilt("DeskObjManager::GetObjType"); }
void DeskObjManager::ShowDanbel(bool) { notBuilt("DeskObjManager::ShowDanbel"); }
void DeskObjManager::WarpDanbelBoku() { notBuilt("DeskObjManager::WarpDanbelBoku"); }
