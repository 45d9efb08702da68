#pragma once

#include "engine/base/scope.h"
#include "view/hud/placing/building_place_holder.h"

class BuildingHeads;
class BuildingModel;
class GuideSystem;
struct HurtEffectEditor;
struct PlacementReport;

// Shows what a place means for the building that the player is placing, and for its neighbours.
class PlacementPreview {
public:
    explicit PlacementPreview(Scope& scene);

    // Moves the preview to the tile, and enables the confirm button if the building can be placed there.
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
