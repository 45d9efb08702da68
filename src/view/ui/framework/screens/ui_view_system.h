#pragma once

#include <deque>
#include <string>
#include <string_view>

#include "engine/time/beat.h"
#include "view/ui/framework/screens/screen_stack.h"
#include "view/ui/framework/screens/ui_view_base.h"

// The views of a match, at most one of each class:
//
//     scene.Need<UIViewSystem>().Show<NaturalResourceIntroView>("nr_resource_intro_view", name, description);
class UIViewSystem : public Component {
public:
    bool EnableAlertView = true;

    // Opens a view and passes the arguments to its Init. Null while the player builds.
    template <std::derived_from<UIViewBase> T, typename... Arguments>
    Ref<T> Show(const std::string& key, Arguments&&... arguments) {
        return FilledScreenAs<T>(Open(typeid(T), key, false, {}), std::forward<Arguments>(arguments)...);
    }

    // `forceShow` opens the view even while the player builds.
    template <std::derived_from<UIViewBase> T>
    Ref<T> ShowUIView(const std::string& key, bool forceShow = false, Ref<Object> viewHolder = {}) {
        return ScreenAs<T>(Open(typeid(T), key, forceShow, viewHolder));
    }

    // Whether a view of exactly this class is open.
    bool IsViewVisible(std::type_index viewType) const { return bool(_visibleViews.Find(viewType)); }
    template <std::derived_from<UIViewBase> T>
    bool IsViewVisible() const {
        return IsViewVisible(typeid(T));
    }

    void HideUIView(std::type_index viewType) { _visibleViews.Close(viewType); }
    void HideAllMutexUIView();

    // Hides most of the HUD, and lets only views with `forceShow` open. Each call needs its own ExitBuildUIState.
    void EnterBuildUIState();
    void ExitBuildUIState();
    bool IsInBuildOrModifyState() const { return _buildOrModifyStateCount > 0; }

    // Whether a view with `panelMutex` is open, such as a tip or a question to the player.
    bool IsPlayerAsked() const;

    // With `wait`, the alert appears after the earlier ones have closed.
    void ShowCommonAlertView(std::string message, bool wait = false);
    void ShowWarningAlertView(std::string_view message);

private:
    void Created() override;
    void Updated() override;

    Ref<ScreenBase> Open(std::type_index type, const std::string& key, bool forceShow, Ref<Object> viewHolder);
    void OpenCommonAlert(std::string_view message);

    ScreenStack _visibleViews;
    std::deque<std::string> _alertMessageQueue;
    Beat _alerts;
    int _buildOrModifyStateCount = 0;
};
