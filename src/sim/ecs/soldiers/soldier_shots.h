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

// What the soldiers' attacks of one pass launch, show and earn. Parallel steps fill it; the next tick's follow-up hands
// it over.
class SoldierShots {
public:
    explicit SoldierShots(Scope& match);

    // With the row's attack effect where it starts, unless that is a blow's.
    void Launch(const SoldierConfig& soldier, const WeaponSpawnCommand& weapon, Vector3d facing);
    void AddEffect(const SoldierConfig& soldier, Vector3d position, Vector3d facing);
    void AddSound(const SoldierConfig& soldier, Vector3d position);

    // Once for each shot, before it is launched: what buffs add to it, earn by it and cost. True when it is critical.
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
    std::vector<ResourceKeyPair> _ink = {{"ink"}};  // Keeps its room.
};
