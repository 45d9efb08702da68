/*
 * Gives large enemies their special behaviour: the factory at the end picks a subclass of
 * MonoEnemyBase by the variant in the config row, and each subclass overrides a few hooks of that
 * base. The subclasses that need parameters read them by position from custom_args, so the same
 * field number has a different meaning in each class. The hooks act through the match's other
 * systems: they convert small enemies, spawn a partner, share health, launch weapons, show effects
 * or remove the enemy itself.
 */
#include "sim/units/enemies/mono_enemy_variants.h"

#include <algorithm>
#include <optional>
#include <ranges>

#include "engine/ecs/world.h"
#include "engine/random/seeded_random.h"
#include "sim/core/cues.h"
#include "sim/core/match_setup.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/ecs/base/battle_cues.h"
#include "sim/ecs/base/enemy_grid.h"
#include "sim/ecs/enemies/enemy_space_division_system.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/ecs/soldiers/soldier_attack_system.h"
#include "sim/ecs/weapons/weapon_motion_system.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/enemies/mono_enemies.h"

namespace {

constexpr int WidestSkill = 200;  // In tiles.

// A field of the row's custom_args, or "".
std::string_view CustomText(const MonoEnemyConfig& config, int field) {
    // Counts `field` down to 0 over the pieces: field 1 of "a|b|c" is "b". A field past the last
    // piece gives the fallback below. The result points into the text of custom_args and must not
    // outlive it.
    for (const auto text : std::views::split(config.custom_args, '|')) {
        if (field-- == 0) return {text.begin(), text.end()};
    }
    return "";
}

// `otherwise` stands in whenever the field doesn't parse to an integer.
int CustomInteger(const MonoEnemyConfig& config, int field, int otherwise) {
    return BuffValue::Parse(CustomText(config, field)).integer.value_or(otherwise);
}

// Converts ordinary enemies around it into kinds from its own list. In custom_args, field 0 is the
// skill radius, 1 the ids joined by '-', 2 the chance and 3 the inner attack radius.
class MonoEnemyBossHorse : public MonoEnemyBase {
public:
    // The cap on the radius bounds the work of one skill, which visits a whole square of cells:
    // 401 columns at a radius of 200. A negative radius visits none.
    MonoEnemyBossHorse(Scope& match, const MonoEnemyConfig& config, const MonoEnemyBirth& birth)
        : MonoEnemyBase(match, config, birth),
          _skillRadius(std::min(CustomInteger(config, 0, 0), WidestSkill)),
          _enemyConvertThreshold(CustomInteger(config, 2, 0)),
          _attackInnerRadius(Fix::Parse(CustomText(config, 3)).value_or(0)) {
        for (const auto text : std::views::split(CustomText(config, 1), '-')) {
            // Ids without a config row are dropped, so Convert() can only draw kinds that exist.
            // Repeated ids stay and weigh more: "7-7-9" picks 7 two times out of three.
            const int id = BuffValue::Parse({text.begin(), text.end()}).integer.value_or(-1);
            if (_model.GetEnemyConfigById(id)) _convertingEnemyList.push_back(id);
        }
    }

private:
    void OnEnemySkill(Fix now) override {
        // Convert() draws an index below the list's size, so it must not run with an empty list.
        if (_convertingEnemyList.empty()) return;
        // Created once, so later skills continue the same sequence. The seed is rounded down: a
        // first use at 83.7 gives 83.
        if (!_random) _random.emplace(Mathd::FloorToInt(now));
        const auto& grid = _match.Need<EnemyGrid>();
        const Vector2d middle = OnGround(CurrentPosition());
        const int x = Mathd::FloorToInt(middle.x), z = Mathd::FloorToInt(middle.y);
        for (int column = x - _skillRadius; column <= x + _skillRadius; ++column) {
            for (const QuadrantData& other : grid.Cells(column, z - _skillRadius, z + _skillRadius)) {
                // The cells form a square, and this trims it to a circle. With radius 5, an enemy
                // at offset (4, 3) has 25 and stays, while one at (4, 4) has 32 and is skipped.
                if (Vector2d::DistanceSqr(other.Position, middle) > _skillRadius * _skillRadius) continue;
                // The draw comes before CanConvert(), so each enemy in the circle uses up one
                // number even if it can't be converted. Swapping the two would change all later
                // draws. A threshold of 250 accepts 0 to 249 out of 0 to 999, a quarter.
                if (_random->Next(0, 1000) < _enemyConvertThreshold && CanConvert(other.Enemy)) Convert(other.Enemy);
            }
        }
    }

    // Large enemies and elites are exempt, and so are the kinds in the boss's own list, which
    // keeps the skill from converting its own results again.
    bool CanConvert(Entity other) const {
        const auto* enemy = _world.TryGet<const EnemyAttackComponent>(other);
        // The grid may contain enemies that have died since it was filled.
        return enemy && enemy->Health > 0 && !_world.Has<MonoEnemyComponent>(other) && !enemy->Config->elite_enemy &&
               std::ranges::count(_convertingEnemyList, enemy->EnemyConfigId) == 0;
    }

