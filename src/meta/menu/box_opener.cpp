/*
 * Opens waiting treasure boxes one at a time when the screen allows it. The base class calls Show
 * after account changes, which sets `_isDue`. Twice a second Updated checks the lock, the front
 * screen and running calls, then starts Open, which shows an unseen result or opens the next box.
 * `_isDue` stays set until Open finds nothing more.
 */
#include "meta/menu/box_opener.h"

#include "engine/event/event_bus.h"
#include "engine/time/frame_clock.h"
#include "online/player/assets/difficulty_manager.h"
#include "online/player/calls/account_calls.h"
#include "online/player/match_player.h"
#include "online/player/rewards/treasure_boxes.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/screen_events.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/widgets/menu_news.h"

void BoxOpener::Created() {
    auto& events = GetScope().Need<EventBus>();
    events.Listen<LOCK_OPEN_TREASURE_BOX>(*this, [this] { _openTreasureBoxLock.SetLocked(true); });
    events.Listen<RELEASE_OPEN_TREASURE_BOX_LOCK>(*this, [this] { _openTreasureBoxLock.SetLocked(false); });
    GetScope().Need<EUIViewManager>().OnTreasureBoxGiven.Listen(*this, [this] { _isAskedFor = true; });
    if (auto* boxes = PlayerScope(GetScope()).Find<TreasureBoxes>()) boxes->OnMenuEntered();
}

void BoxOpener::Updated() {
    constexpr double UpdateInterval = 0.5;
    // Must run on every path, since it calls Show and so sets `_isDue`.
    AccountDisplay::Updated();
    if (!_updates.IsDue(GetScope().Need<FrameClock>().Time(), UpdateInterval)) return;
    const auto& views = GetScope().Need<EUIViewManager>();
    Scope& player = PlayerScope(GetScope());
    auto* boxes = player.Find<TreasureBoxes>();
    if (!boxes || IsLocked()) return;
    if (!views.HasOpenViewOrPanel()) player.Need<DifficultyManager>().CheckShowNewDifficultyUnlock();
    if (!_isDue || !MayCover(views) || views.IsWaiting()) return;
    // The last opening must be done, because the assignment below would replace a task that is
    // still running.
    if ((_opening && !_opening->Done()) || !player.Need<AccountCalls>().MayChange()) return;
    _opening = Open(*boxes);
}

bool BoxOpener::MayCover(const EUIViewManager& views) const {
    const Ref<EUIBaseView> page = views.GetTopPanel();
    // The top page must itself be the front screen, so nothing may lie over it. With no page, both
    // are null and any box may open. Over a page, only a box just given may.
    return views.GetFrontScreen() == page && (!page || _isAskedFor);
}

Task<> BoxOpener::Open(TreasureBoxes& boxes) {
    constexpr float LongestOpening = 10;
    const auto unseen = boxes.GetUnseenResult();
    const std::optional<Guid> waiting = boxes.GetBoxToOpenUnasked();
    _isDue = unseen || waiting;  // After each box, looks for another one.
    // Keeps the permission while boxes remain and drops it after the last. Both flags are set
    // before the await, so a change that arrives during the opening can set `_isDue` again.
    _isAskedFor &= _isDue;
    if (unseen) co_return void(MenuBus(GetScope()).Ask<SHOW_OPENED_BOX>({*unseen, true}));
    if (!waiting) co_return;
    const UILoadingScope loading(GetScope(), LongestOpening);
    const auto opened = co_await boxes.OpenTreasureBox(*waiting, OpenTreasureBoxType::Default);
    // Without a result nothing is shown, but `_isDue` is still set, so a later check looks again.
    if (opened) MenuBus(GetScope()).Ask<SHOW_OPENED_BOX>({*opened});
}
