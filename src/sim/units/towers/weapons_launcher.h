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

// The target of a turret, and the time for turning towards it.
struct Targetable {
    Vector3d position;
    Fix startTime, duration;
};

// The clip that a tower plays: "idle", or "attack" stretched to its duration.
struct TowerAnimation {
    std::string_view clip = "idle";
    Fix startTime, duration;
};

// Aims and fires one tower.
class WeaponsLauncher {
public:
    WeaponsLauncher(Scope& match, BuildingDao& tower);

    // The time from one attack to the next, while there are enemies in reach.
    static Fix TimeBetweenAttacks(const BuildingWeaponConfig& weapon, Fix speedRate);

    void OnScaledUpdate(Fix now);
    void OnHurt();
    void InitConfig();

    const BuildingDao& Building() const { return _tower; }
    LaunchingState State() const { return _launchingState; }
    bool IsSpent() const { return _isSpent; }  // True for a trap that has exploded.

    // Where the turret aims, for drawing. Null before the first enemy.
    const std::optional<Targetable>& Aim() const { return _aim; }
    const TowerAnimation& Animation() const { return _animation; }
    // The aiming progress of a trap, from 0 to 1. Null for other towers, and before the first enemy.
    std::optional<Fix> AimingBar(Fix now) const;

    void AddToHash(StateHash& hash) const;

private:
    Fix Reach() const;
    void FollowReach();

    // These return whether they have changed the state.
    bool Step(Fix now);
    bool Search(Fix now);
    bool StartAiming(Fix now);
    bool KeepAiming(Fix now);
    bool StartAttack(Fix now);
    bool Shoot(Fix now);

    Fix AttackSpeedRate() const;
    int WeaponCount() const;
    void FireOne();
    void FireRing(Fix now);
    AddWeaponInfo OwnShot(Vector3d start, Vector3d target);
    void ShowShot();
    Vector3d Muzzle() const;
    void PlayIdle(Fix now);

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
    const WeaponConfig* _weapon = nullptr;  // Null if a row is missing: the tower fires nothing.
    Fix _reach;

    LaunchingState _launchingState = LaunchingState::Searching;
    Vector3d _enemyPosition;
    Fix _targetingStartTime = -1, _attackStartTime = -1, _lastShootTime = -1;
    Fix _realAtkDuration = -1;
    int _leftWeaponCount = 0;  // The shots left in this attack, if the tower fires them one by one.
    bool _shooted = false;     // Whether this attack has fired all its shots at once, in a ring.
    int _totalAttackCount = 0;
    bool _isSpent = false;

    std::optional<Targetable> _aim;
    TowerAnimation _animation;
};