    // Replaces an enemy with one of another kind.
    void Convert(Entity other) {
        // A hidden enemy keeps its wave, idle state, invincibility and experience. One in the open
        // joins the boss's wave instead. Both keep their position, buffs and map index.
        const bool hidden = _world.Get<const EnemyHideComponentData>(other).Hidden;
        const Entity converted = _match.Need<EnemySpawnerSystem>().SpawnEnemyById(
            {.EnemyId = _convertingEnemyList[size_t(_random->Next(0, int(_convertingEnemyList.size())))],
             .WaveId = hidden ? _world.Get<const EnemyWaveComponent>(other).WaveId : Birth().WaveId,
             .Position = Standing(OnGround(_world.Get<const FixedPosition>(other).Position)),
             .Buff = _world.Get<const EnemyBuffComponentData>(other),
             .MapIndex = _world.Get<const Agent>(other).MapIndex,
             .Idle = hidden && _world.Get<const EnemyIdleComponent>(other).Idle,
             .Direct = !hidden,
             .Invincible = hidden && _world.Get<const EnemyAttackComponent>(other).Invincible});
        if (hidden) _world.Get<EnemyExpComponent>(converted) = _world.Get<const EnemyExpComponent>(other);
        // Must come last, because the steps above still read the old enemy's components.
        _world.Destroy(other);
    }

    // Moves the strike to the inner radius if one at atk_radius would miss. With atk_radius 6 and
    // damage_radius 2, a target 3 tiles away is 3 from the usual centre, so the inner radius is
    // used. A target at 7 is only 1 away from it and changes nothing.
    Vector2d GetBossAttackCenter(Vector2d target) const override {
        return Towards(target, MissesFromAfar(target) ? _attackInnerRadius : _config.atk_radius);
    }
    Fix GetBossAttackAnimDistance(Vector2d target) const override { return MissesFromAfar(target) ? 0 : 1; }

    bool MissesFromAfar(Vector2d target) const {
        const Fix reach = _config.damage_radius;
        // Compares squares to avoid a root. A target exactly at damage_radius still counts as
        // reached.
        return Vector2d::DistanceSqr(target, Towards(target, _config.atk_radius)) > reach * reach;
    }
    Vector2d Towards(Vector2d target, Fix distance) const {
        const Vector2d place = OnGround(CurrentPosition());
        return place + (target - place).Normalized() * distance;
    }

    int _skillRadius;
    int _enemyConvertThreshold;  // The chance to convert an enemy, in per mille.
    Fix _attackInnerRadius;
    std::vector<int> _convertingEnemyList;
    std::optional<SeededRandom> _random;  // Seeded with the match time at which the boss first uses its skill.
};

// Fights in pairs: an even BossId keeps this kind and the odd one after it becomes the partner, so
// the skill of boss 2 looks for boss 3. Field 0 of custom_args is the partner's key, field 1 the
// key of the attack effect.
class MonoEnemyBossSnowMaiden : public MonoEnemyBase {
public:
    using MonoEnemyBase::MonoEnemyBase;

private:
    // Every second boss of a wave is replaced by the partner of the previous one.
    void AfterInit() override {
        const MonoEnemyConfig* partner = _model.GetMonoEnemyConfigByKey(CustomText(_config, 0));
        // A partner of this same variant would meet the same odd BossId and be replaced again,
        // without end.
        if (Birth().BossId % 2 == 0 || !partner || partner->variant == MonoEnemyVariant::BossSnowMaiden) return;
        // The copy keeps the wave and BossId, by which OnEnemySkill() finds the partner later.
        MonoEnemyBirth birth = Birth();
        birth.Invincible = false;
        _match.Need<MonoEnemies>().Spawn(*partner, birth);
        SelfDestroy();
    }

    // The boss and its partner get the same share of health: the higher one of the two.
    void OnEnemySkill(Fix) override {
        MonoEnemyBase* partner =
            _match.Need<MonoEnemies>().Search(CustomText(_config, 0), Birth().WaveId, Birth().BossId + 1);
        // A partner without health is left alone, so the skill can't revive it.
        if (!partner || partner->Health() < 1) return;
        // Both results are computed before either is set, since each depends on the old health of
        // the other.
        const int own = HealthAtShareOf(*this, *partner), other = HealthAtShareOf(*partner, *this);
        SetHealth(own);
        partner->SetHealth(other);
        _cues.Show<SHOW_BOSS_SKILL_LINE>({CurrentPosition() + Vector3d::Up, partner->CurrentPosition() + Vector3d::Up});
    }

    bool WhileEnemyAttackPerforming(Vector2d center) override {
        _cues.Show<PLAY_EFFECT>({.key = CustomText(_config, 1), .position = Standing(center)});
        return false;
    }

