#pragma once

#include <cmath>

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "sim/map/map_grid.h"

// A tile came out of the fog. On the bus of the interface.
struct ON_TILE_SHOWN : EventWith<const TileIndex> {};

// The tiles that the player sees: scene.Need<KnownLand>(). The match opens those of one step at once; here they follow
// each other.
class KnownLand : public Owner {
public:
    explicit KnownLand(Scope& scene);

    int Width() const { return _shown.Width(); }
    bool IsShown(TileIndex tile) const { return _shown.Get(tile, false); }

    // Whether the fog hides what is there. Off the map it hides nothing.
    bool Hides(Vector3 place) const {
        return !_shown.Get({int(std::floor(place.x + 0.5f)), int(std::floor(place.z + 0.5f))}, true);
    }

    // Whether the tile or one near it is shown: there the fog is still thin.
    bool IsInThinFog(TileIndex tile) const;

private:
    void Show(TileIndex tile);

    const EventBus& _events;
    TileMap<uint8_t> _shown;
};
