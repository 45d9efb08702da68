#include "sim/units/towers/weapons_launcher.h"

#include <algorithm>
#include <utility>

#include "sim/building/building_dao.h"
#include "sim/core/cues.h"
#include "sim/core/resource_events.h"
#include "sim/core/state_hash.h"
#include "sim/core/whole_ticks.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/towers/building_search_closest_enemy_system.h"
#include "sim/ecs/weapons/weapon_motion_system.h"
#include "sim/map/map_algorithms.h"
#include "sim/math/random_helper.h"
#include "sim/units/soldiers/soldier_controller.h"
#include "sim/units/towers/tower_weapons.h"

namespace {

constexpr int MostLauncherSteps = 10;  // Per tick.
constexpr Fix TowerShotInterval = Fix::PointOne;

Fix AttackDuration(const BuildingWeaponConfig& weapon, Fix speedRate) {
    return weapon.atk_duration * (1 / (weapon.atk_speed * speedRate));
}

}  // namespace

WeaponsLauncher::WeaponsLauncher(Scope& match, BuildingDao& tower)
    : _tables(match.Need<MatchTables>()),
      _events(match.Need<EventBus>()),
      _cues(match.Need<Cues>()),
      _army(match.Need<SoldierController>()),
      _search(match.Need<BuildingSearchClosestEnemySystem>()),
      _motion(match.Need<WeaponMotionSystem>()),
      _weapons(match.Need<TowerWeapons>()),
      _tower(tower),
      _buildingId(MapAlgorithms::GetTileIdByIndex(tower.index)),
      _position(tower.GetBuildingPos()) {}

void WeaponsLauncher::InitConfig() {
    _config = _weapons.GetBuildingWeaponConfig(_tower);
    _weapon = _config ? _tables.Of(_tower.player_id).Get<WeaponConfig>().Find(_config->weapon_key) : nullptr;
    _reach = Reach();
    _search.AddDetectBuilding(_buildingId, _position, _reach);
    _search.SetBuildingRadiusByBuildingId(_buildingId, _reach);
}

Fix WeaponsLauncher::Reach() const {
    return _config ? _config->atk_radius * _tower.buffs.AttackDistanceRate() : Fix::Zero;
}

// Updates the radius of the search, because buffs can change the reach.
void WeaponsLauncher::FollowReach() {
    if (Reach() == _reach) return;
    _reach = Reach();
    _search.SetBuildingRadiusByBuildingId(_buildingId, _reach);
}

Fix WeaponsLauncher::TimeBetweenAttacks(const BuildingWeaponConfig& weapon, Fix speedRate) {
    return InWholeTicks(AttackDuration(weapon, speedRate)) + InWholeTicks(weapon.targeting_time);
}

void WeaponsLauncher::OnScaledUpdate(Fix now) {
    if (!_search.HasBuildingEntity(_buildingId)) return InitConfig();
    FollowReach();
    if (!_weapon || !_tower.working) return;
    FireIntervalWeapons(now);
    for (int steps = 0; steps < MostLauncherSteps && Step(now);) ++steps;
}

void WeaponsLauncher::OnHurt() {
    if (!_config || !_config->destroy_self_when_attack || _launchingState != LaunchingState::Searching) return;
    _launchingState = LaunchingState::Found;
    _enemyPosition = _position;
}

bool WeaponsLauncher::Step(Fix now) {
    switch (_launchingState) {
        case LaunchingState::Searching:
            return Search(now);
        case LaunchingState::Found:
            return StartAiming(now);
        case LaunchingState::Targeting:
            return KeepAiming(now);
        case LaunchingState::Attacking:
            return StartAttack(now);
        case LaunchingState::Shooting:
            return Shoot(now);
    }
    return false;
}

bool WeaponsLauncher::Search(Fix now) {
    PlayIdle(now);
    const Vector2d enemy = _search.GetCloseEnemyPointByBuildingId(_buildingId);
    if (enemy == NoPoint) return false;
    _enemyPosition = Standing(enemy);
    _launchingState = LaunchingState::Found;
    return true;
}

