/*
 * Registers the PointManager type and its one field by name.
 */
#include "inventory/point_manager.hpp"

#include "platform/object.hpp"

static const Register<PointManager> type("PointManager", [](Fields<PointManager>& it) {
    it.field("Tonneru_Tonarimachi", &PointManager::Tonneru_Tonarimachi);
});
