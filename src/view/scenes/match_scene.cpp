#include "view/scenes/match_scene.h"

#include "engine/app/scene_world.h"
#include "engine/draw/camera.h"
#include "engine/draw/surroundings.h"
#include "sim/match/local_server.h"
#include "sim/match/match.h"
#include "view/building/buildings.h"
#include "view/effects/particle_system_manager.h"
#include "view/scenes/demonstration.h"
#include "view/scenes/empty_ground.h"
#include "view/scenes/match_runner.h"
#include "view/scenes/picture_quality.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/units/citizens.h"
#include "view/units/labor.h"

namespace {

void StartMatch(Scope& scene) {
    Scope& app = *scene.Parent();
    auto& server = scene.Make<LocalServer>();
    auto& match = scene.Make<Match>(app, app.Get<NextMatch>().setup, server);
    match.Start();
}

void AddPeople(Scope& scene) {
    auto& systems = scene.Need<SceneWorld>().systems;
    scene.Lend<WalkerSystem>(systems.Add<WalkerSystem>(scene));
    scene.Lend<LaborSystem>(systems.Add<LaborSystem>(scene));
    systems.Add<CitizenSystem>(scene);
}

void Fill(Object& root) {
    Scope& scene = root.GetScope();
    scene.Make<EventBus>();
    scene.Make<Camera>().fieldOfView = 30;
    scene.Make<Surroundings>();
    StartMatch(scene);
    scene.Make<SceneWorld>(scene);

    // Components start and are updated in the order in which they stand here.
    root.Add<MatchRunner>();
    scene.Lend<CameraHolder>(*root.AddChild("camera")->Add<CameraHolder>());
    root.Add<PictureQuality>();
    scene.Lend<ParticleSystemManager>(*root.Add<ParticleSystemManager>());
    AddPeople(scene);
    root.Add<Buildings>();
    if (scene.Need<NextMatch>().demonstration) root.Add<Demonstration>();

    // What needs no updates is a plain class.
    scene.Make<EmptyGround>(scene);
}

}  // namespace

void DescribeMatchScene(Scenes& scenes) { scenes.Describe(MatchSceneName, Fill); }
