#pragma once

#include <span>
#include <vector>

#include "engine/object/object.h"
#include "sim/ecs/enemies/enemy_alert_system.h"
#include "view/hud/placing/ground_tiles.h"

class EnemyAttackHintIcon;
struct MapGrid;

// Shows where enemies will come out of the fog: an arrow for each such place, and red tiles. What the match tells again
// and again stays; what it no longer tells is gone after two more reports.
class EnemyHitsView : public Component {
public:
    // The places, and whether the enemies are on the map already. Else a wave is announced.
    void SetPositionList(std::span<const EnemyHintArg> hints, bool generated);

    size_t HintCount() const { return _hints.size(); }

private:
    static constexpr int Life = 3;  // In reports.

    // Places that lie side by side share one: a square of two by two tiles.
    struct Hint {
        TileIndex cell;
        float distance = 0;  // The nearest enemy's.
        bool currentCallGeneratedEnemy = false;
        bool generatedResponse = false, arrivedResponse = false;
        bool newAdding = false;
        int life = Life;
    };
    struct AlertTile {
        TileIndex tile;
        int life;
    };

    void Created() override;
    void Updated() override;
    void Add(const EnemyHintArg& hint, bool generated);
    void Alert(TileIndex tile, int life);
    bool LiesDeepInTown(TileIndex corner) const;
    TileIndex EdgeTile(TileIndex cell) const;
    bool IsAtFog(TileIndex tile) const;
    void Show(Hint& hint, EnemyAttackHintIcon& icon);

    const MapGrid* _map = nullptr;
    std::vector<EnemyHintArg> _reported;
    std::vector<Hint> _hints;
    std::vector<AlertTile> _alertTiles;
    std::vector<Ref<EnemyAttackHintIcon>> _icons;  // One for each hint.
    GroundTiles _marks;
};
