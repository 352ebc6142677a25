#pragma once
#include "platform/ref.hpp"
#include "town/town_side.hpp"

#include <string>
#include <vector>

class Object;
class Text;

/// What the game tells the player in words: the message window, notices of events, subtitles, money that comes and goes.
class TownMessages : public TownSide<TownMessages> {
public:
    Ref<Object> m_Message, m_CanvasGetMessage, m_CanvasSystemMessage, m_CanvasEventNotice;
    Ref<Text>   m_MessageText, GetMessageTxt, SystemMessageTxt, m_EventNoticeText;
    std::vector<std::string> MessageLines, EventNoticeTxt;
    std::string HeldBackMessage;                       ///< came while a settings page was open
    float MessageTimer = 0, ProcessingTimer = 0;
    int   LessonTold = 0;                              ///< the one whose notice was shown last, from 1

    void MessageAdd(const std::string& text, float seconds);
    void MessageClose();
    void MessageTimePlus(float limit, float seconds);
    void MessageTimePlus(float seconds);
    void ShowNowLoading(bool show);
    void MessageProcessTimePlus();
    void AItime_UpdateFlagON();                        ///< everybody looks at the timetable anew, which takes a moment
    void AddSystemMessage(const std::string& text, float seconds);
    void ItemGetMessageShow(const std::string& text);
    void ShowEventNotice(const std::string& text);
    void ShowNextEventNotice();
    void HideEventNoticeInvoke();
    void JimakuNewText(const std::string& text, float seconds);
    void JimakuExpireCheck();
    void MoneyAddPay(int amount, bool sound, Ref<Object> character = {});
    void LogMessage(const std::string& text);

protected:
    void MessageTimers();
};
