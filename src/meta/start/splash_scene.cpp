#include "meta/start/splash_scene.h"

#include "engine/base/guarded.h"
#include "engine/draw/camera.h"
#include "engine/draw/surroundings.h"
#include "engine/motion/tweens.h"
#include "engine/object/scenes.h"
#include "engine/screen/renderer.h"
#include "engine/template/templates.h"
#include "engine/ui/core/ui_tweens.h"
#include "meta/windows/realname/real_name_program.h"
#include "online/backend/services_start.h"
#include "online/loading/loading_manager.h"
#include "online/platform/bridge/notification_helper.h"

void SplashScene::Created() { coverImage->SetAlpha(0); }

void SplashScene::Started() {
    Scope& app = *GetScope().Parent();
    auto& scenes = app.Need<Scenes>();
    scenes.Prepare(StartSceneName);
    app.Get<NotificationHelper>().RemoveDivisionChangedNotification();
    UiTweens::Fade(*coverImage, targetAlpha, fadeDuration)
        .Delay(showTime)
        .Eased(EaseKind::InOutCubic)
        .OnComplete([&scenes] { scenes.Activate(); });
}

void DescribeSplashScene(Scenes& scenes) {
    scenes.Describe(SplashSceneName, [](Object& root) {
        Scope& app = *root.GetScope().Parent();
        // If this fails, the next scene tries again, and can tell the player.
        Guarded("The platform cannot start yet", [&] {
            StartPlatform(app);
            app.Get<RealNameProgram>().InitCommon();
        });
        root.GetScope().Make<Camera>().background = {0, 0, 0, 1};
        root.GetScope().Make<Surroundings>().shadowStrength = 0;
        // This scene has no 3D objects, so it needs no multisampling.
        app.Need<Renderer>().multisampling = false;
        root.GetScope().Need<Templates>().Instantiate("SplashCanvas", root);
    });
}
