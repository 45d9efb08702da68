#pragma once

#include <string>

#include "engine/base/scope.h"
#include "meta/windows/kit/view_manager.h"
#include "online/platform/kit/common_ui_util.h"
#include "view/ui/framework/screens/eui_base_view.h"

class EasyRealNameAgent;

// A window of the identity check that the player must answer before he goes on.
class RealNameQuestion : public EUIBaseView, public NavigationListener {
public:
    bool OnEvent(NavigationEvent /*event*/) override { return true; }  // By default, navigation keys do nothing.

    RECORD_OF_BASE(RealNameQuestion, EUIBaseView)
};

// Opens the windows of the identity check. A window's template has the name of its class.
class VantorRealNameUiUtil : public Owner {
public:
    explicit VantorRealNameUiUtil(Scope& app);

    Object& GetRealNameCanvas();

    // The open window of that class, or a new one.
    template <std::derived_from<EUIBaseView> T>
    Ref<T> GetView() {
        const Ref<T> open = FindView<T>();
        return open ? open : ScreenAs<T>(OpenView(std::string(T::RecordName())));
    }
    template <std::derived_from<EUIBaseView> T>
    Ref<T> FindView() const {
        return ScreenAs<T>(_views.ShowingViews.Find(typeid(T)));
    }
    template <std::derived_from<EUIBaseView> T>
    void HideView() {
        _views.ShowingViews.Close(typeid(T));
    }
    void HideAll();  // Also closes the dialogs on the same canvas, which then count as unanswered.

    // Not used by the game yet.
    bool RunNavigationEvent(NavigationEvent event) const { return _views.RunNavigationEvent(event); }

    // Sends away a player who may not play: to the scene that the settings name, or out of the game.
    Task<> SendAway();

    // These hooks can rewrite a window's text before it is shown.
    UiTextHook FixVerifyRealNameViewTextEvent, FixRealNameGuideViewTextEvent;

private:
    Ref<ScreenBase> OpenView(const std::string& name);
    void PauseWhileAsking();
    void ArriveIn(const std::string& scene);

    Scope& _app;
    EasyRealNameAgent& _agent;
    ViewManager _views;
    OwnerRef _heldMatch;  // The scene of the match that this object has paused.
    std::string _sentTo;
};
