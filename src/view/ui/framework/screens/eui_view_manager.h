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

// Opens the screens of the menu, and the dialogs of every scene: one view of each class at most, and one panel.
// The app has one.
//
//     scope.Need<EUIViewManager>().Show<MailDetailView>("mail_detail_view", mail);
class EUIViewManager : public Owner {
public:
    explicit EUIViewManager(Scope& app);

    // Where screens stand unless they are given a parent: the scene's canvas, and without one the kept canvas.
    Object& PanelHolder();

    // A canvas that outlives the scenes, and lies in front of theirs.
    Object& KeptCanvas();

    // A panel, or else a view. The arguments are those of its Init.
    template <std::derived_from<EUIBaseView> T, typename... Arguments>
    Ref<T> Show(const std::string& key, Arguments&&... arguments) {
        const Ref<ScreenBase> screen =
            std::derived_from<T, EUIBasePanel> ? OpenPanel(key, {}) : OpenView(typeid(T), key, {});
        return FilledScreenAs<T>(screen, std::forward<Arguments>(arguments)...);
    }

    // Opens a view, in place of an open one of the same class.
    template <std::derived_from<EUIBaseView> T>
    Ref<T> ShowUIView(const std::string& key, Ref<Object> parent = {}) {
        return ScreenAs<T>(OpenView(typeid(T), key, parent));
    }

    // Opens a panel in place of the open one. If that is of the same template, it stays and is returned.
    template <std::derived_from<EUIBaseView> T>
    Ref<T> ShowUIPanel(const std::string& key, Ref<Object> parent = {}) {
        return ScreenAs<T>(OpenPanel(key, parent));
    }

    // The open view of exactly this class, or null.
    template <std::derived_from<EUIBaseView> T>
    Ref<T> GetVisibleUI() const {
        return ScreenAs<T>(_visibleViews.Find(typeid(T)));
    }
    Ref<EUIBaseView> GetTopPanel() const { return ScreenAs<EUIBaseView>(_viewStack.Top()); }
    Ref<EUIBaseView> GetFrontScreen() const { return ScreenAs<EUIBaseView>(_visibleViews.Top()); }  // The newest.
    bool HasOpenViewOrPanel() const { return !_visibleViews.IsEmpty() || !_viewStack.IsEmpty(); }

    void HideUI(EUIBaseView& screen) { screen.Close(); }
    template <std::derived_from<EUIBaseView> T>
    void HideUI() {
        _visibleViews.Close(typeid(T));
    }
    void HideAllUI() { _visibleViews.CloseAll(); }
    void Clear();  // When the player signs out, with the rewards that still wait.

    // These only forget a screen, which stays as it is.
    void HideUIView(std::type_index type) { _visibleViews.Remove(_visibleViews.Find(type)); }
    void PopPanel();

    // Asks the player something, in front of earlier questions, which wait for their own answers.
    //
    //     views.ShowConfirmView({.content = question, .confirmCall = [=] { ... }});
    Ref<NewConfirmView> ShowConfirmView(NewConfirmView::Question question, int buffer = 0);
    void ShowGameOverConfirmView(NewConfirmView::Question question);  // Behind it the town can be looked at.
    void ShowTipsViewBig(const std::string& text, std::function<void()> closeCallback = {});

    // Rewards are presented one after the other. Unknown items are not, and treasure boxes are to be opened instead.
    void ShowRewardFlyView(RewardFlyViewShowParam reward);
    Event<> OnTreasureBoxGiven;
    static constexpr float CardsFannedOut = 30, CardsOnOnePile = 0;  // From one card of an item to the next.
    void ShowGeneralReward(std::span<const int> itemIds, std::span<const int> counts,
                           float offsetStrength = CardsFannedOut);
    void CheckShowRewardFlyView();
    void HoldRewards(bool hold);  // They wait for the next menu.

    // Claims a reward behind the loading window, and presents what it was. Whatever closes meanwhile, it is shown once.
    // Whether there was one.
    Task<bool> PresentReward(Task<std::optional<GeneralReward>> claim, float offsetStrength = CardsFannedOut);
    Task<> RewardsShown();  // Done when none is presented or waits.

    // Counted, and each wait lasts `destroyTime` seconds at most. UILoadingScope does both.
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
    ScreenStack _visibleViews;  // The panel too.
    ScreenStack _viewStack;
    std::deque<RewardFlyViewShowParam> _rewardFlyQueue;
    Ref<RewardFlyViewBase> _rewardFlyView;
    bool _holdsRewards = false;
    LoadingWaits _waits;
};
