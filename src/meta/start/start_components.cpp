#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/start/download_view.h"
#include "meta/start/splash_scene.h"
#include "meta/start/start_game_scene.h"

void RegisterStartScreens(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<DownloadView, GameStartLoginTask, GameStartTaskSystem, SplashScene, StartGameScene, StartSceneAnim>(
        components, handlers);
}
