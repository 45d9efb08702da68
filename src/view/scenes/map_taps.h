#pragma once

#include "engine/base/owner.h"
#include "engine/base/scope.h"
#include "engine/math/vector.h"
#include "sim/math/vectord.h"

class BuildingPlacement;
class Buildings;
class BuildingSelection;
class CameraUtil;
class NaturalResources;
class UIViewSystem;

// Decides what the player's tap on the map is for: the building that he is placing, the one under his finger, or else
// what grows on the tile, or who stands there.
class MapTaps : public Owner {
public:
    explicit MapTaps(Scope& scene);

private:
    void OnClick(Vector2 pixel);
    bool AsksAboutAnother(TileIndex tile) const;

    Scope& _scene;
    const CameraUtil& _camera;
    BuildingPlacement& _placement;
    const UIViewSystem& _views;
    Buildings& _buildings;
    BuildingSelection& _selection;
    NaturalResources& _plants;

    // Whether the last press has closed what was told of a tile. Its tap then only offers to clear another one.
    bool _closesIntro = false;
    TileIndex _introduced;
};
