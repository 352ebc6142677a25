#pragma once
#include "editor/edit_side.hpp"
#include "platform/maths.hpp"
#include "platform/ref.hpp"

#include <array>
#include <memory>
#include <vector>

class Object;
enum class FollowTargetType;
class Text;
struct Surroundings;
class Toggle;

/// What the camera looks through, falling blossoms, and the seasons of trees, mountains and ground.
class EditFilters : public EditSide<EditFilters> {
public:
    short CameraFilterNum = 0;                         ///< 0 is none
    std::vector<Ref<Object>> CameraFilterSettingPanels;        ///< a row for each value that a filter lets one change
    Ref<Object> FilterList, FilterColor;

    Ref<Object> PeluneObj;                             ///< the falling blossoms
    short       PeluneObjNum = -1;
    Ref<Text>   peluneObjNumText, peluneCameraTargetText;

    static const std::array<Colour, 5> TreeColor, MountainColor;
    int       TreeColorSelectNum = 0;
    Ref<Text> TreeColorText;
    std::vector<Ref<Toggle>> TreeColorToggles;         ///< trees, mountains, ground

    void ChangeCameraFilter(int filter);
    void ChangeCameraFilterPara(int step);             ///< 0 and 1 lower and raise its first value, 2 and 3 the second, 4 and 5 the third
    void ChangeCameraFilterPara(Colour colour);
    void TreesColorChange(int preset);
    void PaintScenery(Colour colour);                  ///< all that is switched on
    void TreesChangePresetColor();                     ///< the next one
    void TreesResetColor();
    void PeluneChange(int next);                       ///< negative: none
    void CameraPeluneChange();                         ///< they fall around the camera or the player

private:
    FollowTargetType followed_{};                      ///< by the petals
    void layFog();
    void showFilterValues();
    std::shared_ptr<Surroundings> fogBefore_;          // while another lies for a picture
    void showFollowed();
};
