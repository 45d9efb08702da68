#include "view/scenes/match_scene.h"

#include "engine/app/scene_world.h"
#include "engine/draw/camera.h"
#include "engine/draw/surroundings.h"
#include "sim/map/map_controller.h"
#include "sim/match/local_server.h"
#include "sim/match/match.h"
#include "view/scenes/demonstration.h"
#include "view/scenes/empty_ground.h"
#include "view/scenes/match_runner.h"

namespace {

void StartMatch(Scope& scene) {
    Scope& app = *scene.Parent();
    auto& server = scene.Make<LocalServer>();
    auto& match = scene.Make<Match>(app, app.Get<NextMatch>().setup, server);
    scene.Make<Demonstration>(scene);
    match.Start();
}

void Fill(Object& root) {
    Scope& scene = root.GetScope();
    scene.Make<EventBus>();
    auto& camera = scene.Make<Camera>();
    camera.rotation = Quaternion::FromEuler({45, 20, 0});
    camera.fieldOfView = 30;
    scene.Make<Surroundings>();
    scene.Make<SceneWorld>(scene);
    StartMatch(scene);

    // Components start and are updated in the order in which they stand here.
    root.Add<MatchRunner>();

    const TileIndex hall = scene.Need<Match>().Need<MapController>().GetMapCenter();
    camera.position = MapAlgorithms::GetTilePositionByTileIndex(hall) - camera.rotation * Vector3{0, 0, 40};

    // What needs no updates is a plain class.
    scene.Make<EmptyGround>(scene);
}

}  // namespace

void DescribeMatchScene(Scenes& scenes) { scenes.Describe(MatchSceneName, Fill); }
