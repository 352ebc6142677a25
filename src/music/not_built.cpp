// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "music/dance_trigger.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"

static const Register<DanceTrigger> danceTriggerType("DanceTrigger", [](Fields<DanceTrigger>& it) {
    it.field("Started", &DanceTrigger::Started); it.field("BGMfilename", &DanceTrigger::BGMfilename);
    it.field("motion", &DanceTrigger::motion);
});
void DanceTrigger::DanceEnd() { notBuilt("DanceTrigger::DanceEnd"); }
void DanceTrigger::BGMPause() { notBuilt("DanceTrigger::BGMPause"); }
void DanceTrigger::BGMResume() { notBuilt("DanceTrigger::BGMResume"); }
