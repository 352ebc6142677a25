#pragma once
#include "platform/component.hpp"

#include <map>
#include <string>

class SkinnedShape;

/// Fits a worn thing with bones of its own to the wearer's bones.
class Equipper : public Component {
public:
    Ref<SkinnedShape> equipmentRenderer;
    std::map<std::string, Ref<Object>> BodyBones, UniqueBones;         ///< the wearer's; those that only the thing has

    void Equip(Ref<Object> bodyRoot, std::map<std::string, Ref<Object>> bodyBones);
    void RebindToBody();
    void TransplantUniqueEquipmentBones();

    void onDestroy() override;
};
