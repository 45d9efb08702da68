#pragma once

#include <optional>

#include "engine/base/owner.h"
#include "engine/base/scope.h"
#include "engine/math/vector.h"
#include "sim/math/vectord.h"

// Hands the player's taps to what he sees under his finger: a building, or else what grows on the tile.
class MapTaps : public Owner {
public:
    explicit MapTaps(Scope& scene);

private:
    void OnClick(Vector2 pixel);

    Scope& _scene;
    std::optional<TileIndex> _selected;  // The building that he tapped last, unless he tapped elsewhere since.
};
