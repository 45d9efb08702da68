#pragma once

// The order in which a tick calls the controllers.
enum class TickPlace {
    Buildings,
    Map,
    Enemies,
    Lab,
    LevelUp,
    Resources,
    Soldiers,
    Buffs,
    Summary,
    Environment,
    SystemIntro,
    Others,          // ON_FIXED_UPDATE is raised after these controllers.
    AfterListeners,  // After all listeners of ON_FIXED_UPDATE.
};
