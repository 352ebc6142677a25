#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <cstdint>
#include <string>

class CharacterStatus;
class Text;

/// The canvas on which players pose characters and place props.
class CanvasCharaEditManager : public Component {
public:
    static inline Ref<CanvasCharaEditManager> Instance;
    static inline bool TouchSelectMode = false;        ///< a touch selects a prop
    static inline bool isActive = false;
    static inline bool PropsSelectEffectShow = true, PropsSelectEffectLoop = true;

    // Bookmarks of other people's sets, one entry each
    static inline List<int64_t>     PropsBookMarkNum;
    static inline List<std::string> PropsBookMarkTitle, PropsBookMarkAuthor;
    static inline List<bool>        PropsBookMarkEditable;
    static inline List<int16_t>     PropsBookMarkPropsCnt;
    static inline int64_t           DeletePID = 0;

    Ref<Object>          EditChara;
    Ref<CharacterStatus> EditCharaStatus;
    bool                 NowPlayer = true, LipSync = false;

    void InitializeEditChara();
    void Show(bool forPlayer);
    void IgnoreCollision(bool on);
    static void ClothUVOffsetSet(Ref<Object> body, bool keepIndex);

    // Props
    Ref<Object>       PropsParent;
    List<Ref<Object>> PropslistObjs;
    List<std::string> PropsTitles;
    int               SaveSlotNum = 0;
    Ref<Text>         NowPropsTitleText;

    void SelectPropsByInstanceID(uint32_t id);
    void SetParentPropsParent(Ref<Object> prop);
    void DestroyItemProps(bool all, bool a, bool b);
    void ItemPropsSaveLoad(bool save, bool replace);
    void ItemPropsDownloadStart(int64_t id, const std::string& title, const std::string& author);
    void SharePropsDeleteMyProps();
    void SharePropsDeleteBookmark();

    void onWake() override { Instance = this; }
};
