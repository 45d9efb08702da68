#include "view/scenes/match_scene.h"

#include <utility>

#include "engine/app/scene_world.h"
#include "engine/draw/camera.h"
#include "engine/draw/surroundings.h"
#include "engine/screen/renderer.h"
#include "engine/template/templates.h"
#include "online/multiplayer/lost_player_reports.h"
#include "sim/match/match_view.h"
#include "view/battle/crowds/crowds.h"
#include "view/battle/large_enemies/large_enemy_components.h"
#include "view/battle/shots/shot_components.h"
#include "view/battle/shots/soldier_selection.h"
#include "view/building/buildings.h"
#include "view/building/clearings.h"
#include "view/building/town_start.h"
#include "view/effects/particle_system_manager.h"
#include "view/guide/guide_system.h"
#include "view/hud/alerts/alert_components.h"
#include "view/hud/building/building_hud_components.h"
#include "view/hud/placing/building_menu.h"
#include "view/hud/placing/building_placement.h"
#include "view/hud/room/room_news.h"
#include "view/hud/stock/resource_gains.h"
#include "view/lessons/lessons.h"
#include "view/map/day_and_night.h"
#include "view/map/explorations.h"
#include "view/map/fog.h"
#include "view/map/ground.h"
#include "view/map/guide_tiles.h"
#include "view/map/land_materials.h"
#include "view/map/natural_resources.h"
#include "view/map/road_display.h"
#include "view/panels/match_panels.h"
#include "view/render/grass_system.h"
#include "view/render/passes/match_passes.h"
#include "view/render/weather/wind_field_handler.h"
#include "view/resources/prefab_manager.h"
#include "view/scenes/demonstration.h"
#include "view/scenes/event_tracking.h"
#include "view/scenes/map_taps.h"
#include "view/scenes/match_runner.h"
#include "view/scenes/match_sounds.h"
#include "view/scenes/overlay_canvas.h"
#include "view/settings/frame_rate_changer.h"
#include "view/settings/settings_util.h"
#include "view/sound/sound_effect_play_system.h"
#include "view/ui/framework/camera/camera_gestures.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/timers/match_timers.h"
#include "view/units/attacker.h"
#include "view/units/citizens.h"
#include "view/units/idle_labor.h"
#include "view/units/labor.h"
#include "view/units/ringer.h"

