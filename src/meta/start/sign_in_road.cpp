#include "meta/start/sign_in_road.h"

#include "engine/files/preferences.h"
#include "engine/object/scenes.h"
#include "engine/task/waiting.h"
#include "meta/start/start_game_scene.h"
#include "online/accounts/session/account_state_manager.h"
#include "online/loading/loading_manager.h"
#include "online/platform/kit/common_ui_util.h"
#include "sim/core/consts.h"
#include "view/panels/settings/match_exit.h"
#include "view/scenes/match_scene.h"
#include "view/ui/framework/screens/eui_view_manager.h"

SignInRoad::SignInRoad(Scope& app) : _app(app) {
    auto& events = app.Get<SdkEvents>();
    events.AccountEnded.Listen(*this, [this] {
        const Scope& scene = _app.Need<Scenes>().Root().GetScope();
        if (!scene.Find<DemonstrationScript>()) GoBack();  // A match that plays itself needs no account.
    });
    events.OnShowPrivacyPolicy.Listen(*this, [&app] { StartGameScene::ShowPrivacyPolicyView(app); });
}

// Leads from any scene to the start scene. A signed-out player must agree to the terms again.
Task<> SignInRoad::GoBack() {
    _isWayBack = true;
    if (!_app.Need<AccountStateManager>().HasLoggedIn()) _app.Need<Preferences>().Erase(Consts::AgreePrivacyPolicyKey);
    auto& scenes = _app.Need<Scenes>();
    const Task<bool> leaving = scenes.Root().GetScope().Get<MatchExit>().Leave(MatchExit::MustLeave);
    co_await AnyOf(leaving);  // Unlike `co_await leaving`, doesn't throw if the match ends meanwhile.
    _app.Need<EUIViewManager>().Clear();
    scenes.Load(StartSceneName);
}
