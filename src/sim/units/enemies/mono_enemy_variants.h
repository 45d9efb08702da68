#pragma once

#include <memory>

#include "sim/units/enemies/mono_enemy_base.h"

// A cue: shows a line from a boss to its partner, when a skill gives both the same share of health.
struct BossSkillLineArg {
    Vector3d from, to;
};
struct SHOW_BOSS_SKILL_LINE : EventWith<BossSkillLineArg> {};

std::unique_ptr<MonoEnemyBase> MakeMonoEnemy(Scope& match, const MonoEnemyConfig& config, const MonoEnemyBirth& birth);
