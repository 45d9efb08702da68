#pragma once

#include "engine/draw/mesh.h"
#include "view/lessons/steps/finger_steps.h"
#include "view/map/fog_search_line.h"

// Steps about placing buildings and walls.

struct WantedBuilding {
    std::string BuildingKey;
    TileIndex BuildingIndex;

    bool Is(std::string_view building, TileIndex index) const {
        return building == BuildingKey && index == BuildingIndex;
    }
};

class GuideStepBuildBuilding : public GuideStepBase {
public:
    GuideStepBuildBuilding(std::string key, TileIndex index, bool cameraFocus)
        : _wanted{std::move(key), index}, _cameraFocus(cameraFocus) {}

    bool IsBuildingStep() const override { return true; }
    bool CanBuildAt(std::string_view building, TileIndex index) const override { return _wanted.Is(building, index); }

private:
    void OnEnter() override;
    void OnBackEnter() override;
    bool MustSee(TileIndex tile) const;
    void DrawWay(DrawList& list);

    const WantedBuilding _wanted;
    const bool _cameraFocus;
    Mesh _line;
    Material _lineMaterial{"line", Blend::Mixed};
};

class GuideStepClickBuildConfirmButton : public GuideStepFingerClickButtonWithTooltip {
public:
    GuideStepClickBuildConfirmButton(std::string key, TileIndex index, std::string dialogKey)
        : GuideStepFingerClickButtonWithTooltip(GuideMarkType::BuildingPlaceholderConfirmButton, std::move(dialogKey),
                                                TipDirection::UpperRight),
          _wanted{std::move(key), index} {}

    void OnUpdate() override;
    bool IsBuildingStep() const override { return true; }
    bool CanBuildAt(std::string_view building, TileIndex index) const override { return _wanted.Is(building, index); }

private:
    void OnEnter() override;
    void OnBackEnter() override;

    const WantedBuilding _wanted;
};

// The common part of the steps in which the player lays a wall on given tiles and confirms it.
class WallStep : public GuideStepFingerClickButtonWithTooltip {
public:
    WallStep(std::vector<TileIndex> wallIndexes, GuideMarkType markType, std::string dialogKey)
        : GuideStepFingerClickButtonWithTooltip(markType, std::move(dialogKey), TipDirection::UpperRight),
          _wallIndexes(std::move(wallIndexes)) {}

    bool CanBuildWall(std::span<const TileIndex> pieces) const override;

protected:
    void HoldView(bool animated);  // Turns the view north, and locks its place and rotation.
    void OnBreak() override;

private:
    const std::vector<TileIndex> _wallIndexes;
    std::optional<FogSearchLine> _line;
};

// The player lays a wall piece by piece with an arrow, or all at once by dragging the round knob.
class GuideStepBuildWall : public WallStep {
public:
    GuideStepBuildWall(std::vector<TileIndex> wallIndexes, GuideMarkType markType, std::string dialogKey)
        : WallStep(std::move(wallIndexes), markType, std::move(dialogKey)) {
        filterRaycast = false;
    }

private:
    void OnEnter() override;
};

class GuideStepConfirmBuildWall : public WallStep {
public:
    GuideStepConfirmBuildWall(std::vector<TileIndex> wallIndexes, std::string dialogKey)
        : WallStep(std::move(wallIndexes), GuideMarkType::WallConfirmButton, std::move(dialogKey)) {}

private:
    void OnEnter() override;
};

class GuideStepDragBuildDefenceTower : public GuideStepBase {
public:
    GuideStepDragBuildDefenceTower(std::string key, TileIndex targetIndex)
        : _key(std::move(key)), _targetIndex(targetIndex) {}

    void OnUpdate() override;
    bool CheckBreak() override { return breaked && !finished; }

private:
    void OnEnter() override;
    void OnBackEnter() override;

    const std::string _key;
    const TileIndex _targetIndex;
};

class GuideStepMoveBuildingPlaceHolderToIfDragMode : public GuideStepActionOnce {
public:
    explicit GuideStepMoveBuildingPlaceHolderToIfDragMode(TileIndex index) : _targetIndex(index) {}

private:
    void Act() override;

    const TileIndex _targetIndex;
};

class GuideStepCloseBuildingPlaceholder : public GuideStepAction {
    void Act() override;
};

class GuideStepSetBphConfirmInteractable : public GuideStepAction {
public:
    GuideStepSetBphConfirmInteractable(bool confirmInteractable, bool cancelInteractable)
        : _confirmInteractable(confirmInteractable), _cancelInteractable(cancelInteractable) {}

private:
    void Act() override;

    const bool _confirmInteractable, _cancelInteractable;
};

// From now on, shows a text while the player chooses a place for a building.
class GuideStepShowBuildingConfirmViewHints : public GuideStepAction {
public:
    explicit GuideStepShowBuildingConfirmViewHints(std::string hints) : _hints(std::move(hints)) {}

private:
    void Act() override { Stage().guide.BuildingConfirmViewHints = _hints; }

    const std::string _hints;
};

class GuideStepHideBuildingConfirmViewHints : public GuideStepAction {
    void Act() override { Stage().guide.BuildingConfirmViewHints.clear(); }
};

// Sets which buildings may be built from now on. Cancels the placement of any other building.
class GuideStepControlBuildingList : public GuideStepActionOnce {
public:
    explicit GuideStepControlBuildingList(std::set<std::string> keys) : _buildingKeys(std::move(keys)) {}

private:
    void Act() override;

    const std::set<std::string> _buildingKeys;
};
