#include "view/map/known_land.h"

#include <utility>

#include "engine/motion/tweens.h"
#include "sim/map/map_events.h"
#include "sim/match/match_view.h"

KnownLand::KnownLand(Scope& scene) : _events(scene.Need<EventBus>()) {
    const MapGrid& grid = scene.Need<MatchView>().Read<MapGrid>();
    _shown = TileMap<uint8_t>(grid.Width());
    ForEachTile(grid.Width(), [&](TileIndex tile) { _shown[tile] = grid.IsTileUnlocked(tile); });

    auto& tweens = scene.Need<Tweens>();
    scene.Need<EventBus>().Listen<TILE_UNLOCKED>(*this, [this, &tweens](const TileUnlockedArg& unlocked) {
        if (unlocked.delayRenderTime <= 0) return Show(unlocked.index);
        tweens.After(*this, unlocked.delayRenderTime, [this, tile = unlocked.index] { Show(tile); });
    });
}

bool KnownLand::IsInThinFog(TileIndex tile) const {
    constexpr int Reach = 3;
    for (int y = tile.y - Reach; y <= tile.y + Reach; ++y) {
        for (int x = tile.x - Reach; x <= tile.x + Reach; ++x) {
            if (IsShown({x, y})) return true;
        }
    }
    return false;
}

void KnownLand::Show(TileIndex tile) {
    if (std::exchange(_shown[tile], true)) return;
    _events.Dispatch<ON_TILE_SHOWN>(tile);
}
