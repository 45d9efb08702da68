/*
 * Refreshes account displays by comparing counters instead of handling each event. AccountChanges
 * adds one for every event it listens to, and AccountDisplay::Updated calls Show when the count or
 * the account differs from what it showed last.
 */
#include "meta/menu/account_display.h"

#include "online/backend/game_client_event.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/mall/store.h"
#include "online/player/match_player.h"

AccountChanges::AccountChanges(Scope& player) {
    // Accepts events with any arguments and ignores them, since only the fact of a change matters.
    const auto count = [this](auto&... events) { (events.Listen(*this, [this](auto&&...) { ++_count; }), ...); };
    if (auto* events = player.Find<GameClientEvent>()) {
        count(events->OnUserInfoChanged, events->OnUserDivisionInfoChanged, events->OnUserLevelInfoChanged,
              events->OnCardUpgraded, events->OnItemChanged, events->OnCardChanged, events->OnTreasureBoxChanged,
              events->OnAttendanceDataChanged, events->OnUserBattlePassInfoChanged, events->OnAchievementChanged,
              events->OnBeginnerTaskChanged, events->OnAcceptMailAttachment, events->OnGetMails);
    }
    if (auto* assets = player.Find<GamePaymentManager>()) count(assets->OnUserCoinAndDiamondChanged);
    if (auto* store = player.Find<Store>()) count(store->OnDailyStoreItemBought);
}

void AccountDisplay::Updated() {
    Scope& player = PlayerScope(GetScope());
    const auto& changes = player.Get<AccountChanges>();
    // The count alone is not enough: two accounts may both stand at 4.
    if (_changes == &changes && _shown == changes.Count()) return;
    _changes = &changes;
    // Stored before Show, so an event raised inside Show leads to another call at the next update.
    // Several events between two updates lead to one call.
    _shown = changes.Count();
    Show(player);
}
