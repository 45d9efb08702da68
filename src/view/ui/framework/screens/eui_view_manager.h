#pragma once

#include <deque>
#include <optional>
#include <span>
#include <string>

#include "engine/task/task.h"
#include "online/backend/asset_messages.h"
#include "view/ui/framework/screens/loading_waits.h"
#include "view/ui/framework/screens/new_confirm_view.h"
#include "view/ui/framework/screens/reward_fly_view_base.h"
#include "view/ui/framework/screens/screen_stack.h"

// Opens the screens of the menu, and dialogs in every scene:
//
//     scope.Need<EUIViewManager>().Show<DifficultyInfoView>("difficulty_info_view", difficulty);
class EUIViewManager : public Owner {
public:
    explicit EUIViewManager(Scope& app);

    // The default parent of screens: the scene's canvas, or the kept canvas if the scene has none.
    Object& PanelHolder();

    // A canvas that outlives the scenes, and is in front of the scene's own canvas.
    Object& KeptCanvas();

    // Opens a panel or a view, and passes the arguments to its Init.
    template <std::derived_from<EUIBaseView> T, typename... Arguments>
    Ref<T> Show(const std::string& key, Arguments&&... arguments) {
        const Ref<ScreenBase> screen =
            std::derived_from<T, EUIBasePanel> ? OpenPanel(key, {}) : OpenView(typeid(T), key, {});
        return FilledScreenAs<T>(screen, std::forward<Arguments>(arguments)...);
    }

    // Opens a view. It replaces an open view of the same `T`.
    template <std::derived_from<EUIBaseView> T>
    Ref<T> ShowUIView(const std::string& key, Ref<Object> parent = {}) {
        return ScreenAs<T>(OpenView(typeid(T), key, parent));
    }

    // Opens a panel in place of the open one. An open panel of the same template stays open and is returned.
    template <std::derived_from<EUIBaseView> T>
    Ref<T> ShowUIPanel(const std::string& key, Ref<Object> parent = {}) {
        return ScreenAs<T>(OpenPanel(key, parent));
    }

    // The open view that was shown as a `T`, or null.
    template <std::derived_from<EUIBaseView> T>
    Ref<T> GetVisibleUI() const {
        return ScreenAs<T>(_visibleViews.Find(typeid(T)));
    }
    Ref<EUIBaseView> GetTopPanel() const { return ScreenAs<EUIBaseView>(_viewStack.Top()); }
    // The newest open view or panel, or null.
    Ref<EUIBaseView> GetFrontScreen() const { return ScreenAs<EUIBaseView>(_visibleViews.Top()); }
    bool HasOpenViewOrPanel() const { return !_visibleViews.IsEmpty() || !_viewStack.IsEmpty(); }

    void HideUI(EUIBaseView& screen) { screen.Close(); }
    template <std::derived_from<EUIBaseView> T>
    void HideUI() {
        _visibleViews.Close(typeid(T));
    }
    void HideAllUI() { _visibleViews.CloseAll(); }
    void Clear();  // Closes all screens, and drops the rewards and screens that wait.

    // These remove a screen from the lists, but do not close it.
    void HideUIView(std::type_index type) { _visibleViews.Remove(_visibleViews.Find(type)); }
    void PopPanel();

    // Asks the player a question. Other questions stay open.
    Ref<NewConfirmView> ShowConfirmView(NewConfirmView::Question question, int buffer = 0);
    void ShowGameOverConfirmView(NewConfirmView::Question question);  // With a button that shows the town.
    void ShowTipsViewBig(const std::string& text, std::function<void()> closeCallback = {});

    // Presents a reward after those that already wait. For a treasure box, only raises OnTreasureBoxGiven.
    void ShowRewardFlyView(RewardFlyViewShowParam reward);
    Event<> OnTreasureBoxGiven;
    static constexpr float CardsFannedOut = 30, CardsOnOnePile = 0;  // The distance between the copies of one item.
    void ShowGeneralReward(std::span<const int> itemIds, std::span<const int> counts,
                           float offsetStrength = CardsFannedOut);
    void CheckShowRewardFlyView();
    void HoldRewards(bool hold);  // While `hold` is true, rewards wait.

    // Claims a reward while the loading window is shown, and then presents it. False if there was none.
    Task<bool> PresentReward(Task<std::optional<GeneralReward>> claim, float offsetStrength = CardsFannedOut);
    Task<> RewardsShown();  // Ends when no reward is shown or waiting.

    // Each call begins a wait of at most `destroyTime` seconds. The window closes after the last wait.
    void ShowLoadingWindow(float destroyTime, const OwnerRef& waiter = {}) {
        _waits.Begin(waiter, destroyTime, PanelHolder());
    }
    void HideLoadingWindow(const OwnerRef& waiter = {}) { _waits.End(waiter); }
    bool IsWaiting() const { return _waits.IsAnyLeft(); }

private:
    EUIBaseView& Make(const std::string& key, Ref<Object> parent);
    Ref<NewConfirmView> Ask(const std::string& key, NewConfirmView::Question question);
    Ref<ScreenBase> OpenView(std::type_index type, const std::string& key, Ref<Object> parent);
    Ref<ScreenBase> OpenPanel(const std::string& key, Ref<Object> parent);

    Scope& _app;
    Ref<Object> _keptCanvas;
    ScreenStack _visibleViews;  // Also contains the panel in _viewStack.
    ScreenStack _viewStack;
    std::deque<RewardFlyViewShowParam> _rewardFlyQueue;
    Ref<RewardFlyViewBase> _rewardFlyView;
    bool _holdsRewards = false;
    LoadingWaits _waits;
};
