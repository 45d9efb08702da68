#pragma once

#include <string>

#include "engine/base/scope.h"
#include "meta/windows/kit/view_manager.h"
#include "online/platform/kit/common_ui_util.h"
#include "view/ui/framework/screens/eui_base_view.h"

class EasyRealNameAgent;

// A window of the identity check that the player must answer before he goes on. Until then the check and the match are
// paused.
class RealNameQuestion : public EUIBaseView, public NavigationListener {
public:
    bool OnEvent(NavigationEvent /*event*/) override { return true; }  // By default, no key closes it.

    RECORD_OF_BASE(RealNameQuestion, EUIBaseView)
};

// Opens the windows of the identity check in front of any scene. Each window's template has the name of its class, and
// only one window of a class is open.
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
    void HideAll();  // Also closes the dialogs, without an answer.

    // For devices with navigation keys.
    bool RunNavigationEvent(NavigationEvent event) const { return _views.RunNavigationEvent(event); }

    // Sends away a player who may not play. Leaves the match for the scene that the settings name, or ends the game if
    // they name none.
    Task<> SendAway();

    // Rewrite the texts of the form and the rules before they are shown.
    UiTextHook FixVerifyRealNameViewTextEvent, FixRealNameGuideViewTextEvent;

private:
    Ref<ScreenBase> OpenView(const std::string& name);
    void PauseWhileAsking();
    void ArriveIn(const std::string& scene);

    Scope& _app;
    EasyRealNameAgent& _agent;
    ViewManager _views;
    OwnerRef _heldMatch;  // The scene whose match is paused from here.
    std::string _sentTo;
};
