#pragma once

#include "engine/base/scope.h"
#include "view/hud/placing/building_place_holder.h"

class BuildingHeads;
class BuildingModel;
class GuideSystem;
struct HurtEffectEditor;
struct PlacementReport;

// Shows whether a building can be placed on a tile, and what it and its neighbours would gain or lose.
class PlacementPreview {
public:
    explicit PlacementPreview(Scope& scene);

    // Moves the preview to the tile, and enables the confirm button if the player can build there now.
    void UpdateBuildingPlaceHolderState(BuildingPlaceHolder& placeHolder, TileIndex centerTileIndex);

private:
    void PaintTiles(BuildingPlaceHolder& placeHolder, const PlacementReport& report) const;
    void ShowWorth(BuildingPlaceHolder& placeHolder);
    void TellWhyNot(const BuildingConfig& config, const PlacementReport& report) const;

    const EventBus& _events;
    MatchView& _match;
    const BuildingModel& _town;
    const GuideSystem& _guide;
    const HurtEffectEditor& _looks;
    BuildingHeads& _heads;
};
