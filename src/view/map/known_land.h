#pragma once

#include <cmath>

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "sim/map/map_grid.h"

// A tile came out of the fog. On the scene's bus.
struct ON_TILE_SHOWN : EventWith<const TileIndex> {};

// The tiles that are out of the fog: scene.Need<KnownLand>().
class KnownLand : public Owner {
public:
    explicit KnownLand(Scope& scene);

    int Width() const { return _shown.Width(); }
    bool IsShown(TileIndex tile) const { return _shown.Get(tile, false); }

    // Whether the fog hides this place. False outside the map.
    bool Hides(Vector3 place) const {
        return !_shown.Get({int(std::floor(place.x + 0.5f)), int(std::floor(place.z + 0.5f))}, true);
    }

    // Whether this tile or one near it is shown, so that the fog is thin here.
    bool IsInThinFog(TileIndex tile) const;

private:
    void Show(TileIndex tile);

    const EventBus& _events;
    TileMap<uint8_t> _shown;
};
