#include "sim/ecs/soldiers/soldier_shots.h"

#include <algorithm>
#include <utility>

#include "engine/base/scope.h"
#include "sim/core/cues.h"
#include "sim/core/resource_events.h"
#include "sim/core/state_hash.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/base/buff_set.h"
#include "sim/ecs/weapons/soldier_weapon_source.h"
#include "sim/ecs/weapons/weapon_motion_system.h"
#include "sim/math/random_helper.h"

namespace {

bool IsEveryNthShot(uint32_t count, int n) { return n > 0 && count % uint32_t(n) == 0; }

}  // namespace

SoldierShots::SoldierShots(Scope& match)
    : _weapons(match.Need<WeaponMotionSystem>()), _events(match.Need<EventBus>()), _cues(match.Need<Cues>()) {}

void SoldierShots::Launch(const SoldierConfig& soldier, const WeaponSpawnCommand& weapon, Vector3d facing) {
    _weaponSpawnCommands.Append(weapon);
    if (!soldier.is_close_weapon) AddEffect(soldier, weapon.Info.StartPosition, facing);
}

void SoldierShots::AddEffect(const SoldierConfig& soldier, Vector3d position, Vector3d facing) {
    if (NamesSomething(soldier.attack_effect))
        _effects.Append({soldier.attack_effect, position, TurnEffect(soldier, facing)});
}

void SoldierShots::AddSound(const SoldierConfig& soldier, Vector3d position) {
    if (NamesSomething(soldier.atk_sound)) _sounds.Append({soldier.atk_sound, position});
}

bool SoldierShots::HandleOnSoldierAttackBuff(SoldierComponentData& soldier, SoldierAttackComponentData& attack,
                                             Vector3d position, const AddWeaponInfo& shot, Vector3d facing, Fix now) {
    const BuffSet& buffs = *shot.Buffs;
    const uint32_t count = ++attack.TotalAttackCount;
    bool isCritical = false;
    for (const GameBuffConfig* row : buffs.Rows()) {
        if (row->type == GameBuffType::NEW_WEAPON_EVERY_N_ATK && IsEveryNthShot(count, row->Integer(2)))
            Launch(*soldier.Config, {row->Integer(1), shot}, facing);
        if (row->type == GameBuffType::CRIT_EVERY_N_ATK && IsEveryNthShot(count, row->Integer(1))) isCritical = true;
    }

    const int seed = Mathd::FloorToInt(now * position.x + position.z + shot.StartPosition.x + shot.StartPosition.z);
    if (RandomHelper::RandomFix01(seed) < buffs.InkRate()) _rewards.Append(Reward::Ink);
    if (RandomHelper::RandomFix01(seed + 1) < buffs.ExpRate()) _rewards.Append(Reward::Exp);

    if (buffs.HpCostEveryAtk() >= 1) soldier.Health = std::max(soldier.Health - buffs.HpCostEveryAtk(), 1);
    return isCritical;
}

void SoldierShots::PlaySounds() {
    for (const PlaySoundArg& sound : _sounds) _cues.Show<PLAY_SOUND>(sound);
    _sounds.Clear();
}

void SoldierShots::HandOver() {
    Guarded(typeid(*this), [this] {  // If this fails, the rest of HandOver still runs.
        for (const WeaponSpawnCommand& weapon : _weaponSpawnCommands) _weapons.AddWeaponById(weapon.ID, weapon.Info);
    });
    _weaponSpawnCommands.Clear();
    for (const PlayEffectArg& effect : _effects) _cues.Show<PLAY_EFFECT>(effect);
    _effects.Clear();
    PayRewards();
}

// Each player gets the rewards of all players' soldiers.
void SoldierShots::PayRewards() {
    const int exp = int(std::ranges::count(_rewards, Reward::Exp));
    _ink.front().count = _rewards.Count() - exp;
    _rewards.Clear();
    if (exp > 0) _events.Ask<ADD_EXP>({.exp = exp});
    if (_ink.front().count > 0) _events.Dispatch<MODIFY_RESOURCE>(std::as_const(_ink));
}

void SoldierShots::AddToHash(StateHash& hash) const {
    for (const WeaponSpawnCommand& weapon : _weaponSpawnCommands) hash.Shared("shot", weapon);
    hash.Shared("rewards", _rewards.Count());
}
