/*
 * Wipes the writing off three school blackboards by switching off the objects with a Shape below
 * each board. ResetAll runs the three subject resets one after another, and a board that is not
 * set is passed over.
 */
#include "events/school_events.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"

static const Register<SchoolItagakiManager> type("SchoolItagakiManager", [](Fields<SchoolItagakiManager>& it) {
    it.field("Itagaki_Sugaku", &SchoolItagakiManager::Itagaki_Sugaku);
    it.field("Itagaki_Eigo", &SchoolItagakiManager::Itagaki_Eigo);
    it.field("Itagaki_Kokugo", &SchoolItagakiManager::Itagaki_Kokugo);
    it.field("ItagakiPos", &SchoolItagakiManager::ItagakiPos);
});

/// Whatever can be seen below that board.
static void wipe(const Ref<Object>& board) {
    if (!board) return;
    // Switched off, not destroyed, so the same writing can be switched on again later.
    for (auto& writing : board->allInChildren<Shape>()) writing->object()->setActive(false);
}

void SchoolItagakiManager::ResetKokugo() { wipe(Itagaki_Kokugo); }
void SchoolItagakiManager::ResetEigo() { wipe(Itagaki_Eigo); }
void SchoolItagakiManager::ResetSugaku() { wipe(Itagaki_Sugaku); }

void SchoolItagakiManager::ResetAll() {
    ResetKokugo();
    ResetEigo();
    ResetSugaku();
}
