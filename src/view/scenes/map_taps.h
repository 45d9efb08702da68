#pragma once

#include "engine/base/owner.h"
#include "engine/base/scope.h"
#include "engine/math/vector.h"

class Buildings;
class BuildingSelection;
class CameraUtil;
class NaturalResources;

// Hands the player's taps to what he sees under his finger: a building, or else what grows on the tile.
class MapTaps : public Owner {
public:
    explicit MapTaps(Scope& scene);

private:
    void OnClick(Vector2 pixel);

    Scope& _scene;
    const CameraUtil& _camera;
    Buildings& _buildings;
    BuildingSelection& _selection;
    NaturalResources& _plants;
};