namespace {

void StartMatch(Scope& scene) {
    Scope& app = *scene.Parent();
    auto& loading = app.Need<LoadingManager>();
    PreparedMatch next = loading.TakeMatch();
    if (auto shown = std::exchange(app.Get<NextDemonstration>().script, {}))
        next.setup = scene.Make<DemonstrationScript>(std::move(*shown)).script.Prepare(next.setup);
    if (next.room) app.Get<LostPlayerReports>().ListenToCues(scene.Need<EventBus>());
    const auto& match = scene.Make<MatchView>(scene.Make<HostedMatch>(app, std::move(next)).match);
    if (match.Read<MatchSetup>().isPlayBack) return;
    loading.ListenToCues(scene.Need<EventBus>());
    TrackMatch(scene);
}

void ShowLand(Scope& scene) {
    const auto& match = scene.Need<MatchView>();
    scene.Make<LandMaterials>();
    const auto& wind = scene.Make<WindFieldHandler>(match.Read<MapGrid>().Width(), WindInfo({1, 0.5f}, 0.8f, 1.4f));
    scene.Need<Renderer>().globals.Set("_WindField", wind.WindFieldTexture());
    scene.Make<LandShape>(match.Read<MapGrid>(), match.Read<MapModel>(), scene.Need<KnownLand>());
    scene.Make<Ground>(scene);
    scene.Make<ProgramAnimationPlaySystem>(scene.Need<FrameClock>());
    scene.Make<NaturalResources>(scene);
    scene.Make<RoadDisplay>(scene);
    scene.Make<GrassSystem>(scene);
    scene.Make<GuideTiles>(scene);
    scene.Make<Fog>(scene);
    scene.Make<Explorations>(scene);
}

void AddPeople(Scope& scene) {
    auto& systems = scene.Need<SceneWorld>().systems;
    scene.Lend<WalkerSystem>(systems.Add<WalkerSystem>(scene));
    scene.Lend<AttackerSystem>(systems.Add<AttackerSystem>(scene));
    scene.Lend<LaborSystem>(systems.Add<LaborSystem>(scene));
    scene.Lend<IdleLaborSystem>(systems.Add<IdleLaborSystem>(scene));
    systems.Add<CitizenSystem>(scene);
    scene.Lend<RingerSystem>(systems.Add<RingerSystem>(scene));
    scene.Make<Crowds>(scene);
}

// Applies the settings for grass, particles and guide tiles.
void FollowSettings(Scope& scene) {
    const auto apply = [&scene] {
        const SettingsUtil::Settings& settings = scene.Need<SettingsUtil>().GetUserSettings();
        scene.Need<GrassSystem>().isOn = settings.GrassOn;
        scene.Get<ParticleStage>().ParticleNumberRatio = settings.ParticleNumberRatio;
        scene.Need<LandMaterials>().guide.Set("_ColorFactor", settings.HDROn ? 1.3f : 0.9f);
    };
    scene.Need<SettingsUtil>().GameSettingsChangedAction.Listen(scene, apply);
    apply();
}

struct MatchResources {
    explicit MatchResources(Scope& scene) : prefabs(scene.Need<PrefabManager>()) {}
    ~MatchResources() { prefabs.UnloadUnusedResources(); }
    PrefabManager& prefabs;
};

void Fill(Object& root) {
    Scope& scene = root.GetScope();
    scene.Make<MatchResources>(scene);
    scene.Make<Camera>().fieldOfView = 30;
    scene.Make<Surroundings>();
    StartMatch(scene);
    scene.Make<SceneWorld>(scene);
    scene.Make<KnownLand>(scene);
    scene.Make<MatchTimers>(scene);

    // Components start and update in this order.
    root.Add<MatchRunner>(scene);
    Object& rig = *root.AddChild("camera");
    const Ref<CameraHolder> camera = rig.Add<CameraHolder>(scene);
    scene.Lend<CameraHolder>(*camera);
    rig.Add<CameraGestures>(scene, *camera);
    scene.Lend<FrameRateChanger>(*rig.Add<FrameRateChanger>(scene));
    AddMatchPasses(rig);
    scene.Lend<ParticleSystemManager>(*root.Add<ParticleSystemManager>(scene));
    scene.Lend<SoldierSelection>(*root.Add<SoldierSelection>(scene));
    AddPeople(scene);
    scene.Lend<Buildings>(*root.Add<Buildings>(scene));
    ShowLargeEnemies(root);
    ShowShots(root);
    root.Add<Clearings>(scene);
    root.Add<TownStart>(scene);
    if (scene.Find<DemonstrationScript>()) root.Add<Demonstration>();

    ShowLand(scene);
    scene.Lend<DayAndNight>(*root.AddChild("day")->Add<DayAndNight>(scene));
    scene.Need<Templates>().Instantiate("sky", root);
    scene.Get<GuideSystem>();
    AddOverlayCanvas(root);
    root.Add<MatchPanels>();
    ShowBuildingHud(root);
    scene.Get<BuildingMenu>();
    scene.Lend<BuildingPlacement>(*root.AddChild("placing")->Add<BuildingPlacement>(scene));
    scene.Make<MapTaps>(scene);
    ShowAlerts(root);
    scene.Make<ResourceGains>(scene);
    scene.Make<RoomNews>(scene);
    AddGuide(root);
    root.Add<MatchSounds>(scene);
    scene.Need<SceneWorld>().systems.Add<SoundEffectPlaySystem>(scene);
    FollowSettings(scene);
}

}  // namespace

void DescribeMatchScene(Scenes& scenes) { scenes.Describe(MatchSceneName, Fill); }
