#include "online/player/story/free_map_reroll.h"

#include <algorithm>
#include <utility>

#include "engine/task/waiting.h"
#include "online/backend/game_client.h"
#include "online/loading/loading_manager.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"

FreeMapReroll::FreeMapReroll(Scope& account)
    : _account(account),
      _mainThread(account.Need<MainThread>()),
      _calls(account.Get<AccountCalls>()),
      _assets(account.Get<GamePaymentManager>()),
      _loading(account.Need<LoadingManager>()) {}

int FreeMapReroll::NextCost(int difficulty, int difficultyLevel) const {
    const std::vector<int>& costs = _account.Need<Configurator>().GetParameters().GAME_MAP_REROLL_COST;
    if (_isPaid || costs.empty()) return 0;
    const int times = _loading.GetFreeMapRerollTimes(difficulty, difficultyLevel);
    return costs[size_t(std::clamp(times, 0, int(costs.size()) - 1))];
}

Task<bool> FreeMapReroll::Pay(int difficulty, int difficultyLevel) {
    constexpr double LongestWait = 10;  // Seconds.
    const int cost = NextCost(difficulty, difficultyLevel), coinsBefore = _assets.Coin();
    if (cost < 1) {
        _isPaid = false;
        co_return true;
    }
    const auto paid = co_await _calls.Change(Hints::Shown, &GameClient::ReRollFreeMapAsync,
                                             _loading.GetFreeMapRerollTimes(difficulty, difficultyLevel));
    if (paid.Succeeded()) _assets.OnCoinChanged(paid.reply);
    if (paid.error != ErrorKind::TEMPORARY_UNAVAILABLE) co_return paid.Succeeded();

    const Task<> noticed = NoticePayment(coinsBefore, cost);
    co_await AnyOf(noticed, _mainThread.Delay(LongestWait));
    co_return std::exchange(_isPaid, false);
}

// When the price is gone, the call was made after all.
Task<> FreeMapReroll::NoticePayment(int coinsBefore, int cost) {
    co_await _calls.Settled();
    _isPaid |= _assets.Coin() == coinsBefore - cost;
}
