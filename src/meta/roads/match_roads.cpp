#include "meta/roads/match_roads.h"

#include "engine/object/scenes.h"
#include "engine/task/main_thread.h"
#include "meta/roads/game_scene_born_anim.h"
#include "meta/roads/match_outcome.h"
#include "meta/roads/menu_scene_anim.h"
#include "online/loading/loading_manager.h"
#include "online/loading/match_transit.h"
#include "view/hud/building/hud_before_start.h"
#include "view/scenes/match_scene.h"

namespace {

// Opens the next scene, unless the player leaves this one meanwhile. Waits in real time, because a match with others
// also begins while the window is minimised.
Task<> LoadAfter(Scope& scene, float seconds, const char* next) {
    co_await scene.Need<MainThread>().Delay(seconds);
    auto& scenes = scene.Need<Scenes>();
    if (!scenes.IsChanging()) scenes.Load(next);  // It is changing if the player has just been signed out.
}

}  // namespace

MatchRoads::MatchRoads(Scope& app) : _app(app) {
    auto& events = app.Need<EventBus>();
    events.Listen<REQUEST_LOADING_SCENE>(*this, [this](const LoadingSceneRequest& request) { GoToLoading(request); });
    events.Listen<ON_SCENE_LOADED>(*this, [this](const SceneLoadedArg& scene) {
        _app.Need<MatchTransit>().isUnderWay = false;
        if (scene.name != MatchSceneName) return;
        Scope& match = _app.Need<Scenes>().Root().GetScope();
        if (match.Find<DemonstrationScript>()) return;
        GameSceneBornAnim::Create(match);
        match.Need<Scenes>().Root().Add<HudBeforeStart>();
        match.Get<MatchOutcome>();
    });
}

void MatchRoads::GoToLoading(const LoadingSceneRequest& request) {
    _app.Need<MatchTransit>().isUnderWay = true;
    const char* scene = request.isOnline ? LoadingSceneMatchedName : LoadingSceneName;
    const Ref<MenuSceneAnim> menu =
        request.withTransition ? _app.Need<Scenes>().Find<MenuSceneAnim>() : Ref<MenuSceneAnim>();
    const float delay = menu ? menu->GetTransitionDelayTime() : 0;
    if (menu) menu->CloseAnim();
    LoadAfter(_app.Need<Scenes>().Root().GetScope(), delay, scene);
}
