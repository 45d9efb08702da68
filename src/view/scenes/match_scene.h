#pragma once

#include "engine/object/scenes.h"
#include "sim/core/match_setup.h"
#include "sim/save/run_save.h"
#include "sim/script/script.h"

inline constexpr char MatchSceneName[] = "GameScene";

// What the next match scene plays: app.Get<NextMatch>().
struct NextMatch {
    MatchSetup setup;
    RunSave save;                         // Of a run that goes on.
    std::optional<Script> demonstration;  // Plays in the player's place until he touches the screen.
};

// The scene that plays a match and shows it. Its scope answers components and plain classes with Need:
//
//     MatchView               the match, already started: read between its ticks, changed only by commands
//     EventBus                the interface's own, on which the match's cues are raised, and ON_DRAW
//     CameraHolder            moves the view
//     Camera, Surroundings    how the scene is seen
//     SceneWorld              entities and systems of the screen
//     Models                  what stands on the map
//     Buildings               the town as it is shown
//
// To add something to the scene, enter it in match_scene.cpp.
void DescribeMatchScene(Scenes& scenes);
