/*
 * Opens screens from templates, tracks the open ones in two stacks, and presents rewards one at a
 * time. Make creates a screen under its parent, and the caller then pushes it. A panel goes on
 * both stacks, so code that drops one without closing it must remove it from both. Rewards wait in
 * a queue that CheckShowRewardFlyView serves when a reward is added, when the hold changes and
 * when the shown reward closes. If the panel holder is inactive at that time, the queue waits for
 * the next such call.
 */
#include "view/ui/framework/screens/eui_view_manager.h"

#include <algorithm>
#include <utility>

#include "engine/object/scenes.h"
#include "engine/task/main_thread.h"
#include "engine/template/templates.h"
#include "online/platform/kit/common_ui_util.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/match_view.h"
#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/framework/screens/tips_view_big.h"
#include "view/ui/framework/screens/ui_loading.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/framework/screens/unasked_screens.h"

EUIViewManager::EUIViewManager(Scope& app) : _app(app), _waits(app) {
    auto& requests = app.Get<CommonUiUtil>();
    requests.ShowLoadingAction.Listen(*this, [](const LoadingRequest& request) {
        UILoading::ShowLoadingWindow(*request.owner, request.destoryTime);
    });
    requests.HideLoadingAction.Listen(*this, [](const Ref<Object>& parent) {
        if (parent) UILoading::HideLoadingWindow(*parent);
    });
}

Object& EUIViewManager::PanelHolder() {
    const Ref<Canvas> canvas = CanvasUtil::GameCanvas(_app);
    return canvas ? canvas->GetObject() : KeptCanvas();
}

Object& EUIViewManager::KeptCanvas() {
    // Made at the first use, under the kept root, so that a change of scene does not take it away.
    if (!_keptCanvas) _keptCanvas = _app.Need<Templates>().Instantiate("KeptCanvas", _app.Need<Scenes>().KeptRoot());
    return *_keptCanvas;
}

void EUIViewManager::PopPanel() {
    // This must come first: once the panel has left _viewStack, Top no longer returns it, and it
    // would stay in _visibleViews.
    _visibleViews.Remove(_viewStack.Top());
    _viewStack.Remove(_viewStack.Top());
}

// Reuses the open view if it asks the same question. A question with an `unansweredCall` gets its own view.
Ref<NewConfirmView> EUIViewManager::ShowConfirmView(NewConfirmView::Question question, int buffer) {
    // Questions in a match and outside it use different templates of the same view.
    const bool inMatch = _app.Need<Scenes>().Root().GetScope().Find<MatchView>();
    Ref<NewConfirmView> view = GetVisibleUI<NewConfirmView>();
    if (view && !question.unansweredCall && view->textContent->Text() == question.content)
        view->ShowView(std::move(question));
    else
        view = Ask(inMatch ? "new_confirm_view" : "new_confirm_view_external", std::move(question));
    // Set for a reused view too, so the number belongs to the latest call.
    view->Buffer = buffer;
    return view;
}

void EUIViewManager::ShowGameOverConfirmView(NewConfirmView::Question question) {
    Ask("new_confirm_view", std::move(question))->ShowGameOverHideButton();
}

void EUIViewManager::ShowTipsViewBig(const std::string& text, std::function<void()> closeCallback) {
    const auto view = ShowUIView<TipsViewBig>("tips_view_big");
    view->Init(text);
    view->CloseCallBack = std::move(closeCallback);
}

void EUIViewManager::ShowRewardFlyView(RewardFlyViewShowParam reward) {
    const ItemConfig* item = _app.Need<Configurator>().Get<ItemConfig>().At(reward.ItemData.ItemId);
    // An item without a row in the configuration is dropped, and nothing is shown for it.
    if (!item) return;
    if (item->type == ItemType::TreasureBox) return OnTreasureBoxGiven.Raise();
    _rewardFlyQueue.push_back(std::move(reward));
    CheckShowRewardFlyView();
}

void EUIViewManager::ShowGeneralReward(std::span<const int> itemIds, std::span<const int> counts,
                                       float offsetStrength) {
    // Ids and counts are paired by place, and the shorter list decides: three ids with two counts
    // give two rewards.
    for (size_t place = 0; place < std::min(itemIds.size(), counts.size()); ++place) {
        ShowRewardFlyView({offsetStrength, {itemIds[place], counts[place]}});
    }
}

void EUIViewManager::Clear() {
    // The queue is emptied before the screens close. Otherwise, closing the shown reward would
    // make its listener present the next one.
    _rewardFlyQueue.clear();
    if (auto* unasked = _app.Find<UnaskedScreens>()) unasked->Clear();
    HideAllUI();
}

