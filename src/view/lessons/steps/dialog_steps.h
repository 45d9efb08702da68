#pragma once

#include "view/lessons/steps/building_steps.h"

// Steps about dialogs, tips and other parts of the screen.

class GuideStepShowGuideDialog : public GuideStepBase {
public:
    explicit GuideStepShowGuideDialog(std::vector<std::string> keys, GuideMarkType markType = GuideMarkType::None)
        : _keys(std::move(keys)), _markType(markType) {}

    bool CheckFinish() override { return !breaked && !Stage().IsTalking(); }

protected:
    void OnEnter() override;
    void OnBackEnter() override { breaked = true; }

private:
    const std::vector<std::string> _keys;
    const GuideMarkType _markType;  // The element at which an arrow points, if any.
};

// Not used by the game yet.
class GuideStepShowGuideDialogAutoClose : public GuideStepShowGuideDialog {
public:
    explicit GuideStepShowGuideDialogAutoClose(std::string key) : GuideStepShowGuideDialog({std::move(key)}) {}

private:
    void OnEnter() override;
};

// Not used by the game yet.
class GuideStepShowBossDialog : public GuideStepBase {
public:
    explicit GuideStepShowBossDialog(std::vector<std::string> keys) : _keys(std::move(keys)) {}

    bool CheckFinish() override;

private:
    void OnEnter() override;
    void OnBackEnter() override { breaked = true; }

    const std::vector<std::string> _keys;
};

class GuideStepClosePanel : public GuideStepActionOnce {
    void Act() override {
        if (Stage().panels.CurrentHasPanelShow()) Stage().panels.PopPanel();
    }
};

// Shows a tip beside an element. Without the element, the step ends.
class GuideStepShowUITips : public GuideStepBase {
public:
    GuideStepShowUITips(GuideMarkType markType, std::string key, TipDirection direction, bool clickClose,
                        bool showSpotLight)
        : _markType(markType),
          _key(std::move(key)),
          _direction(direction),
          _clickClose(clickClose),
          _showSpotLight(showSpotLight) {}

    void OnUpdate() override;

protected:
    void OnEnter() override;
    void OnBackEnter() override;
    void OnBreak() override;
    virtual void OnFinishDialog() { finished = true; }  // The player has closed the tip.

private:
    Ref<GuideMark> FindShown() const;
    void ShowTip(const GuideMark& mark);

    const GuideMarkType _markType;
    const std::string _key;
    const TipDirection _direction;
    const bool _clickClose, _showSpotLight;
};

// Shows a tip beside the panel above the building that is being placed.
class GuideStepShowBuildingHeadTips : public GuideStepShowUITips {
public:
    GuideStepShowBuildingHeadTips(std::string tooltipKey, std::string buildingKey, TileIndex buildingIndex)
        : GuideStepShowUITips(GuideMarkType::BuildingHeadContent, std::move(tooltipKey), TipDirection::UpperRight, true,
                              true),
          _wanted{std::move(buildingKey), buildingIndex} {}

    bool IsBuildingStep() const override { return true; }
    bool CanBuildAt(std::string_view building, TileIndex index) const override { return _wanted.Is(building, index); }

private:
    void OnEnter() override;
    void OnBackEnter() override { breaked = true; }

    const WantedBuilding _wanted;
};

// Not used by the game yet. The player moves the view on the small map.
class GuideStepUseMiniMap : public GuideStepShowUITips {
public:
    GuideStepUseMiniMap(std::string key, float cameraDistanceMin, float cameraDistanceMax, bool isDragAway)
        : GuideStepShowUITips(GuideMarkType::MiniMap, std::move(key), TipDirection::BottomLeft, false, false),
          _cameraDistanceMin(cameraDistanceMin),
          _cameraDistanceMax(cameraDistanceMax),
          _isDragAway(isDragAway) {}

    bool CheckFinish() override;

private:
    void OnEnter() override;
    void OnFinishDialog() override {}

    const float _cameraDistanceMin, _cameraDistanceMax;
    const bool _isDragAway;
    bool _dragged = false;
};

class GuideStepPlayVocal : public GuideStepActionOnce {
public:
    explicit GuideStepPlayVocal(std::string vocalKey) : _vocalKey(std::move(vocalKey)) {}

private:
    void Act() override;

    const std::string _vocalKey;
};

// Shows or hides a part of the screen. This is undone when the lesson goes back to an earlier step.
class GuideStepToggleUI : public GuideStepActionOnce {
protected:
    GuideStepToggleUI(Ref<Object> target, bool shows) : _target(std::move(target)), _shows(shows) {}

private:
    void Act() override { SetShown(_shows); }
    void OnFinish() override {}
    void OnBreak() override { SetShown(!_shows); }
    void SetShown(bool shown) const {
        if (_target) _target->SetActive(shown);
    }

    const Ref<Object> _target;
    const bool _shows;
};
class GuideStepShowUI : public GuideStepToggleUI {
public:
    explicit GuideStepShowUI(Ref<Object> target) : GuideStepToggleUI(std::move(target), true) {}
};
class GuideStepHideUI : public GuideStepToggleUI {
public:
    explicit GuideStepHideUI(Ref<Object> target) : GuideStepToggleUI(std::move(target), false) {}
};

// Hides the whole interface, and resumes the match.
class GuideStepHideAllUI : public GuideStepBase {
    void OnEnter() override;
};

class GuideStepSetButtonInteractable : public GuideStepAction {
public:
    GuideStepSetButtonInteractable(Ref<Button> button, bool enable) : _button(std::move(button)), _enable(enable) {}

private:
    void Act() override { _button->SetInteractable(_enable, _enable ? "" : "guide_not_yet"); }

    const Ref<Button> _button;
    const bool _enable;
};

class GuideStepShowAttackAlertView : public GuideStepAction {
    void Act() override;
};

// Shows an arrow towards a place from which enemies will come. If the lesson already shows such an arrow, moves it
// there.
class GuideStepShowEnemyAttackHint : public GuideStepAction {
public:
    explicit GuideStepShowEnemyAttackHint(TileIndex index) : _index(index) {}

private:
    void Act() override;

    const TileIndex _index;
};
class GuideStepHideEnemyAttackHint : public GuideStepAction {
    void Act() override;
};

// Not used by the game yet. Shows nothing, and waits for the condition of SetForceFinished.
class GuideStepShowEnemyAttackHintByStartIndex : public GuideStepBase {
public:
    explicit GuideStepShowEnemyAttackHintByStartIndex(TileIndex) {}

private:
    void OnEnter() override {}
};

class GuideStepEnableMilitaryBtn : public GuideStepAction {
public:
    explicit GuideStepEnableMilitaryBtn(bool enable) : _enable(enable) {}

private:
    void Act() override { Stage().guide.OpenSoldierLevelUp = _enable; }

    const bool _enable;
};
class GuideStepEnableResearchBtn : public GuideStepAction {
public:
    explicit GuideStepEnableResearchBtn(bool enable) : _enable(enable) {}

private:
    void Act() override { Stage().guide.OpenNormalLevelUp = _enable; }

    const bool _enable;
};

// Tells the player how buildings are placed, and waits until he has closed the panel.
class GuideStepShowOperationSelectionPanel : public GuideStepBase {
public:
    void OnUpdate() override;

private:
    void OnEnter() override;
    void OnFinish() override;
    void OnBreak() override {}
};
