// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "events/switch_select_trigger.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"

static const Register<SwitchSelectTrigger> switchSelectTriggerType("SwitchSelectTrigger", [](Fields<SwitchSelectTrigger>& it) {
    it.field("Atype", &SwitchSelectTrigger::Atype); it.field("ON", &SwitchSelectTrigger::ON);
    it.field("gobj", &SwitchSelectTrigger::gobj); it.field("AddScenes", &SwitchSelectTrigger::AddScenes);
    it.field("ResourcePath", &SwitchSelectTrigger::ResourcePath); it.field("ResourcePathSub", &SwitchSelectTrigger::ResourcePathSub);
    it.field("Robjs", &SwitchSelectTrigger::Robjs); it.field("RobjSubs", &SwitchSelectTrigger::RobjSubs);
    it.field("isHideUIObj", &SwitchSelectTrigger::isHideUIObj); it.field("Auto", &SwitchSelectTrigger::Auto);
    it.field("AutoRemove", &SwitchSelectTrigger::AutoRemove);
});

void SwitchSelectTrigger::ChangeSwitch(bool) { notBuilt("SwitchSelectTrigger::ChangeSwitch"); }
void SwitchSelectTrigger::GetResObj(int) { notBuilt("SwitchSelectTrigger::GetResObj"); }
void SwitchSelectTrigger::DestroyObj() { notBuilt("SwitchSelectTrigger::DestroyObj"); }
