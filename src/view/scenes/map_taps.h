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

// Decides what a tap on the map means.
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

    // Whether the last press has closed a description, or the offer to clear a resource.
    bool _closesIntro = false;
    TileIndex _introduced;
};
