/*
 * Runs the buttons for soldier and research level-ups on a shared base. At a short interval the
 * base asks the derived button to Look at the match, and turns the answer into the button's state,
 * its bar and its animator flags. A click opens the level-up panel if enough is there, and
 * otherwise toggles a view of the cost. After a finished level-up, each button calls Restart so
 * that the next one counts as new.
 */
#include "view/hud/status/level_up_btns.h"

#include <algorithm>

#include "engine/time/frame_clock.h"
#include "sim/building/sent_orders.h"
#include "sim/core/data_util.h"
#include "sim/core/game_timer.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/level_up_requests.h"
#include "view/guide/guide_events.h"
#include "view/guide/guide_system.h"
#include "view/hud/building/resource_items.h"
#include "view/hud/stock/upgrade_cost_views.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/screens/ui_view_system.h"

void LevelUpBtn::Created() {
    GetObject().Get<Button>()->onClick.Listen(*this, [this] { Click(); });
    SetFlags(false, false);
}

void LevelUpBtn::Updated() {
    constexpr double UpdateInterval = 0.1;
    if (_updates.IsDue(GetScope().Need<FrameClock>().FixedTime(), UpdateInterval)) UpdateButtonState(false);
}

// Forgets the last state, so that having enough again at once counts as a change. The forced
// update also sets the flags when there is not enough.
void LevelUpBtn::Restart() {
    _active = _newInfoChecked = false;
    UpdateButtonState(true);
}

void LevelUpBtn::UpdateButtonState(bool forceUpdate) {
    const State state = Look();
    GetObject().Get<Button>()->SetInteractable(state.isAllowed, state.isAllowed ? "" : "该功能暂时无法使用");
    // Stored before the early returns below, since Click relies on `_active` in every state.
    const bool hasChanged = std::exchange(_active, state.isEnough) != state.isEnough;
    // Without a progress value the bar keeps its fill.
    if (state.progress) bar->DoFillAmount(*state.progress, 0.5f);
    GetObject().Get<UIAnimator>()->SetFlag("HasCards", state.isAllowed && state.isChoiceLeft);
    if (!state.isAllowed) return SetFlags(false, false);
    // A choice that is still open shows as ready, but without the mark for news, and OnChange is
    // not told.
    if (state.isChoiceLeft) return SetFlags(true, false);
    if (!hasChanged && !forceUpdate) return;
    // After the first click the mark for news stays off until Restart, even if the resources run
    // short and recover.
    SetFlags(state.isEnough, state.isEnough && !_newInfoChecked);
    OnChange(state.isEnough);
}

void LevelUpBtn::SetFlags(bool hasEnough, bool hasNewInfo) const {
    const Ref<UIAnimator> animator = GetObject().Get<UIAnimator>();
    animator->SetFlag("HasEnough", hasEnough);
    animator->SetFlag("HasNewInfo", hasNewInfo);
}

void LevelUpBtn::Click() {
    if (!_active) return ShowCost();
    _newInfoChecked = true;
    SetFlags(true, false);
    Open();
}

MatchView& LevelUpBtn::GetMatch() const { return GetScope().Need<MatchView>(); }

template <typename View>
void LevelUpBtn::ToggleView(const char* key) const {
    auto& views = GetScope().Need<UIViewSystem>();
    if (views.IsViewVisible<View>()) return views.HideUIView(typeid(View));
    views.Show<View>(key, RectTransform::Of(GetObject()));
}

void MilitaryBtn::Started() {
    const auto restart = [this] {
        // Look reads this stored cost on each refresh. It must be reloaded before Restart, which
        // calls Look at once.
        _cost = GetMatch().LevelUps().GetSoldierUpgradeCost().ToCost();
        Restart();
    };
    GetScope().Need<EventBus>().Listen<SOLDIER_LEVEL_UP_FINISH>(*this, restart);
    restart();
}