bool WeaponsLauncher::StartAiming(Fix now) {
    _search.ClearCloseEnemyPointByBuildingId(_buildingId);
    _aim = {_enemyPosition, now, _config->targeting_time};
    _targetingStartTime = now;
    _launchingState = LaunchingState::Targeting;
    return true;
}

bool WeaponsLauncher::KeepAiming(Fix now) {
    if (now - _targetingStartTime < _config->targeting_time) return false;
    _launchingState = LaunchingState::Attacking;
    return true;
}

bool WeaponsLauncher::StartAttack(Fix now) {
    _realAtkDuration = AttackDuration(*_config, AttackSpeedRate());
    _animation = {"attack", now, _realAtkDuration};
    _attackStartTime = now;
    _lastShootTime = now - TowerShotInterval;
    _shooted = false;
    _leftWeaponCount = WeaponCount();
    ++_totalAttackCount;
    FireWeaponsOfNthAttack();
    EarnByChance(now);
    if (const int cost = _tower.buffs.HpCostEveryAtk(); cost > 0) _tower.SetHealth(std::max(1, _tower.health - cost));
    _launchingState = LaunchingState::Shooting;
    return true;
}

bool WeaponsLauncher::Shoot(Fix now) {
    if (_config->launch_weapon_type == BuildingLaunchWeaponType::Surround) {
        if (!std::exchange(_shooted, true)) {
            FireRing(now);
            return false;
        }
    } else if (_leftWeaponCount > 0) {
        if (now - _lastShootTime < TowerShotInterval) return false;
        _lastShootTime = now;
        --_leftWeaponCount;
        FireOne();
        return false;
    }
    if (now - _attackStartTime < _realAtkDuration) return false;
    _launchingState = LaunchingState::Searching;
    return true;
}

Fix WeaponsLauncher::AttackSpeedRate() const {
    const BuffContainer& buffs = _tower.buffs;
    const Fix health = Fix(_tower.health) / _tower.MaxHealth();
    return 1 + buffs.AttackSpeedAddRate() + Mathd::Lerp(health, buffs.LowHpAttackSpeedRate(), 0) +
           buffs.AtkSpeedByUnitCount(_army.GetDefenceTowerUnitCount(_tower.config->key, _tower.player_id)) +
           buffs.AtkSpeedByAllUnitCount(_army.GetAllFightUnitCount(_tower.player_id));
}

int WeaponsLauncher::WeaponCount() const { return _config->weapons_count + _tower.buffs.AddWeaponCount(); }

void WeaponsLauncher::FireOne() {
    _isSpent = _config->destroy_self_when_attack;
    _motion.AddWeaponByConfig(_weapon, _isSpent ? OwnShot(_position, _position) : OwnShot(Muzzle(), _enemyPosition));
    ShowShot();
}

void WeaponsLauncher::FireRing(Fix now) {
    const int seed = Mathd::FloorToInt(now * 100) + _tower.index.x * _tower.index.y;
    const int count = WeaponCount();
    const Fix first = RandomHelper::RandomFix(0, 360, seed), apart = Fix(360) / count;
    AddWeaponInfo shot = OwnShot(Muzzle(), _position);
    for (int number = 0; number < count; ++number) {
        const Fix angle = (first + apart * number) * Mathd::Deg2Rad;
        shot.TargetPosition =
            _position + Vector3d::RotateAround(Vector3d::Forward, Vector3d::Up, angle) * _weapon->weapon_distance;
        _motion.AddWeaponByConfig(_weapon, shot);
    }
    ShowShot();
}

// Returns a shot of the tower's own weapon. A buff can make every nth attack critical.
AddWeaponInfo WeaponsLauncher::OwnShot(Vector3d start, Vector3d target) {
    AddWeaponInfo shot = _weapons.Shot(_tower, start, target);
    shot.WeaponSource.AlwaysCrit = std::ranges::any_of(_tower.buffs.Buffs(), [this](const GameBuffBase& buff) {
        return buff.Type() == GameBuffType::CRIT_EVERY_N_ATK && IsNthAttack(buff.Integer(1));
    });
    return shot;
}

