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
    std::vector<std::string> EventNoticeTxt;
    std::string HeldBackMessage;                       ///< came while a settings page was open
    float ProcessingTimer = 0;
    int   LessonTold = 0;                              ///< the one whose notice was shown last, from 1

    void MessageAdd(const std::string& text, float seconds);           ///< for at least as long as one reads it
    void MessageAlarm(const std::string& text, float seconds);         ///< in the place of the last one
    void MessageClose();
    void ShowNowLoading(bool show);
    void MessageProcessTimePlus();
    void AItime_UpdateFlagON();                        ///< everybody looks at the timetable anew, which takes a moment
    void AddSystemMessage(const std::string& text, float seconds);
    void ItemGetMessageShow(const std::string& text);
    void ShowEventNotice(const std::string& text, bool atOnce = false);                ///< `atOnce`: the others wait, also the one that is read
    void ShowNextEventNotice();
    void HideEventNoticeInvoke();
    void EventNoticeCheck();                           ///< whoever skips ahead does not read what is over
    void JimakuNewText(const std::string& text, float seconds);
    void JimakuExpireCheck();
    void MoneyAddPay(int amount, bool sound, Ref<Object> character = {});
    void LogMessage(const std::string& text);

protected:
    void MessageTimers();

private:
    struct Line {
        std::string text;
        float left;                                    // seconds
        bool  alarm;
    };
    void PlaceEventNotice() const;
    void Tell(const Line& line);
    void WriteLines();
    void KeepForLater();
    std::vector<Line> lines_;                          // the latest last
};
