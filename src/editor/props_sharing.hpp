#pragma once
#include "editor/edit_side.hpp"
#include "editor/layout_file.hpp"
#include "editor/shared_set.hpp"
#include "platform/list.hpp"
#include "platform/ref.hpp"
#include "platform/routine.hpp"

#include <cstdint>
#include <string>
#include <vector>

class InfiniteScroll;
class Object;
class Text;
class Toggle;

/// Layouts go to other players and come from them. Whatever the server says, or does not, what stands in the town stays
/// until something else has been read and found whole.
class PropsSharing : public EditSide<PropsSharing> {
public:
    // Bookmarks of other people's sets, one entry each
    static inline List<int64_t>     PropsBookMarkNum;
    static inline List<std::string> PropsBookMarkTitle, PropsBookMarkAuthor;
    static inline List<bool>        PropsBookMarkEditable;
    static inline List<int16_t>     PropsBookMarkPropsCnt;
    static inline int64_t           DeletePID = 0;

    enum Panel { OpenList, EnterNumber, MyLayouts, Bookmarks };

    int64_t NowPID = 0;                                ///< the set on view; 0 is none
    int     SharePropsUpCnt = 0;                       ///< above 0 nothing may be sent
    int     SharePropsListOffset = 0, SharePropsListGetLength = 30, SharePropsNowSortNum = 0, SharePropsListWindowPanelNum = OpenList;
    bool    OnlyMyProps = false, SameLanuguageOnly = false, ShowSample = false;

    // ---- Its windows ----
    std::vector<Ref<Object>> DLSharePropsPanels;       ///< while somebody else's set is on view
    Ref<Object> PropsLikeButton, ResetNonEditableSharePropsButtonObj;
    Ref<Object> SharePropsListWindow, SharePropsOpenListPanel, SharePropsEnterPropsNumPanel, SharePropsButtonLeft, SharePropsButtonRight;
    std::vector<Ref<Object>> PropsSortUIs, SharePropsLogindUIs, SharePropsNonLoginUIs;
    Ref<InfiniteScroll> SharePropsListScroll;
    Ref<Object> SharePropsUploadWindow;
    Ref<Text>   SharePropsTitleText, SharePropsSlotNumText, SharePropsCntText, SharePropsLanguageText;
    Ref<Toggle> SharePropsAgreeToggle, SharePropsCanEditToggle, SharePropsOpenListToggle;
    Ref<Object> Yaji;                                  ///< the arrow to a set
    Ref<Object> Visited;                               ///< a thing of it, if it can be edited

    void ShowSharePropsList(int panel);
    void ShowShareUploadWindow();

    void ItemPropsUploadStart();
    void UploadLockRelease();
    void SharePropsGetList(int sort);
    void SharePropsFirstPage();                        ///< in the order and choice that are marked
    void ConnectWaitDecay();
    void ItemPropsDLCheck(int64_t id, int version);
    void AnswerDownload(int option);                   ///< to what ItemPropsDLCheck has found
    void ItemPropsDownloadStart(int64_t id, const std::string& filename, const std::string& author);
    void SharePropsLike();
    void SharePropsDeleteMyProps();
    void SharePropsLockReset();
    bool ShowNowConnecting(bool on);

    void RefreshSharePropsUIs();
    void AddToBookmark();
    void RefreshBookmarkListInvoke();
    void RefreshBookmarkList();
    void SharePropsDeleteBookmark();
    void SharePropsListClear();
    void SharePropsListRefresh();
    void SharePropsListReload();
    void RefreshSharePropsListLeftRightButton(int offset, int count);
    void SharePropsShowPosition(bool fromRebuild);
    /// A set that was read waits here until the player has said what becomes of their own.
    struct Arrived {
        Layout      layout;
        int64_t     id = 0;
        std::string author;
        bool        editable = true;
    };
    std::optional<Arrived> Waiting;
    void PutUp(bool replace);                          ///< the one that waits

private:
    Routine Upload(std::string title);
    Routine GetList(int sort);
    Routine Check(int64_t id, int version);
    Routine Download(int64_t id, std::string filename, std::string author);
    Routine Like();
    Routine Delete();
    void    Arrive(Arrived set);

    std::vector<SharedSet> rows_;
    SharedSet              found_;                     // what the player asked for by its number
};
