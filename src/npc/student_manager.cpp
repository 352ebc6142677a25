#include "npc/student_manager.hpp"

int StudentManager::GetClassroomFromID(int id) {
    constexpr int codes[] = {11, 12, 21, 22, 31, 32};
    return id >= 1 && id <= 6 * ClassSize ? codes[(id - 1) / ClassSize] : -1;
}

std::string StudentManager::GetClassroomStringFromClassNum(int code) {
    int grade = code / 10, room = code % 10;
    if (grade < 1 || grade > 3 || room < 1 || room > 2) return "";
    return std::to_string(grade) + "-" + std::to_string(room);
}

std::vector<Ref<Object>> StudentManager::GetStudentsObj(int grade, int room) const {
    switch (grade * 10 + room) {
        case 11: return Students1_1;
        case 12: return Students1_2;
        case 21: return Students2_1;
        case 22: return Students2_2;
        case 31: return Students3_1;
        case 32: return Students3_2;
        default: return {};
    }
}
