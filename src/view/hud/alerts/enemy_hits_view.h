#pragma once

#include <span>
#include <vector>

#include "engine/object/object.h"
#include "sim/ecs/enemies/enemy_alert_system.h"
#include "view/hud/alerts/enemy_attack_hint_icon.h"
#include "view/hud/placing/ground_tiles.h"

struct MapGrid;

// Shows where enemies will come out of the fog, with arrows and red tiles.
//
// Each place has one alarm. It is None while a wave is only announced. Enemies on the map raise it to Approaching, and
// to Attacking while one of them is near. It never falls back to None: the hint ends when no report renews it.
class EnemyHitsView : public Component {
public:
    // `generated`: the enemies are on the map already. Otherwise a wave is announced.
    void SetPositionList(std::span<const EnemyHintArg> hints, bool generated);

private:
    using Alarm = EnemyAttackHintIcon::Alarm;

    // The life of a hint that was just reported. SetPositionList then lowers it, and the hint disappears at 0.
    static constexpr int Life = 3;

    // One hint for all reported places in the same square of two by two tiles.
    struct Hint {
        TileIndex cell;
        Ref<EnemyAttackHintIcon> icon;
        Alarm alarm = Alarm::None;
        float distance = 0;     // From the place to the nearest reported EnemyHintArg::start.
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
    void UpdateAlarm(Hint& hint) const;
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
