#pragma once

#include <optional>

#include "engine/object/scenes.h"
#include "online/loading/loading_manager.h"
#include "sim/script/script.h"

// Plays in the player's place until he touches the screen. The scene of a match that began with a script has one.
struct DemonstrationScript {
    Script script;
    bool endsAtTouch = true;  // Else a touch takes only the view from it.
};

// The next match takes the script from here: app.Get<NextDemonstration>().
struct NextDemonstration {
    std::optional<DemonstrationScript> script;
};

// The scene that plays the match of the app's LoadingManager and shows it. Its scope answers components and plain
// classes with Need:
//
//     MatchView               the match, already started: read between its ticks, changed only by commands
//     EventBus                the interface's own, on which the match's cues are raised, and ON_DRAW
//     CameraHolder            moves the view
//     Camera, Surroundings    how the scene is seen
//     SceneWorld              entities and systems of the screen
//     Models                  what stands on the map
//     Buildings               the town as it is shown
//     PanelSystem             opens panels, and UIViewSystem the lighter views
//     SceneIconSystem         hangs bars and icons over what stands on the map
//     GuideSystem             what a lesson lets the player do
//     MatchTimers             let the screen act in step with the ticks
//
// To add something to the scene, enter it in match_scene.cpp.
void DescribeMatchScene(Scenes& scenes);
