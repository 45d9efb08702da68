#include "sim/units/enemies/mono_enemy_base.h"

#include <algorithm>

#include "engine/ecs/world.h"
#include "sim/core/game_timer.h"
#include "sim/core/state_hash.h"
#include "sim/ecs/base/battle_cues.h"
#include "sim/ecs/enemies/enemy_attack_system.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/ecs/weapons/weapon_motion_system.h"
#include "sim/map/map_grid.h"
#include "sim/units/enemies/enemy_model.h"

namespace {

constexpr int MostBossStepsInATick = 10;
constexpr int LongBeforeFirstSkill = 9999;
constexpr Vector2d BlowComesFrom = {100, 100};  // Relative to the target.

}  // namespace

MonoEnemyBase::MonoEnemyBase(Scope& match, const MonoEnemyConfig& config, const MonoEnemyBirth& birth)
    : _match(match),
      _config(config),
      _model(match.Need<EnemyModel>()),
      _world(match.Need<World>()),
      _weapons(match.Need<WeaponMotionSystem>()),
      _cues(match.Need<Cues>()),
      _land(match.Need<MapGrid>()),
      _buildings(match.Need<EnemyAttackBuildingDetectSystem>()),
      _birth(birth),
      _currentPosition(birth.Position),
      _lastSkillTime(match.Need<GameTimer>().CurrentTime()) {
    const EnemyConfig& enemy = *_model.GetEnemyConfigById(config.enemy_id);
    _maxHealth = enemy.health;
    _body = match.Need<EnemySpawnerSystem>().GenerateLogicOnlyEnemyEntity({.Position = birth.Position,
                                                                           .Radius = enemy.radius,
                                                                           .Weight = enemy.weight,
                                                                           .ConfigId = enemy.id,
                                                                           .IsBoss = config.IsBoss(),
                                                                           .MapIndex = birth.MapIndex,
                                                                           .Invincible = birth.Invincible});
}

void MonoEnemyBase::OnMonoFixedUpdate(Fix currentTime) {
    if (const auto* place = _world.TryGet<const FixedPosition>(_body)) _currentPosition = place->Position;
    for (int steps = 0; steps < MostBossStepsInATick && !_destroyed; ++steps) {
        if (!UpdateBossState(currentTime)) break;
    }
}

bool MonoEnemyBase::UpdateBossState(Fix now) {
    CheckHurt();
    CheckInsideMap(now);
    const bool goesOn = Step(now);
    AfterUpdate();
    return goesOn;
}

void MonoEnemyBase::CheckHurt() {
    const int health = Health();
    if (health < 1 && _bossState != BossStateType::Dying) _bossState = BossStateType::StartDying;
}

// The skill is ready when the enemy first arrives on the town's land. Each later arrival restarts the cooldown.
void MonoEnemyBase::CheckInsideMap(Fix now) {
    const TileIndex tile = TileAt(OnGround(_currentPosition));
    _insideMap = _land.IsTileUnlocked(tile) && _land.IsInside(tile);
    _pose.hiding = !_insideMap;
    if (!_insideMap) _lastSkillTime = now;
    if (!_insideMap || _hasAppeared) return;
    _hasAppeared = true;
    _lastSkillTime = now - LongBeforeFirstSkill;
    if (_config.show_alert) _cues.Show<ON_BOSS_APPEARS>({_body, _config.key, _currentPosition});
}

bool MonoEnemyBase::Step(Fix now) {
    switch (_bossState) {
        case BossStateType::StartWalking:
            StartWalking(now);
            return true;
        case BossStateType::Walking:
            return Walk(now);
        case BossStateType::StartSkill:
            StartSkill(now);
            return true;
        case BossStateType::Skill:
            return CastSkill(now);
        case BossStateType::StartAttack:
            StartAttack(now);
            return true;
        case BossStateType::Attacking:
            return Attack(now);
        case BossStateType::StartDying:
            StartDying(now);
            return true;
        case BossStateType::Dying:
            if (now - _dieTime >= _config.dying_time) SelfDestroy();
    }
    return false;
}

void MonoEnemyBase::StartWalking(Fix now) {
    Hold(false);
    Play("walk", now);
    _pose.lockFacing = false;
    _bossState = BossStateType::Walking;
}

bool MonoEnemyBase::Walk(Fix now) {
    _attackingBuildingId = GetAttackTargetIndex();
    if (_attackingBuildingId == -1 && !CheckSkillCd(now)) return false;
    _bossState = _attackingBuildingId == -1 ? BossStateType::StartSkill : BossStateType::StartAttack;
    return true;
}

// The id of the nearest building within the enemy's reach, or -1. Always -1 outside the town's land.
int MonoEnemyBase::GetAttackTargetIndex() {
    if (!_insideMap) return -1;
    const Vector2d place = OnGround(_currentPosition);
    _buildings.GetBuildingsAround(place, _nearBuildings);
    int nearest = -1;
    Fix nearestSquare = Fix::MaxValue;
    for (const BuildingInfoElement& building : _nearBuildings) {
        const Fix reach = _config.atk_radius + building.Radius;
        const Fix square = Vector2d::DistanceSqr(building.Pos, place);
        if (square > reach * reach || square >= nearestSquare) continue;
        nearest = building.ID;
        nearestSquare = square;
    }
    return nearest;
}

