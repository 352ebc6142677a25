#include "npc/action_list.hpp"

#include "looks/cloth_type.hpp"
#include "platform/resources.hpp"

static const RegisterRecord<ActionPose> pose([](Fields<ActionPose>& it) {
    it.field("Action", &ActionPose::Action);
    it.field("Base", &ActionPose::Base);
    it.field("Upper", &ActionPose::Upper);
    it.field("HaveItem", &ActionPose::HaveItem);
    it.field("CanMove", &ActionPose::CanMove);
    it.field("StandStill", &ActionPose::StandStill);
    it.field("FreeFeet", &ActionPose::FreeFeet);
});
static const RegisterRecord<ActionOutfit> outfit([](Fields<ActionOutfit>& it) {
    it.field("Action", &ActionOutfit::Action);
    it.field("Cloth", &ActionOutfit::Cloth);
});
static const Register<ActionList> type("ActionList", [](Fields<ActionList>& it) {
    it.field("Poses", &ActionList::Poses);
    it.field("Outfits", &ActionList::Outfits);
});

static const ActionList& list() {
    static const Ref<ActionList> all = Resources::object("Actions/List")->get<ActionList>();
    return *all;
}

template<class Row> static const Row* find(const std::vector<Row>& rows, ActionMode action) {
    for (auto& row : rows)
        if (row.Action == action) return &row;
    return nullptr;
}

const ActionPose*   ActionList::pose(ActionMode action) { return find(list().Poses, action); }
const ActionOutfit* ActionList::outfit(ActionMode action) { return find(list().Outfits, action); }
