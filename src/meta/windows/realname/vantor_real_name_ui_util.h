#pragma once

#include <string>

#include "engine/base/scope.h"
#include "meta/windows/kit/view_manager.h"
#include "online/platform/kit/common_ui_util.h"
#include "view/ui/framework/screens/eui_base_view.h"

class EasyRealNameAgent;

// A window of the identity check that the player has to answer before he goes on. Until then nothing is judged or
// counted, and a match stands still.
class RealNameQuestion : public EUIBaseView, public NavigationListener {
public:
    bool OnEvent(NavigationEvent /*event*/) override { return true; }  // No key closes it.

    RECORD_OF_BASE(RealNameQuestion, EUIBaseView)
};

// Opens the windows of the identity check in front of whatever scene there is, and has what they share. Each has a
// template of its class's name, and is there once. The app has one.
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
    void HideAll();  // With the dialogs, which end without an answer.

    // For a host whose device has keys that lead through windows.
    bool RunNavigationEvent(NavigationEvent event) const { return _views.RunNavigationEvent(event); }

    // Whoever may not play goes to the scene that the settings name, or out of the game. His town is saved before.
    Task<> SendAway();

    // Rewrite what the form and the rules say before they are shown.
    UiTextHook FixVerifyRealNameViewTextEvent, FixRealNameGuideViewTextEvent;

private:
    Ref<ScreenBase> OpenView(const std::string& name);
    void PauseWhileAsking();
    void ArriveIn(const std::string& scene);

    Scope& _app;
    EasyRealNameAgent& _agent;
    ViewManager _views;
    OwnerRef _heldMatch;  // The scene whose match stands still.
    std::string _sentTo;
};
