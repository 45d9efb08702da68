#pragma once

#include <string_view>
#include <vector>

#include "engine/record/enumerator_names.h"
#include "engine/record/record.h"
#include "engine/time/beat.h"
#include "engine/ui/controls/button.h"

// Elements that a lesson can point at. Some share a number, so a search for one also finds the other.
enum class GuideMarkType {
    None = 0,
    ResourceIconInk = 5,
    ResourceIconFood = 6,
    ResourceIconDay = 7,
    BuildingCategoryFood = 11,
    BuildingCategoryPopulation = 12,
    BuildingCategoryResource = 13,
    BuildingCategoryBattle = 14,
    BuildingCategoryBusiness = 15,
    BuildingTabFarm = 21,
    BuildingTabHouse = 22,
    BuildingTabLog = 23,
    BuildingTabStone = 24,
    BuildingTabWall = 25,
    BuildingTabMilitaryCamp = 26,
    BuildingTabCrossbow = 27,
    BuildingTabForge = 28,
    BuildingTabYamen = 29,
    LabSelectTabWall = 28,
    LevelUpAddSoldier0 = 29,
    LevelUpAddSoldier1 = 30,
    LevelUpAddSoldier2 = 31,
    BuildingButton = 51,
    BuildingRepairButton = 52,
    BuildingRepairConfirmButton = 53,
    BuildingPlaceholderConfirmButton = 54,
    BuildingPlaceHolderCancelButton = 55,
    ConfirmBuildButton = 56,
    FogSearchConfirmButton = 57,
    TimeScaleControlButton = 58,
    TimePauseButton = 59,
    WallOperationArrowLeft = 60,
    WallConfirmButton = 61,
    SoldierOperationButton = 62,
    SoldierMoveButton = 63,
    AllSoldierMoveButton = 64,
    EnemyHint = 65,
    WallOperationArrowRight = 66,
    WallOperationArrowUp = 67,
    WallOperationArrowDown = 68,
    MilitaryButton = 69,
    ResearchButton = 70,
    SoldierLevelUpConfirmButton = 71,
    LabLevelUpConfirmButton = 72,
    SoldierLevelUpResourceConfirm = 73,
    MiniMap = 74,
    SoldierLevelUpResource = 75,
    MapButton = 76,
    BuildingHeadContent = 77,
    BuildingIntro = 79,
    ResourceProductionInk = 80,
    BuildingPlaceHolderResourceFood = 81,
    BuildingPlaceHolderResourceWood = 82,
    BuildingHeadInkDecrease = 83,
    BuildingRebuildBtn = 52,
    StartGameBtn = 53,
};
template <>
inline constexpr int LastEnumerator<GuideMarkType> = 83;

// Lets lessons find an element, and tells them when its button is pressed.
class GuideMark : public Component {
public:
    GuideMarkType markType = GuideMarkType::None;
    bool ListenIntractableChange = false;      // Also reports when the button is enabled or disabled.
    float updateInterval = 0.5f;               // Unscaled seconds between checks of the button.
    std::vector<Ref<RectTransform>> readWith;  // Elements to read together with this one. A spotlight also lights them.
    Vector2 ground;  // The size of the area below the element that a spotlight also shows, in units of the canvas.

    bool IsInteractable() const { return _lastInteractable; }

    RECORD(GuideMark, markType, ListenIntractableChange, updateInterval, readWith)

private:
    void Started() override;
    void Updated() override;
    void Destroyed() override;

    Ref<Button> _button;
    bool _lastInteractable = false;
    Beat _updates;
};

namespace GuideMarkUtil {

// Whether any part of the element is on the screen.
bool IsOnScreen(const RectTransform& element);

// Adds the marks for a key, such as "farmland_0". Does nothing without a guide.
void AddGuideMarkByKey(Object& object, std::string_view key);

}  // namespace GuideMarkUtil
