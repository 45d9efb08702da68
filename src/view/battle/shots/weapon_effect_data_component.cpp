/*
 * Compares match time with the effect's start in each update, and removes the object as soon as
 * `Duration` is reached.
 */
#include "view/battle/shots/weapon_effect_data_component.h"

#include "engine/object/object.h"
#include "sim/core/game_timer.h"
#include "sim/match/match_view.h"

void WeaponEffectDataComponent::Updated() {
    const float now = float(GetScope().Need<MatchView>().Read<GameTimer>().CurrentTime());
    if (Duration <= now - StartTime) GetObject().Destroy();
}
