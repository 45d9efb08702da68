#pragma once

#include <initializer_list>
#include <memory>
#include <string_view>
#include <tuple>
#include <utility>
#include <vector>

#include "sim/buffs/game_buff_controller.h"
#include "sim/ecs/base/buff_set.h"
#include "sim/ecs/base/ecs_consts.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"
#include "sim/ecs/test_battle.h"

using DrillBuffs = std::initializer_list<std::pair<const char*, const char*>>;  // Keys and parameters.

// The battle's tables with these buffs, whose ids start at 0.
struct DrillTables : BattleTables {
    DrillTables(DrillBuffs buffs = {}) {
        std::vector<GameBuffConfig> rows(ECSConsts::WeaponAttack50PercentBuffId + 1,
                                         {.buff_key = "atk_rate", .param = "all,-0.5"});
        for (size_t id = 0; id < rows.size(); ++id) {
            if (id < buffs.size()) std::tie(rows[id].buff_key, rows[id].param) = buffs.begin()[id];
            rows[id].id = int(id);
            rows[id].OnAfterDeserialize();
        }
        Set(rows);
        Set<Parameters>({{.WEAPON_ATTACK_SOLDIER_DISCOUNT = Fix::Half, .CHECK_NEARBY_ENEMY_DISTANCE = 3}});
    }
};

// A battle in which a test creates the soldiers itself, and can run a single system.
struct DrillGround : TestBattle {
    static constexpr Vector2d Post = {Fix(20.5), Fix(20.5)};

    explicit DrillGround(DrillTables tables = {}, MatchSetup setup = BattleField(), int workers = 1)
        : TestBattle(std::move(tables), std::move(setup), {}, workers) {}

    // Creates a soldier with the full health of his row.
    Entity Enlist(int id, std::string_view key, Vector2d place = Post, int64_t playerId = 0) {
        const int health = Row(key).health;
        army.SpawnSoldier({.soldierId = id, .playerId = playerId, .key = key, .health = health}, Standing(place));
        return army.GetSoldierEntityById(id);
    }
    const SoldierConfig& Row(std::string_view key) {
        return *Need<MatchTables>().Of(LocalPlayer).Get<SoldierConfig>().Find(key);
    }
    SoldierComponentData& Soldier(Entity entity) { return Of<SoldierComponentData>(entity); }
    const BuffSet& BuffsOf(Entity entity) { return *Of<GameBuffComponent>(entity).Buffs; }

    // Adds the first `count` buffs of the table.
    void AddBuffs(int count) {
        for (int id = 0; id < count; ++id) buffs.AddBuff(id);
    }

    template <typename System>
    void Pass(Fix now) {
        Need<System>().OnFixedUpdate(now, Fix::PointOne);
    }

    // Collects the arguments of an event until the match ends.
    template <typename Event, typename Argument = std::remove_const_t<typename Event::Argument>>
    std::vector<Argument>& Hear() {
        const auto heard = std::make_shared<std::vector<Argument>>();
        Need<EventBus>().Listen<Event>(_ear, [heard](const Argument& argument) { heard->push_back(argument); });
        return *heard;
    }

    SoldierBehaviourSystem& army = Need<SoldierBehaviourSystem>();
    GameBuffController& buffs = Need<GameBuffController>();

private:
    Owner _ear;
};

struct SharedBattleField : BattleField {
    SharedBattleField() {
        players = {{.PlayerId = 7}, {.PlayerId = 8}};
        localPlayerId = 7;
        mode = GameMode::Cooperation;
    }
};
