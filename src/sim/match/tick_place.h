#pragma once

// The order in which a tick calls the controllers. Within a place, it is the order in which they were added.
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
    Others,          // The order does not matter. ON_FIXED_UPDATE is raised afterwards.
    AfterListeners,  // After all listeners of ON_FIXED_UPDATE.
};
