#pragma once

#include <memory>

#include "sim/units/enemies/mono_enemy_base.h"

// A cue: a boss shares its health with its partner.
struct BossSkillLineArg {
    Vector3d from, to;
};
struct SHOW_BOSS_SKILL_LINE : EventWith<BossSkillLineArg> {};

std::unique_ptr<MonoEnemyBase> MakeMonoEnemy(Scope& match, const MonoEnemyConfig& config, const MonoEnemyBirth& birth);
