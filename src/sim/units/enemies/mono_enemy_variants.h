#pragma once

#include <memory>

#include "sim/units/enemies/mono_enemy_base.h"

// A boss shares its health with its partner. A cue.
struct BossSkillLineArg {
    Vector3d from, to;
};
struct SHOW_BOSS_SKILL_LINE : EventWith<BossSkillLineArg> {};

// Makes a large enemy of the variant that its row names.
std::unique_ptr<MonoEnemyBase> MakeMonoEnemy(Scope& match, const MonoEnemyConfig& config, const MonoEnemyBirth& birth);
