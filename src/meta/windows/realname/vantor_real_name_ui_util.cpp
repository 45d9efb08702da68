#include "meta/windows/realname/vantor_real_name_ui_util.h"

#include <algorithm>
#include <utility>

#include "engine/object/scenes.h"
#include "engine/task/waiting.h"
#include "engine/template/templates.h"
#include "meta/windows/kit/ui_window_dialog.h"
#include "online/realname/engine/easy_real_name_agent.h"
#include "sim/match/match_view.h"
#include "view/panels/settings/match_exit.h"
#include "view/ui/framework/screens/eui_view_manager.h"

VantorRealNameUiUtil::VantorRealNameUiUtil(Scope& app) : _app(app), _agent(app.Get<EasyRealNameAgent>()) {
    app.Need<EventBus>().Listen<ON_SCENE_LOADED>(*this, [this](const SceneLoadedArg& loaded) {
        PauseWhileAsking();
        ArriveIn(loaded.name);
    });
    _agent.AskingEvent.Listen(*this, [this] { PauseWhileAsking(); });
}

Object& VantorRealNameUiUtil::GetRealNameCanvas() { return _app.Need<EUIViewManager>().KeptCanvas(); }

void VantorRealNameUiUtil::HideAll() {
    _views.ShowingViews.CloseAll();
    for (const Ref<UIWindowDialog>& dialog : GetRealNameCanvas().GetAllWithin<UIWindowDialog>()) dialog->Close();
}

Ref<ScreenBase> VantorRealNameUiUtil::OpenView(const std::string& name) {
    const auto view = _app.Need<Templates>().Instantiate(name, GetRealNameCanvas())->Get<EUIBaseView>();
    _views.ShowingViews.Push(*view);
    view->OnCloseAction.Listen(*this, [this] { PauseWhileAsking(); });
    PauseWhileAsking();
    return view;
}

// Pauses the match and the counting of the playing time while a question is open.
void VantorRealNameUiUtil::PauseWhileAsking() {
    const bool isAsking = _agent.IsAsking() || std::ranges::any_of(_views.ShowingViews.All(), [](const auto& view) {
                              return bool(ScreenAs<RealNameQuestion>(view));
                          });
    isAsking ? _agent.PauseLogic(*this) : _agent.ResumeLogic(*this);

    Scope& scene = _app.Need<Scenes>().Root().GetScope();
    auto* match = scene.Find<MatchView>();
    if (!match || isAsking == (_heldMatch == OwnerRef(scene))) return;
    isAsking ? match->LockPause() : match->UnlockPause();
    _heldMatch = isAsking ? OwnerRef(scene) : OwnerRef();
}

Task<> VantorRealNameUiUtil::SendAway() {
    const std::string destination = _app.Get<RealNameSettings>().Config().AdditionGotoSceneName;
    if (destination.empty()) co_return _agent.AdditionGotoSceneOrQuit();
    auto& scenes = _app.Need<Scenes>();
    Scope& scene = scenes.Root().GetScope();
    _agent.PauseLogic(scene);
    if (scenes.Name() == destination) co_return;
    _sentTo = destination;
    const Task<bool> leaving = scene.Get<MatchExit>().Leave(MatchExit::MustLeave);
    co_await AnyOf(leaving);  // Unlike `co_await leaving`, doesn't throw if the match ends.
    _agent.AdditionGotoSceneOrQuit();
}

// If this is the scene to which the player was sent away, pauses the check of his playing time until he leaves it.
void VantorRealNameUiUtil::ArriveIn(const std::string& scene) {
    if (std::exchange(_sentTo, "") == scene) _agent.PauseLogic(_app.Need<Scenes>().Root().GetScope());
}
