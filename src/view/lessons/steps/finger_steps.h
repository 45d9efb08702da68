#pragma once

#include "view/lessons/guide_step.h"
#include "view/ui/widgets/basic/tool_tips_view.h"

// Steps that point a finger at something and wait until the player has tapped it.

enum class TargetNullAction { NullBreak, NullFinish };  // What a step does without its target.

class GuideStepFingerClickButton : public GuideStepBase {
public:
    GuideStepFingerClickButton(GuideMarkType markType, TargetNullAction nullAction)
        : markType(markType), nullAction(nullAction) {}

    bool ShowSpotLight = true;
    bool filterRaycast = true;  // The spotlight blocks taps, except on the target and the settings button.

    void OnUpdate() override;

protected:
    void OnEnter() override;
    void OnBackEnter() override;

    // Returns the target. If there is none, ends the step and returns null.
    Ref<GuideMark> PointAtMark();
    void ListenToMark();
    void ShowTip(const Ref<GuideMark>& mark, const std::string& key, TipDirection direction);

    const GuideMarkType markType;
    const TargetNullAction nullAction;

private:
    bool HoldsTaps() const { return ShowSpotLight && filterRaycast; }
    void OnMarkRemoved();
    void EndWithoutTarget();

    Ref<Object> _finger;
};

class GuideStepFingerClickButtonWithTooltip : public GuideStepFingerClickButton {
public:
    GuideStepFingerClickButtonWithTooltip(GuideMarkType markType, std::string tooltipKey, TipDirection direction)
        : GuideStepFingerClickButton(markType, TargetNullAction::NullBreak),
          _tooltipKey(std::move(tooltipKey)),
          _direction(direction) {}

protected:
    void OnEnter() override;
    void OnBreak() override;
    void PointWithTip();  // Unlike OnEnter, does not wait for the tap.

private:
    const std::string _tooltipKey;  // If empty, the step shows no text.
    const TipDirection _direction;
};

// Not used by the game yet.
class GuideStepFingerClickButtonWithDialog : public GuideStepFingerClickButton {
public:
    GuideStepFingerClickButtonWithDialog(GuideMarkType markType, std::string dialogKey)
        : GuideStepFingerClickButton(markType, TargetNullAction::NullBreak), _dialogKey(std::move(dialogKey)) {}

private:
    void OnEnter() override;
    void OnBreak() override;

    const std::string _dialogKey;
};

class GuideStepFingerClickButtonForceBreakWhenBackEnter : public GuideStepFingerClickButton {
public:
    using GuideStepFingerClickButton::GuideStepFingerClickButton;

private:
    void OnBackEnter() override { breaked = true; }
};

class GuideStepForceClickWithToolTips : public GuideStepFingerClickButtonWithTooltip {
public:
    using GuideStepFingerClickButtonWithTooltip::GuideStepFingerClickButtonWithTooltip;
};

class GuideStepFingerClickMilitaryButton : public GuideStepFingerClickButton {
public:
    explicit GuideStepFingerClickMilitaryButton(TargetNullAction nullAction)
        : GuideStepFingerClickButton(GuideMarkType::MilitaryButton, nullAction) {}
    bool CheckFinish() override;
};

// Not used by the game yet.
class GuideStepFingerClickResearchButton : public GuideStepFingerClickButton {
public:
    explicit GuideStepFingerClickResearchButton(TargetNullAction nullAction)
        : GuideStepFingerClickButton(GuideMarkType::ResearchButton, nullAction) {}
    bool CheckFinish() override;
};

class GuideStepForceClickMilitaryButton : public GuideStepForceClickWithToolTips {
public:
    GuideStepForceClickMilitaryButton(std::string key, TipDirection direction)
        : GuideStepForceClickWithToolTips(GuideMarkType::MilitaryButton, std::move(key), direction) {}
    bool CheckFinish() override;
};

class GuideStepForceClickResearchButton : public GuideStepForceClickWithToolTips {
public:
    GuideStepForceClickResearchButton(std::string key, TipDirection direction)
        : GuideStepForceClickWithToolTips(GuideMarkType::ResearchButton, std::move(key), direction) {}
    bool CheckFinish() override;
};

// Ends after the tap, or as soon as the target of the next step is there.
class GuideStepFingerClickBuildingCategory : public GuideStepFingerClickButton {
public:
    GuideStepFingerClickBuildingCategory(GuideMarkType markType, GuideMarkType nextMarkType)
        : GuideStepFingerClickButton(markType, TargetNullAction::NullBreak), _nextMarkType(nextMarkType) {}
    void OnUpdate() override;

private:
    void OnEnter() override;
    bool IsNextThere() const;

    const GuideMarkType _nextMarkType;
};

// Points at the build button. The tooltip is to its left, because the building's description is above it.
class GuideStepFingerClickBuildBuilding : public GuideStepFingerClickButtonWithTooltip {
public:
    explicit GuideStepFingerClickBuildBuilding(std::string tooltipKey)
        : GuideStepFingerClickButtonWithTooltip(GuideMarkType::ConfirmBuildButton, std::move(tooltipKey),
                                                TipDirection::Left) {}
    void OnUpdate() override;

private:
    void OnEnter() override;
};

// Not used by the game yet.
class GuideStepClickMapButton : public GuideStepFingerClickButtonWithTooltip {
public:
    GuideStepClickMapButton(bool isEnlarge, std::string key, TipDirection direction)
        : GuideStepFingerClickButtonWithTooltip(GuideMarkType::MapButton, std::move(key), direction),
          _isEnlarge(isEnlarge) {}

private:
    void OnEnter() override;

    const bool _isEnlarge;
};

// Not used by the game yet.
class GuideStepFingerClickBuilding : public GuideStepBase {
public:
    explicit GuideStepFingerClickBuilding(TileIndex index) : _buildingIndex(index) {}

protected:
    void OnEnter() override;

private:
    const TileIndex _buildingIndex;
};

// Not used by the game yet.
class GuideStepFingerClickBuildingWithDialog : public GuideStepFingerClickBuilding {
public:
    GuideStepFingerClickBuildingWithDialog(TileIndex index, std::string dialogKey)
        : GuideStepFingerClickBuilding(index), _dialogKey(std::move(dialogKey)) {}

private:
    void OnEnter() override;
    void OnBreak() override;

    const std::string _dialogKey;
};
