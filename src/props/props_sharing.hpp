/*
 * Declares how prop layouts are uploaded, listed, downloaded, liked, deleted and bookmarked. The
 * bookmarks are static lists, shared by all instances and kept when one of them goes, while the
 * set on view and the state of the list window belong to a single instance. The list calls pass
 * their sort order, offset and count as plain integers.
 */
#pragma once
#include "platform/list.hpp"
#include "platform/ref.hpp"
#include "posemode/edit_side.hpp"

#include <cstdint>
#include <string>
#include <vector>

class Object;

/// Layouts go to other players and come from them.
class PropsSharing : public EditSide<PropsSharing> {
public:
    // Bookmarks of other people's sets, one entry each
    static inline List<int64_t>     PropsBookMarkNum;
    // Parallel to PropsBookMarkNum: one index means the same bookmark in all five lists, so an
    // entry has to join or leave them together.
    static inline List<std::string> PropsBookMarkTitle, PropsBookMarkAuthor;
    static inline List<bool>        PropsBookMarkEditable;
    static inline List<int16_t>     PropsBookMarkPropsCnt;
    // Static like the bookmarks, so it outlives the instance that set it.
    static inline int64_t           DeletePID = 0;

    int64_t NowPID = 0;                                ///< the set on view; 0 is none
    int     SharePropsUpCnt = 0, SharePropsListOffset = 0, SharePropsListGetLength = 30, SharePropsNowSortNum = 0, SharePropsListWindowPanelNum = 0;
    bool    OnlyMyProps = false, SameLanuguageOnly = false, ShowSample = false, SharePropsListCloseFlag = false;
    std::vector<Ref<Object>> DLSharePropsPanels;

    void ItemPropsUploadStart();
    void SharePropsGetList(int sort);
    void ItemPropsDLCheck(int64_t id, int version);
    void ItemPropsDownloadStart(int64_t id, const std::string& title, const std::string& author);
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
    void LayoutStands(bool downloaded);                ///< all of it is placed
};