LevelUpBtn::State MilitaryBtn::Look() const {
    if (!GetScope().Get<GuideSystem>().CanDoSoldierLevelUp()) return {.progress = 0};
    const MatchView& match = GetMatch();
    const LevelUpContentDao* offer = match.Read<LevelUpModel>().GetSoldierLevelUpContent();
    // The offer is already paid, so the cost no longer matters and only the choice remains.
    if (offer && offer->paid) return {.isAllowed = true, .isChoiceLeft = true, .isEnough = true, .progress = 1};

    const auto& resources = match.Read<MatchTables>().Of(LocalPlayer).Get<ResourceConfig>();
    constexpr int DailyWeight = 10;
    int sum = 0, covered = 0;
    // Costs are negative counts, so subtracting them makes `sum` positive. Each resource covers at
    // most its own cost, so a surplus of one cannot make up for another. With weight 1, score 2
    // and count -5, `sum` grows by 10; having 3 covers 6, and having 8 covers 10.
    const auto count = [&](const ResourceKeyPair& cost, int weight, bool isPerDay) {
        const ResourceConfig* resource = resources.Find(cost.key);
        // An unknown resource scores 0 and so drops out of both sums.
        const int score = resource ? weight * resource->score : 0;
        sum -= score * cost.count;
        covered += std::clamp(score * GetAvailable(match, cost.key, isPerDay), 0, std::max(-score * cost.count, 0));
    };
    for (const ResourceKeyPair& cost : _cost.resources) count(cost, 1, false);
    for (const ResourceKeyPair& cost : _cost.upkeep) count(cost, DailyWeight, true);
    // SentOrders alone decides whether the player can pay; the sums only fill the bar. Covering 6
    // of 10 gives 0.6, and a cost without any score gives a full bar instead of a division by
    // zero.
    return {.isAllowed = true,
            .isEnough = match.Read<SentOrders>().CanPay(_cost),
            .progress = sum > 0 ? float(covered) / float(sum) : 1};
}

void MilitaryBtn::OnChange(bool isEnough) {
    const auto& events = GetScope().Need<EventBus>();
    if (!isEnough) return events.Dispatch<MILITARY_BTN_INACTIVE>();
    GetScope().Need<AudioManager>().Play("sfx_unlock");
    events.Dispatch<MILITARY_BTN_ACTIVE>();
}

void MilitaryBtn::Open() {
    // Open and ShowCost both write this note, so it is set whichever way the click goes.
    GetMatch().Notes().SetIntegerByKey("DID_CLICKED_MILITARY_BTN", 1);
    GetMatch().LevelUps().OpenSoldierLevelUpPanel();
}

void MilitaryBtn::ShowCost() {
    GetMatch().Notes().SetIntegerByKey("DID_CLICKED_MILITARY_BTN", 1);
    ToggleView<MilitaryResourceView>("military_resource_view");
}

void ResearchBtn::Started() {
    // No cost is stored here, so there is nothing to reload before Restart.
    GetScope().Need<EventBus>().Listen<LAB_LEVEL_UP_FINISH>(*this, [this] { Restart(); });
}

LevelUpBtn::State ResearchBtn::Look() const {
    if (!GetScope().Get<GuideSystem>().CanDoNormalLevelUp()) return {};
    const auto& levels = GetMatch().Read<LevelUpModel>();
    const int need = levels.NeedExp(levels.CurrentLevel());
    const bool isEnough = levels.IsAbleToUpgradeLevel();
    return {.isAllowed = true,
            .isChoiceLeft = isEnough && levels.GetLabLevelUpContent(),
            .isEnough = isEnough,
            .progress = need > 0 ? std::min(float(levels.CurrentExp()) / float(need), 1.0f) : 1};
}

void ResearchBtn::OnChange(bool isEnough) {
    constexpr std::string_view FirstTime = "FIRST_EXP_MAX_TIME";
    if (!isEnough) return;
    GetScope().Need<AudioManager>().Play("sfx_unlock");
    // The default of -1 means that no time is stored yet. A stored time from 0 up is kept, so
    // later level-ups do not overwrite the first.
    if (GetMatch().Read<DataUtil>().GetFloatByKey(FirstTime, -1) >= 0) return;
    GetMatch().Notes().SetFloatByKey(FirstTime, GetMatch().Read<GameTimer>().GetCurrentRealTime());
}

void ResearchBtn::Open() { GetMatch().LevelUps().OpenLabLevelUpPanel(); }

void ResearchBtn::ShowCost() { ToggleView<ResearchResourceView>("research_resource_view"); }