    // Rounds the share up, never lowers the patient's health and stops at its maximum. A patient
    // with 100 of 1000 and a model with 200 of 300 give (200 * 1000 + 299) / 300 = 667. In the
    // other direction the share is only 30 of 300, so the 200 stay. The product is 64 bits wide
    // because two large health values can overflow an int.
    static int HealthAtShareOf(const MonoEnemyBase& patient, const MonoEnemyBase& model) {
        const int64_t share =
            (int64_t(model.Health()) * patient.MaxHealth() + model.MaxHealth() - 1) / model.MaxHealth();
        return int(std::min<int64_t>(std::max<int64_t>(patient.Health(), share), patient.MaxHealth()));
    }
};

class MonoEnemyGenerateWeapon : public MonoEnemyBase {
public:
    using MonoEnemyBase::MonoEnemyBase;

protected:
    bool WhileEnemyAttackPerforming(Vector2d center) override {
        const Vector3d pivot = {_config.attack_pivot_x, _config.attack_pivot_y, _config.attack_pivot_z};
        // A direction on the ground, where y stands for the world's z. That is why it's passed on
        // below as {way.x, 0, way.y}.
        const Vector2d way = center - OnGround(CurrentPosition());
        const Vector3d start =
            SoldierAttackSystem::CalculateAtkStartPosByAtkOffset(pivot, {way.x, 0, way.y}, CurrentPosition());
        _weapons.AddWeaponById(
            _weaponId,
            {.StartPosition = start, .TargetPosition = Standing(center), .WeaponSource = {.FromEntity = Body()}});
        return true;
    }

private:
    // Initialized after the base class, so _config can already be read here.
    int _weaponId = CustomInteger(_config, 0, -1);
};

class MonoEnemyWithRepeatingWeapon : public MonoEnemyGenerateWeapon {
public:
    using MonoEnemyGenerateWeapon::MonoEnemyGenerateWeapon;

private:
    bool WhileEnemyAttackPerforming(Vector2d center) override {
        // Converted before the division to keep the fraction: a count of 1 with a repeat_count of
        // 4 gives 0.25.
        _pose.ammoStatus = Fix(_currentRepeatCount) / _config.repeat_count;
        return MonoEnemyGenerateWeapon::WhileEnemyAttackPerforming(center);
    }
    void AfterEnemyAttack() override {
        MonoEnemyBase::AfterEnemyAttack();
        _pose.ammoStatus = 0;
    }
};

class MonoEnemyWithAttackEndVfx : public MonoEnemyBase {
public:
    using MonoEnemyBase::MonoEnemyBase;

private:
    bool WhileEnemyAttackPerforming(Vector2d center) override {
        // The scale is a diameter, hence the doubled radius: 1.5 gives 3.
        _cues.Show<PLAY_EFFECT>(
            {.key = CustomText(_config, 0), .position = Standing(center), .scale = 2 * _config.damage_radius});
        return false;
    }
};

class MonoEnemyDeadAfterAttack : public MonoEnemyBase {
public:
    using MonoEnemyBase::MonoEnemyBase;

private:
    // The base version isn't called, so nothing it does after an attack happens for this enemy.
    void AfterEnemyAttack() override { SelfDestroy(); }
};

class MonoEnemyDeadWhenOthersAllKilledAndKeepMovingWhenAttack : public MonoEnemyBase {
public:
    using MonoEnemyBase::MonoEnemyBase;

private:
    bool NeedStopWhenAttack() const override { return false; }

    // Removes this enemy when only invincible ones are left, except in a battle.
    void AfterUpdate() override {
        if (_isBattle) return;
        // The enemy count is 0 in the first tick of a continued run.
        if (_counts.EnemyCount() > 0 && _counts.InvincibleEnemyCount() >= _counts.EnemyCount()) SelfDestroy();
    }

    // Both are looked up once at construction, so the battle mode is fixed for this enemy's
    // lifetime.
    const EnemySpaceDivisionSystem& _counts = _match.Need<EnemySpaceDivisionSystem>();
    const bool _isBattle = _match.Need<MatchSetup>().IsBattleMode();
};

}  // namespace

// Variants without a case get the plain base behaviour and no error, so a new subclass has to be
// added here to take effect.
std::unique_ptr<MonoEnemyBase> MakeMonoEnemy(Scope& match, const MonoEnemyConfig& config, const MonoEnemyBirth& birth) {
    switch (config.variant) {
        case MonoEnemyVariant::BossHorse:
            return std::make_unique<MonoEnemyBossHorse>(match, config, birth);
        case MonoEnemyVariant::BossSnowMaiden:
            return std::make_unique<MonoEnemyBossSnowMaiden>(match, config, birth);
        case MonoEnemyVariant::GenerateWeapon:
            return std::make_unique<MonoEnemyGenerateWeapon>(match, config, birth);
        case MonoEnemyVariant::WithRepeatingWeapon:
            return std::make_unique<MonoEnemyWithRepeatingWeapon>(match, config, birth);
        case MonoEnemyVariant::WithAttackEndVfx:
            return std::make_unique<MonoEnemyWithAttackEndVfx>(match, config, birth);
        case MonoEnemyVariant::DeadAfterAttack:
            return std::make_unique<MonoEnemyDeadAfterAttack>(match, config, birth);
        case MonoEnemyVariant::DeadWhenOthersAllKilled:
            return std::make_unique<MonoEnemyDeadWhenOthersAllKilledAndKeepMovingWhenAttack>(match, config, birth);
        default:
            return std::make_unique<MonoEnemyBase>(match, config, birth);
    }
}