bool MonoEnemyBase::CheckSkillCd(Fix now) const {
    const Fix cycle = _config.skill_cd + _config.skill_before + _config.skill_after;
    return cycle > Fix::Zero && now - _lastSkillTime > cycle;
}

void MonoEnemyBase::StartSkill(Fix now) {
    if (NeedStopWhenAttack()) Hold(true);
    Play("spell", now);
    _lastSkillTime = now;
    _calledSkill = false;
    _bossState = BossStateType::Skill;
}

bool MonoEnemyBase::CastSkill(Fix now) {
    if (!_calledSkill && now - _lastSkillTime >= _config.skill_before) {
        _calledSkill = true;
        if (_model.BossHasSkill()) OnEnemySkill(now);
    }
    if (now - _lastSkillTime < _config.skill_before + _config.skill_after) return false;
    _bossState = BossStateType::StartWalking;
    return true;
}

void MonoEnemyBase::StartAttack(Fix now) {
    if (NeedStopWhenAttack()) Hold(true);
    Play("attack", now);
    _attackStartTime = now;
    _calledAttack = false;
    _currentRepeatCount = 0;
    _bossState = BossStateType::Attacking;
    _pose.lockFacing = true;
    if (const BuildingInfoElement* target = _buildings.BuildingInfoById(_attackingBuildingId)) {
        _pose.facing = target->Pos - OnGround(_currentPosition);
        _pose.attackStatus = GetBossAttackAnimDistance(target->Pos);
    }
}

bool MonoEnemyBase::Attack(Fix now) {
    const Fix duration = _config.atk_before + _config.atk_after;
    if (!_calledAttack && now - _attackStartTime > _config.atk_before) {
        ++_currentRepeatCount;
        OnEnemyAttack();
        _calledAttack = _currentRepeatCount > _config.repeat_count;
        if (!_calledAttack) {
            Play("attack", now, _config.atk_before / duration);
            _attackStartTime += Fix::PointOne;
        }
    }
    if (now - _attackStartTime < duration) return false;
    AfterEnemyAttack();
    _bossState = CheckSkillCd(now) ? BossStateType::StartSkill : BossStateType::StartWalking;
    return true;
}

void MonoEnemyBase::OnEnemyAttack() {
    const BuildingInfoElement* target = _buildings.BuildingInfoById(_attackingBuildingId);
    if (!target) return;
    const Vector2d center = GetBossAttackCenter(target->Pos);
    if (WhileEnemyAttackPerforming(center) || _config.atk < 0) return;
    _weapons.AddWeaponByKey(_match.Need<Configurator>().GetParameters().MONO_ENEMY_GENERAL_WEAPON_KEY,
                            {.StartPosition = Standing(center + BlowComesFrom),
                             .TargetPosition = Standing(center),
                             .RealAtk = _config.atk,
                             .RealRadius = _config.damage_radius,
                             .WeaponSource = {.FromEntity = _body}});
}

void MonoEnemyBase::AfterEnemyAttack() {
    if (auto* enemy = _world.TryGet<EnemyAttackComponent>(_body))
        enemy->Thorns += EnemyAttackSystem::CostOfAttack(_maxHealth);
}

void MonoEnemyBase::StartDying(Fix now) {
    Hold(true);
    Play("die", now);
    if (_config.IsBoss() || _config.key == "bog_brute")
        _cues.Show<PLAY_SOUND>({"sfx_enemy_frost_bomb_attack_0", _currentPosition});
    SetHealth(0);
    _dieTime = now;
    _bossState = BossStateType::Dying;
}

void MonoEnemyBase::SelfDestroy() {
    _world.Destroy(_body);
    _destroyed = true;
}

int MonoEnemyBase::Health() const {
    const auto* enemy = _world.TryGet<const EnemyAttackComponent>(_body);
    return enemy ? enemy->Health : 0;
}

void MonoEnemyBase::SetHealth(int health) {
    if (auto* enemy = _world.TryGet<EnemyAttackComponent>(_body)) enemy->Health = health;
}

void MonoEnemyBase::Hold(bool hold) {
    if (auto* place = _world.TryGet<FixedPosition>(_body)) place->Lock = hold;
}

void MonoEnemyBase::Play(std::string_view clip, Fix now, Fix from) {
    _pose.clip = clip;
    _pose.clipStart = now;
    _pose.clipFrom = from;
}

MonoEnemyDao MonoEnemyBase::ToDao() const {
    const auto* place = _world.TryGet<const FixedPosition>(_body);
    const Vector3d position = place ? place->Position : _currentPosition;
    return {.Position = {float(position.x), float(position.y), float(position.z)},
            .Health = Health(),
            .ConfigId = _config.id,
            .WaveId = _birth.WaveId,
            .BossId = _birth.BossId,
            .MapIndex = _birth.MapIndex,
            .Invincible = _birth.Invincible};
}

void MonoEnemyBase::AddToHash(StateHash& hash) const {
    hash.Shared(ToDao());
    hash.Shared("bossState", _bossState);
    hash.Shared("attackingBuildingId", _attackingBuildingId);
    hash.Shared("currentRepeatCount", _currentRepeatCount);
    hash.Shared("attackStartTime", _attackStartTime);
    hash.Shared("lastSkillTime", _lastSkillTime);
    hash.Shared("dieTime", _dieTime);
    hash.Shared("calledSkill", _calledSkill);
    hash.Shared("calledAttack", _calledAttack);
    hash.Shared("hasAppeared", _hasAppeared);
}
