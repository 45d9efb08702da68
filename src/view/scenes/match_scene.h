#pragma once

#include <optional>

#include "engine/object/scenes.h"
#include "online/loading/loading_manager.h"
#include "sim/script/script.h"

// A script that plays instead of the player.
struct DemonstrationScript {
    Script script;
    bool endsAtTouch = true;  // Whether a touch ends the script. If not, it only lets the player move the camera.
};

// The next match takes the script from here: app.Get<NextDemonstration>().
struct NextDemonstration {
    std::optional<DemonstrationScript> script;
};

// Describes the scene that runs and shows the match prepared in the LoadingManager. These parts of the scene are found
// with Need:
//
//     MatchView               the match, already started: read between its ticks, changed by commands
//     EventBus                the interface's own bus, which also raises the match's cues and ON_DRAW
//     CameraHolder            moves the view
//     Camera, Surroundings    the point of view; the light and the air
//     SceneWorld              entities and systems that are only shown, not simulated
//     Models                  the game's models, by name
//     Buildings               the town as it is shown
//     PanelSystem             opens panels, and UIViewSystem the lighter views
//     SceneIconSystem         shows bars and icons over things on the map (found with Get)
//     GuideSystem             what a lesson lets the player do
//     MatchTimers             timers for the screen, whose callbacks run in step with the ticks
//
// To add something to the scene, enter it in match_scene.cpp.
void DescribeMatchScene(Scenes& scenes);
