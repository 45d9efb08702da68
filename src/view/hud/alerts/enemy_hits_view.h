#pragma once

#include <span>
#include <vector>

#include "engine/object/object.h"
#include "sim/ecs/enemies/enemy_alert_system.h"
#include "view/hud/placing/ground_tiles.h"

class EnemyAttackHintIcon;
struct MapGrid;

// Shows where enemies will come out of the fog, with arrows and red tiles.
class EnemyHitsView : public Component {
public:
    // `generated`: the enemies are on the map already. Otherwise a wave is announced.
    void SetPositionList(std::span<const EnemyHintArg> hints, bool generated);

private:
    // The life of a new hint. SetPositionList lowers it, and the hint disappears at 0.
    static constexpr int Life = 3;

    // One hint for all reported places in the same square of two by two tiles.
    struct Hint {
        TileIndex cell;
        Ref<EnemyAttackHintIcon> icon;
        float distance = 0;  // From the place to the nearest reported EnemyHintArg::start.
        bool currentCallGeneratedEnemy = false;
        bool generatedResponse = false, arrivedResponse = false;
        bool newAdding = false;
        bool hasPlace = false;  // False in the icon's first frame, before it has a place on the screen.
        bool isMerged = true;   // If true, the icon is hidden: it is near another icon, or has no position yet.
        int life = Life;
        int quietReports = 0;  // Reports since an enemy was last near. Counted only during an attack.
    };
    struct AlertTile {
        TileIndex tile;
        int life;
    };

    void Created() override;
    void Updated() override;
    void Add(const EnemyHintArg& hint, bool generated);
    void CalmDown(Hint& hint);
    void Alert(TileIndex tile, int life);
    bool LiesDeepInTown(TileIndex corner) const;
    TileIndex EdgeTile(TileIndex cell) const;
    TileIndex SignTile(TileIndex edge) const;
    bool IsAtFog(TileIndex tile) const;
    void SortByUrgency();
    void MergeHints();
    void ShowHints();
    void Show(Hint& hint);
    bool IsFightInView(TileIndex place) const;
    bool HasEnemiesAround(TileIndex place, int radius, bool alsoInFog) const;
    void ShareRoomForWords();
    bool IsBesideAnother(size_t hint) const;

    const MapGrid* _map = nullptr;
    std::vector<EnemyHintArg> _reported;
    std::vector<Hint> _hints;  // The most urgent one first.
    // A countdown. Each announced wave restarts it, and each report of enemies on the map lowers it by one. At 0, these
    // reports let the hints of announced waves expire.
    int _announced = 0;
    std::vector<AlertTile> _alertTiles;
    GroundTiles _marks;
};