void EUIViewManager::HoldRewards(bool hold) {
    _holdsRewards = hold;
    // Shows the next reward at once when the hold ends. When it begins, this call does nothing,
    // and a reward that is already shown stays open.
    CheckShowRewardFlyView();
}

Task<bool> EUIViewManager::PresentReward(Task<std::optional<GeneralReward>> claim, float offsetStrength) {
    constexpr float LongestClaim = 30;  // In seconds. An earlier call to the server may delay the claim.
    std::optional<GeneralReward> reward;
    {
        // The inner block ends the loading scope before the reward is presented, so the two do not
        // overlap.
        const UILoadingScope loading(_app, LongestClaim);
        reward = co_await claim;
    }
    if (reward) ShowGeneralReward(reward->ItemList, reward->CountList, offsetStrength);
    co_return reward.has_value();
}

Task<> EUIViewManager::RewardsShown() {
    // Looks again after each Delay(0) instead of listening for an event. Held rewards stay in the
    // queue, so this does not end until they are released and shown, or cleared.
    while (!_rewardFlyQueue.empty() || (_rewardFlyView && !_rewardFlyView->IsClosed()))
        co_await _app.Need<MainThread>().Delay(0);
}

void EUIViewManager::CheckShowRewardFlyView() {
    // A reward that is still open keeps the others waiting. Its close listener calls this method
    // again, which is how the queue moves on.
    if (_holdsRewards || _rewardFlyQueue.empty() || (_rewardFlyView && !_rewardFlyView->IsClosed())) return;
    if (!PanelHolder().IsActive()) return;  // The scene is ending, so the rewards wait.
    const RewardFlyViewShowParam reward = std::move(_rewardFlyQueue.front());
    _rewardFlyQueue.pop_front();

    _rewardFlyView = ScreenAs<RewardFlyViewBase>(Make("reward_fly_view", {}));
    // In this list, HideAllUI finds the reward and closes it with the other screens.
    _visibleViews.Push(*_rewardFlyView);
    // The listener keeps its own copy of the reward, because the queue no longer has it. It is
    // attached before Init, so that a close during Init is noticed too.
    _rewardFlyView->OnCloseAction.Listen(*this, [this, reward] {
        // If the scene ends first, a later scene shows the reward again. A treasure box's rewards are left out, because
        // BoxOpener shows them again.
        const bool isOfABox = reward.OnEnd || reward.OnBeforeDie || reward.OnSkip;
        // The reward returns to the front to keep its turn. While the holder is inactive, the
        // check below leaves it in the queue.
        if (!isOfABox && !PanelHolder().IsActive()) _rewardFlyQueue.push_front(reward);
        CheckShowRewardFlyView();
    });
    _rewardFlyView->Init(reward);
}

EUIBaseView& EUIViewManager::Make(const std::string& key, Ref<Object> parent) {
    // An empty parent stands for the panel holder. The template must exist and have an EUIBaseView
    // on its top object, because the result is used without a check.
    return *_app.Need<Templates>().Instantiate(key, parent ? *parent : PanelHolder())->Get<EUIBaseView>();
}

Ref<NewConfirmView> EUIViewManager::Ask(const std::string& key, NewConfirmView::Question question) {
    const auto view = ScreenAs<NewConfirmView>(Make(key, {}));
    _visibleViews.Push(*view);
    view->ShowView(std::move(question));
    return view;
}

Ref<ScreenBase> EUIViewManager::OpenView(std::type_index type, const std::string& key, Ref<Object> parent) {
    _visibleViews.Close(type);
    EUIBaseView& view = Make(key, parent);
    _visibleViews.Close(type);  // Closing the old view may have opened another one.
    // Pushed after both calls of Close, which would otherwise close the new view as well.
    _visibleViews.Push(view, type);
    return view;
}

Ref<ScreenBase> EUIViewManager::OpenPanel(const std::string& key, Ref<Object> parent) {
    // The same key means the same template, so the open panel is kept instead of being closed and
    // built again.
    if (const Ref<EUIBaseView> top = GetTopPanel(); top && top->Key == key) return top;
    _viewStack.CloseAll();
    EUIBaseView& panel = Make(key, parent);
    // Without the key, the check at the top could not recognise this panel the next time.
    panel.Key = key;
    _viewStack.CloseAll();  // Closing the old panel may have opened another one.
    _viewStack.Push(panel);
    _visibleViews.Push(panel);
    return panel;
}
