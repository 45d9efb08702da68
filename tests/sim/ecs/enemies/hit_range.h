#pragma once

#include <utility>
#include <vector>

#include "sim/ecs/base/weapon_hits.h"
#include "sim/ecs/enemies/enemy_hurt_system.h"
#include "sim/ecs/soldiers/drill_ground.h"

// A battle in which a test adds the hits itself.
struct HitRange : DrillGround {
    enum Explosion { OwnBlast = 10, BurnBlast, PoisonBlast, HitBurnBlast };
    static constexpr Vector2d Spot = {20, 20};

    static DrillTables RangeTables() {
        DrillTables tables;
        tables.Change<EnemyConfig>([](EnemyConfig& enemy) {
            enemy.moving_speed = 0;
            enemy.explosion_weapon = OwnBlast;
            if (enemy.id == BattleTables::Walker) enemy.enemy_group = "bandit", enemy.dead_effect = "vfx_dust";
            if (enemy.id == BattleTables::Brute) enemy.dead_convert = BattleTables::Walker;
        });
        tables.Change<Parameters>([](Parameters& rules) {
            rules.BURN_DAMAGE = 3, rules.BURT_INTERVAL = Fix::Half, rules.BURT_TIME = 3;
            rules.POISON_DAMAGE = 2, rules.POISON_INTERVAL = 1, rules.POISON_TIME = 5, rules.POISON_EXPAND_RADIUS = 2;
            rules.BURN_EXPLOSION_WEAPON_ID = BurnBlast;
            rules.POISON_EXPLOSION_WEAPON_ID = PoisonBlast;
            rules.HIT_BURN_EXPLOSION_WEAPON_ID = HitBurnBlast;
            rules.ENEMY_HITFLY_DECAY = Fix::Half;
        });
        return tables;
    }

    explicit HitRange(MatchSetup setup = BattleField(), int workers = 1)
        : DrillGround(RangeTables(), std::move(setup), workers) {}

    // A hit on `Spot`, equally strong against hurt and unhurt enemies.
    static WeaponAttackElement Hit(int atk, int flags = WeaponAttackFlag::None) {
        return {.Position = Standing(Spot), .Radius = 1, .Atk = atk, .FullAtk = atk, .Flags = flags};
    }

    void Strike(Fix now, const std::vector<WeaponAttackElement>& areas = {}) {
        for (const WeaponAttackElement& area : areas) hits.WeaponsAttackEnemyMap.Add(area);
        Pass<EnemyHurtSystem>(now);
        hits.WeaponsAttackEnemyMap.Clear();
    }

    // Returns the arguments of all cues of this kind in the last tick.
    template <typename Cue>
    std::vector<typename Cue::Argument> Told() {
        std::vector<typename Cue::Argument> told;
        EventBus screen;
        const Owner listener;
        screen.Listen<Cue>(listener, [&](const typename Cue::Argument& cue) { told.push_back(cue); });
        Need<Cues>().RaiseOn(screen);
        return told;
    }

    WeaponHits& hits = Need<WeaponHits>();
    EnemyHurtSystem& hurt = Need<EnemyHurtSystem>();
};