Vector3d WeaponsLauncher::Muzzle() const {
    return _position + Vector3d(_config->attack_pivot_x, _config->attack_pivot_y, _config->attack_pivot_z);
}

void WeaponsLauncher::FireIntervalWeapons(Fix now) {
    for (GameBuffBase& buff : _tower.buffs.Buffs()) {
        if (buff.Type() != GameBuffType::NEW_WEAPON_INTERVAL || buff.UpdateTime + buff.Number(2) >= now) continue;
        const bool isAtEnemy = buff.Integer(3) == 0;
        const Vector2d point = isAtEnemy ? _search.GetCloseEnemyPointByBuildingId(_buildingId) : OnGround(_position);
        if (point == NoPoint) continue;
        buff.UpdateTime = now;
        _weapons.AddWeaponById(buff.Integer(1), _tower, Standing(point), Standing(point));
    }
}

void WeaponsLauncher::FireWeaponsOfNthAttack() {
    for (const GameBuffBase& buff : _tower.buffs.Buffs()) {
        if (buff.Type() == GameBuffType::NEW_WEAPON_EVERY_N_ATK && IsNthAttack(buff.Integer(2)))
            _weapons.AddWeaponById(buff.Integer(1), _tower, _position, _enemyPosition);
    }
}

// Each device gives its own player ink and experience, even for another player's tower.
void WeaponsLauncher::EarnByChance(Fix now) {
    static const std::vector<ResourceKeyPair> OneInk = {{"ink", 1}};
    const BuffContainer& buffs = _tower.buffs;
    const int seed = Mathd::FloorToInt(now * (1 + buffs.InkRate()));
    if (RandomHelper::RandomFix01(seed) < buffs.InkRate()) _events.Dispatch<MODIFY_RESOURCE>(OneInk);
    if (RandomHelper::RandomFix01(seed + 1) < buffs.ExpRate())
        _events.Ask<ADD_EXP>({.exp = 1, .building = _tower.index});
}

void WeaponsLauncher::ShowShot() {
    if (_config->destroy_self_when_attack) {
        _motion.SpawnWeaponAttackEffect(_config->attack_effect, _position, {});
    } else {
        _motion.SpawnWeaponAttackEffect(_config->attack_effect, Muzzle(), _enemyPosition - _position);
    }
    if (NamesSomething(_config->atk_sound)) _cues.Show<PLAY_SOUND>({_config->atk_sound, _position});
}

void WeaponsLauncher::PlayIdle(Fix now) {
    if (_animation.clip != "idle") _animation = {.startTime = now};
}

std::optional<Fix> WeaponsLauncher::AimingBar(Fix now) const {
    if (!_aim || !_config || !_config->destroy_self_when_attack) return {};
    return now - _aim->startTime >= _aim->duration ? Fix::One : (now - _aim->startTime) / _aim->duration;
}

void WeaponsLauncher::AddToHash(StateHash& hash) const {
    const StateHash::Section section = hash.Enter("tower({},{})", _tower.index.x, _tower.index.y);
    hash.Shared("launchingState", _launchingState);
    hash.Shared("enemyPosition", _enemyPosition);
    hash.Shared("targetingStartTime", _targetingStartTime);
    hash.Shared("attackStartTime", _attackStartTime);
    hash.Shared("lastShootTime", _lastShootTime);
    hash.Shared("realAtkDuration", _realAtkDuration);
    hash.Shared("leftWeaponCount", _leftWeaponCount);
    hash.Shared("shooted", _shooted);
    hash.Shared("totalAttackCount", _totalAttackCount);
    hash.Shared("buffs", _tower.buffs.Buffs());  // Each tower has its own timers for its buffs.
}
