#pragma once
#include "npc/next_move.hpp"
#include "platform/component.hpp"
#include "save/student_density.hpp"

#include <array>
#include <vector>

class CharacterAI;
class CharacterAI_Set;
class CharacterAI_Time;
class CharacterStatus;
class TownHours;
class Text;
enum class Club;

/// The school's people: six classes of sixteen, teachers, clerks, officers, and whose timetable is in force.
class StudentManager : public Component {
public:
    static inline Ref<StudentManager> Instance;        ///< none outside the main scene
    static constexpr int ClassSize = 16, TeacherCount = 9;

    std::vector<Ref<Object>> Students1_1 = std::vector<Ref<Object>>(ClassSize), Students1_2 = Students1_1, Students2_1 = Students1_1,
                             Students2_2 = Students1_1, Students3_1 = Students1_1, Students3_2 = Students1_1;   ///< seats may be empty
    Ref<Object> Teacher_Kokugo, Teacher_Rika, Teacher_Sugaku, Teacher_Ongaku, Teacher_Kateika, Teacher_PC, Teacher_TaiikuMan1,
        Teacher_TaiikuMan2, Teacher_TaiikuWoMan1, Teacher_Kyoto, Teacher_Eigo, Teacher_Kokugo2;
    std::array<Ref<Object>, TeacherCount> Teachers;
    std::vector<Ref<Object>> Clerks, Polices, MobOthers, EnemysTunnel;
    List<Ref<Object>>        MobResources, LoadedMob;  ///< crowd bodies made while the game runs
    Ref<Object> EnemyParent;
    Ref<Text>   textNumberOfStudents;

    // Timetables by weekday, from Sunday on, and for after school
    std::vector<Ref<CharacterAI_Set>> AISet1_1 = std::vector<Ref<CharacterAI_Set>>(7), AISet1_2 = AISet1_1, AISet2_1 = AISet1_1,
                                      AISet2_2 = AISet1_1, AISet3_1 = AISet1_1, AISet3_2 = AISet1_1;
    Ref<CharacterAI_Set> AISet_AfterSchool_GotoHome, AISet_Club_BaseBall, AISet_Club_Baske, AISet_Club_Rikujo, AISet_Club_Swim,
        AISet_Club_Ride, AISet_Club_Book, AISet_Club_StudentCouncil, AISet_Club_TeaCeremony, AISet_Club_Kyudo;

    static int         GetClassroomFromID(int id);     ///< 11, 12, 21, 22, 31, 32, or -1
    static std::string GetClassroomStringFromClassNum(int code);       ///< "1-1" to "3-2"
    std::vector<Ref<Object>> GetStudentsObj(int grade, int room) const;
    NextMoves GetAI_School(int id);                    ///< today's
    NextMoves GetAI_Club(Club club);
    Ref<Object> ClubPlace(const Object& pupil);        ///< their seat there, or where their club goes once it has changed; none without a club
    Ref<CharacterAI_Set>& DayOfClass(const std::string& classAndWeekday);      ///< "2-1 Mon"
    Ref<CharacterAI_Set>& DayOfClub(Club club);        ///< the way home for clubs without a day of their own
    void ReStartAI_School(Ref<Object> student);        ///< the day begins anew
    void TakeUpDay(Object& student);                   ///< whom nobody plays any more goes on from where it is
    void SetAISkip();
    bool WeaponShopCheck();                            ///< shows the weapon shop's clerk while the shop is open
    bool isVisibleWeaponShop() const;
    void MoneyRecovery();
    void CallFriend(int id);                           ///< 10,000 and more: the player's companions

    // How many pupils are about
    bool IsStudentShown(int index, int classCode, StudentDensity level) const;
    int  SetNumberOfStudents(StudentDensity level, bool apply);
    void StudentsPlus();
    void StudentsMinus();
    void RefreshNumberOfStudents();
    int  HowManyStudent();
    void DestroyHiddenStudents();

    // Who wakes up again after a knock-out, and the crowd loaded on the way
    List<Ref<CharacterAI>> WakeUp;
    int   WakeUpCursor = 0;
    float WakeUpTimer = 0;

    void AddWakeUpObj(Ref<CharacterAI> who);
    void RemoveWakeUpObj(Ref<CharacterAI> who);
    void AddLoadedMob(Ref<Object> body);
    bool CheckLoadedMob(const std::string& name) const;

    void onWake() override;
    void onStart() override;
    void onStep() override;

private:
    static constexpr int Classes = 6, Codes[Classes] = {11, 12, 21, 22, 31, 32};
    static int numberOfClass(int code);                ///< 0 to 5, -1 for none
    std::vector<Ref<Object>>&       students(int number);
    const std::vector<Ref<Object>>& students(int number) const;
    std::vector<Ref<CharacterAI_Set>>& week(int number);

    void    SpawnClass(int number);
    Routine SpawnClassStudents(int number, Ref<CharacterAI_Set> today);
    void    showCount(const std::string& before, int count);
    Ref<CharacterAI_Time> dayAnew(Object& student);
    bool    isShown(const CharacterStatus& person) const;              ///< at the level that the player chose
    static int nightBefore(const TownHours& clock);                ///< nights end at five
    void    callNightOwls();
    void    sendChildrenToBed();
    void    wakeUpOne();
    void    getUp(CharacterAI& who);
    int     night_ = 0;                                // the last one that was seen to end
    float   childrenSeenAt_ = 43'200;                  // when somebody last looked after them
    int     playedThen_ = -1;                          // and who was the player
    friend struct StudentManagerRegistration;
};
