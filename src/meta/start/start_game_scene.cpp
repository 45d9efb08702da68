#include "meta/start/start_game_scene.h"

#include <utility>

#include "engine/draw/camera.h"
#include "engine/draw/surroundings.h"
#include "engine/motion/tweens.h"
#include "engine/object/is_part_of.h"
#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/canvases.h"
#include "meta/lessons/lesson_roads.h"
#include "meta/screens/letters/announcement_view.h"
#include "meta/start/account_tasks.h"
#include "meta/start/service_tasks.h"
#include "meta/start/sign_in_road.h"
#include "meta/start/update_tasks.h"
#include "meta/windows/privacy/agreement_list_window.h"
#include "online/accounts/account_sdk.h"
#include "online/accounts/session/account_cache.h"
#include "online/loading/loading_manager.h"
#include "online/platform/bridge/game_helpers.h"
#include "online/platform/bridge/native_bridge.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/services/privacy/privacy_view_manager.h"
#include "online/services/service_core.h"
#include "view/settings/frame_rate_changer.h"
#include "view/settings/settings_util.h"
#include "view/ui/framework/screens/eui_view_manager.h"

void StartGameScene::Created() {
    Scope& app = *GetScope().Parent();
    const auto* bridge = app.Find<NativeBridge>();
    app.Need<SettingsUtil>().SupportVibrate = bridge && (bridge->IsAndroid() || bridge->IsIphone());
    for (const GameStartTasks& tasks :
         {ServiceTasks(app), UpdateTasks(app, WaitingHints), {AnnouncementTask(app), signIn->Row()}, AccountTasks(app)})
        taskSystem->gameStartTaskList.insert(taskSystem->gameStartTaskList.end(), tasks.begin(), tasks.end());
    taskSystem->onAllTaskFinished = [this] { ShowReady(true); };
    app.Get<CommonUiUtil>().RealNameQuit.Listen(
        *this, [&app] { Accounts::Cache::ClearSdkStateCache(app.Need<PandrelServiceCore>().Cache); });
    ShowReady(false);
    // After a sign-out, the steps before the sign-in need not run again.
    app.Need<SignInRoad>().IsWayBack() ? taskSystem->ResumeToTask(GameStartLoginTask::Key) : taskSystem->StartRun();
}

void StartGameScene::Started() { SceneAnim->BornAnim(); }

// Hides the waiting hints while a window waits for the player.
void StartGameScene::Updated() {
    if (WaitingHints->IsActive()) CanvasGroup::Of(*WaitingHints).alpha = IsPlayerAsked() ? 0 : 1;
}

bool StartGameScene::IsPlayerAsked() const {
    const auto& views = GetScope().Need<EUIViewManager>();
    if (views.IsWaiting()) return false;
    if (views.HasOpenViewOrPanel()) return true;
    const RectTransform& place = RectTransform::Of(*WaitingHints);
    const Ref<Object> front = GetScope().Need<Canvases>().Raycast(place.ToScreen(place.GetRect().Center()));
    return front && !IsPartOf(front, GetObject());
}

void StartGameScene::ShowReady(bool isReady) {
    WaitingHints->SetActive(!isReady);
    PressToContinueObject->SetActive(isReady);
    ClickArea->raycastTarget = isReady;
}

void StartGameScene::StartGame() {
    constexpr int64_t TapMilliseconds = 50, DepartureMilliseconds = 30;
    if (std::exchange(_isLoading, true)) return;
    GetScope().Need<VibrateHelper>().Vibrate(TapMilliseconds);
    SceneAnim->CloseAnim();
    GetScope().Need<AccountSdk>().HideUiView();  // The player can't sign out while the next scene loads.
    const auto leave = [this] {
        GetScope().Need<VibrateHelper>().Vibrate(DepartureMilliseconds);
        GetScope().Need<LessonRoads>().LeaveStart();
    };
    GetScope().Need<Tweens>().After(*this, StartSceneAnim::GetTransitionDelayTime(), leave).Unscaled();
}

void StartGameScene::ShowAnnounceView() { AnnouncementView::Show(GetScope()); }

void StartGameScene::ShowPrivacyPolicyView(Scope& scope) {
    constexpr int InFrontOfAll = 10000;
    if (scope.Need<PrivacyViewManager>().IsReadyFor("ShowPopWindow")) NewPrivacyWindow::Show(scope, InFrontOfAll);
}

void DescribeStartScene(Scenes& scenes) {
    scenes.Describe(StartSceneName, [](Object& root) {
        root.GetScope().Make<Camera>();
        root.GetScope().Make<Surroundings>().shadowStrength = 0;  // Nothing here throws a shadow.
        ApplyPictureQuality(root.GetScope());
        root.GetScope().Need<Templates>().Instantiate("StartCanvas", root);
    });
}
