#pragma once

#include <vector>

#include "engine/job/parallel_list.h"
#include "sim/core/resource_pair.h"
#include "sim/ecs/base/battle_cues.h"
#include "sim/ecs/base/soldier_components.h"
#include "sim/ecs/base/weapon_components.h"

class Cues;
class Scope;
class StateHash;
class WeaponMotionSystem;

// Collects the weapons, effects and rewards of the soldiers' attacks. Parallel steps may add to it.
// HandOver applies them in the next tick.
class SoldierShots {
public:
    explicit SoldierShots(Scope& match);

    // Adds a weapon and, except for close-range soldiers, the attack effect of the soldier's row.
    void Launch(const SoldierConfig& soldier, const WeaponSpawnCommand& weapon, Vector3d facing);
    void AddEffect(const SoldierConfig& soldier, Vector3d position, Vector3d facing);
    void AddSound(const SoldierConfig& soldier, Vector3d position);

    // Applies the buffs that act when a soldier attacks. Call it once for each blow, shot or volley, before the launch.
    // Returns whether they make the attack critical.
    bool HandleOnSoldierAttackBuff(SoldierComponentData& soldier, SoldierAttackComponentData& attack, Vector3d position,
                                   const AddWeaponInfo& shot, Vector3d facing, Fix now);

    const ParallelList<WeaponSpawnCommand>& Pending() const { return _weaponSpawnCommands; }

    void PlaySounds();
    void HandOver();
    void AddToHash(StateHash& hash) const;

private:
    enum class Reward : uint8_t { Ink, Exp };

    void PayRewards();

    WeaponMotionSystem& _weapons;
    EventBus& _events;
    Cues& _cues;
    ParallelList<WeaponSpawnCommand> _weaponSpawnCommands;
    ParallelList<PlayEffectArg> _effects;
    ParallelList<PlaySoundArg> _sounds;
    ParallelList<Reward> _rewards;
    std::vector<ResourceKeyPair> _ink = {{"ink"}};  // Reused to avoid allocations.
};
