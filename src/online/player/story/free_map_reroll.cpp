#include "online/player/story/free_map_reroll.h"

#include <algorithm>

#include "engine/files/preferences.h"
#include "online/accounts/session/player_key.h"
#include "online/backend/game_client.h"
#include "online/loading/loading_manager.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"

FreeMapReroll::FreeMapReroll(Scope& account)
    : _account(account),
      _preferences(account.Need<Preferences>()),
      _calls(account.Get<AccountCalls>()),
      _assets(account.Get<GamePaymentManager>()),
      _loading(account.Need<LoadingManager>()) {}

int FreeMapReroll::NextCost(int difficulty, int difficultyLevel) const {
    return IsPaid() ? 0 : Price(difficulty, difficultyLevel);
}

int FreeMapReroll::Price(int difficulty, int difficultyLevel) const {
    const std::vector<int>& costs = _account.Need<Configurator>().GetParameters().GAME_MAP_REROLL_COST;
    if (costs.empty()) return 0;
    const int times = _loading.GetFreeMapRerollTimes(difficulty, difficultyLevel);
    return costs[size_t(std::clamp(times, 0, int(costs.size()) - 1))];
}

Task<bool> FreeMapReroll::Pay(int difficulty, int difficultyLevel) {
    if (NextCost(difficulty, difficultyLevel) > 0) {
        if (!_payment || _payment->Done()) _payment = AskForPayment(difficulty, difficultyLevel);
        co_await *_payment;
    }
    co_return NextCost(difficulty, difficultyLevel) < 1;
}

// If the server does not answer, the player's coins show whether he has paid.
Task<> FreeMapReroll::AskForPayment(int difficulty, int difficultyLevel) {
    const int coinsLeft = _assets.Coin() - Price(difficulty, difficultyLevel);
    const bool isAsked = _calls.MayChange();
    const auto paid = co_await _calls.Change(Hints::Shown, &GameClient::ReRollFreeMapAsync,
                                             _loading.GetFreeMapRerollTimes(difficulty, difficultyLevel));
    if (paid.Succeeded()) {
        _assets.OnCoinChanged(paid.reply);
        SetPaid(true);
    } else if (isAsked && paid.error == ErrorKind::TEMPORARY_UNAVAILABLE) {
        co_await _calls.Settled();
        if (_assets.Coin() == coinsLeft) SetPaid(true);
    }
}

bool FreeMapReroll::Use(int difficulty, int difficultyLevel) {
    if (Price(difficulty, difficultyLevel) > 0) {
        if (!IsPaid()) return false;
        SetPaid(false);
    }
    const int times = _loading.GetFreeMapRerollTimes(difficulty, difficultyLevel);
    _loading.SetFreeMapRerollTimes(difficulty, difficultyLevel, times + 1);
    _loading.SetFreeMapSeed(difficulty, difficultyLevel, 0);
    return true;
}

bool FreeMapReroll::IsPaid() const { return _preferences.HasKey(PaidKey()); }

void FreeMapReroll::SetPaid(bool paid) const {
    paid ? _preferences.SetInt(PaidKey(), 1) : _preferences.Erase(PaidKey());
}

std::string FreeMapReroll::PaidKey() const { return PlayerKey(_account, "FREE_MAP_REROLL_PAID"); }
