#pragma once

// When in a tick a controller is called. Those of one place follow each other as they were added.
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
    Others,          // For whom the order does not matter. ON_FIXED_UPDATE is raised after them.
    AfterListeners,  // When all have heard that.
};
