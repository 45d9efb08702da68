#pragma once

#include <gmock/gmock.h>

#include <string>
#include <utility>
#include <vector>

#include "sim/ecs/base/buff_set.h"
#include "sim/ecs/test_battle.h"
#include "sim/ecs/weapons/weapon_motion_system.h"

// Buffs as keys and parameters. Their positions are their ids.
using BuffTexts = std::vector<std::pair<std::string, std::string>>;

inline std::vector<GameBuffConfig> BuffRowsOf(const BuffTexts& texts) {
    std::vector<GameBuffConfig> rows;
    for (const auto& [key, param] : texts) {
        rows.push_back({.id = int(rows.size()), .buff_key = key, .param = param});
        rows.back().OnAfterDeserialize();
    }
    return rows;
}

// A BuffSet from texts, for tests without a match.
struct TestBuffs {
    explicit TestBuffs(const BuffTexts& texts) : rows(BuffRowsOf(texts)) {
        std::vector<const GameBuffConfig*> pointers;
        for (const GameBuffConfig& row : rows) pointers.push_back(&row);
        set = BuffSet(std::move(pointers));
    }
    std::vector<GameBuffConfig> rows;
    BuffSet set;
};

// Allows a distance of 0.01, because lengths and angles are approximations.
MATCHER_P(LiesAt, point, "lies at " + Vector3d(point).ToString()) {
    *result_listener << arg.ToString();
    return (arg - point).SqrMagnitude() < Fix(0.0001);
}

// A battle with the test's own weapons and buffs. A weapon's id is its index in `weapons`.
struct ShootingRange : TestBattle {
    explicit ShootingRange(std::vector<WeaponConfig> weapons, const BuffTexts& buffs = {},
                           SmallTownTables tables = BattleTables(), RunSave save = {}, int workers = 1)
        : TestBattle(With(std::move(tables), std::move(weapons), buffs), BattleField(), std::move(save), workers) {}

    // Returns the place on the map that has this offset from the headquarters.
    Vector3d Point(Fix x, Fix z, Fix height = 1) const { return Vector3d(Tile({}).x + x, height, Tile({}).y + z); }

    const BuffSet* Buffs(const std::vector<int>& ids) { return &Need<BuffSets>().Of(LocalPlayer, ids); }

    // Returns the weapons in the order of their launch.
    std::vector<Entity> Weapons() { return All<WeaponDataComponent>(); }
    Entity Launch(int weaponId, const AddWeaponInfo& info) {
        Need<WeaponMotionSystem>().AddWeaponById(weaponId, info);
        return Weapons().back();
    }
    const WeaponDataComponent& Data(Entity weapon) { return Of<WeaponDataComponent>(weapon); }
    Vector3d PositionOf(Entity entity) { return Of<FixedPosition>(entity).Position; }

    // The next tick of the match clears these hits.
    std::vector<WeaponAttackElement> HitsOnEnemies() {
        const auto& hits = Need<WeaponHits>().WeaponsAttackEnemyMap.All();
        return {hits.begin(), hits.end()};
    }

private:
    static SmallTownTables With(SmallTownTables tables, std::vector<WeaponConfig> weapons, const BuffTexts& buffs) {
        for (size_t place = 0; place < weapons.size(); ++place) {
            weapons[place].id = int(place);
            weapons[place].key = std::to_string(place);
        }
        tables.Set(std::move(weapons));
        tables.Set(BuffRowsOf(buffs));
        return tables;
    }
};
