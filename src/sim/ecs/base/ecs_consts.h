#pragma once

namespace ECSConsts {

// The row of game_buff_config that weakens a soldier's extra shots.
inline constexpr int WeaponAttack50PercentBuffId = 82;

}  // namespace ECSConsts
