#pragma once

#include <optional>
#include <string_view>

#include "sim/ecs/base/weapon_components.h"

class BuildingSearchClosestEnemySystem;
class Cues;
class EventBus;
class MatchTables;
class Scope;
class SoldierController;
class StateHash;
class TowerWeapons;
class WeaponMotionSystem;
struct BuildingDao;
struct BuildingWeaponConfig;

enum class LaunchingState : int { Searching, Found, Targeting, Attacking, Shooting };

// Where the screen is to turn a turret, and in what time.
struct Targetable {
    Vector3d position;
    Fix startTime, duration;
};

// The clip that a tower plays: "idle", or "attack" stretched to its duration.
struct TowerAnimation {
    std::string_view clip = "idle";
    Fix startTime, duration;
};

// Lets one tower fight: it takes the closest enemy, aims, and fires its row's weapons and those that its buffs add. A
// trap goes off where it lies, also when it is struck. Nothing of this is saved.
class WeaponsLauncher {
public:
    WeaponsLauncher(Scope& match, BuildingDao& tower);

    void OnScaledUpdate(Fix now);
    void OnHurt();
    void InitConfig();  // Takes the rows of its level.

    const BuildingDao& Building() const { return _tower; }
    LaunchingState State() const { return _launchingState; }
    bool IsSpent() const { return _isSpent; }  // A trap that has gone off.

    // For the screen. No aim before its first enemy; no bar but that of a trap, from its aiming on, from 0 to 1.
    const std::optional<Targetable>& Aim() const { return _aim; }
    const TowerAnimation& Animation() const { return _animation; }
    std::optional<Fix> AimingBar(Fix now) const;

    void AddToHash(StateHash& hash) const;

private:
    Fix Reach() const;
    void FollowReach();

    // Each is true when it has changed the state.
    bool Step(Fix now);
    bool Search(Fix now);
    bool StartAiming(Fix now);
    bool KeepAiming(Fix now);
    bool StartAttack(Fix now);
    bool Shoot(Fix now);

    Fix AttackSpeed() const;
    int WeaponCount() const;
    void FireOne();
    void FireRing(Fix now);
    AddWeaponInfo OwnShot(Vector3d start, Vector3d target);
    void ShowShot();
    Vector3d Muzzle() const;
    void PlayIdle(Fix now);

    // What buffs add and cost.
    void FireIntervalWeapons(Fix now);
    void FireWeaponsOfNthAttack();
    void EarnByChance(Fix now);
    bool IsNthAttack(int n) const { return n != 0 && _totalAttackCount % n == 0; }

    const MatchTables& _tables;
    const EventBus& _events;
    Cues& _cues;
    const SoldierController& _army;
    BuildingSearchClosestEnemySystem& _search;
    WeaponMotionSystem& _motion;
    TowerWeapons& _weapons;

    BuildingDao& _tower;
    const int _buildingId;
    const Vector3d _position;
    const BuildingWeaponConfig* _config = nullptr;
    const WeaponConfig* _weapon = nullptr;  // Null when either row is missing: then it fires nothing.
    Fix _reach;                             // As the search knows it.

    LaunchingState _launchingState = LaunchingState::Searching;
    Vector3d _enemyPosition;
    Fix _targetingStartTime = -1, _attackStartTime = -1, _lastShootTime = -1;
    Fix _realAtkDuration = -1;
    int _leftWeaponCount = 0;  // Of an attack that fires one after the other.
    bool _shooted = false;     // Of one that fires a ring.
    int _totalAttackCount = 0;
    bool _isSpent = false;

    std::optional<Targetable> _aim;
    TowerAnimation _animation;
};
