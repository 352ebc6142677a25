#pragma once
#include "platform/component.hpp"

#include <string>

class Text;
class TextField;

enum class BugDataType { Cstatus, Costume, Props };

/// The page on which a player tells of something lost, and sends the file that it is about.
class CanvasBugReportDataManager : public Component {
public:
    static inline Ref<CanvasBugReportDataManager> Instance;

    BugDataType    dtype = BugDataType::Cstatus;
    Ref<TextField> InputObj;                           ///< what happened, in the player's words
    Ref<Text>      SlotNumText;
    Ref<Object>    CharaNumToggles;                    ///< only for clothes
    int            SlotNum = 0, CharaNum = 1;
    std::string    url;
    bool           sent = false;

    void Show();
    void SetType(BugDataType type);
    void ChangeSlot(bool up);
    void ChangeSlot(int slot);
    void SendData();

    void onWake() override;
    void onEnable() override { sent = false; }

private:
    std::string FileName() const;
    void        SendSaveData();
    Routine     SaveDataUpload(std::string file, int version, std::string comment);
};
