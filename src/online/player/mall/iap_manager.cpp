/*
 * Lists the items for sale and has the backend grant them. Purchase first notes the item in
 * `_boughtSinceFetch`, then fetches the store's data and at last raises the event, so IsBought is
 * already up to date for listeners.
 */
#include "online/player/mall/iap_manager.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/text/strings.h"
#include "online/backend/user_payment_client.h"
#include "online/player/calls/account_calls.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/mall/store.h"
#include "sim/data/tables/configurator.h"

IapManager::IapManager(Scope& account)
    : _account(account),
      _calls(account.Get<AccountCalls>()),
      _store(account.Get<Store>()),
      _iapConfigList(account.Need<Configurator>().Get<IapConfig>().Rows()) {
    // Changes only this object's copy of the rows, not the table.
    for (IapConfig& item : _iapConfigList) item.price = "暂无价格";
}

const IapConfig* IapManager::GetIapConfigByIapId(std::string_view iapId) const {
    const auto item = std::ranges::find(_iapConfigList, iapId, &IapConfig::iap_id);
    return item == _iapConfigList.end() ? nullptr : &*item;
}

bool IapManager::IsBought(const IapConfig& item) const {
    if (item.consumable || item.diamond_value <= 0) return false;
    const std::string bought = _account.Need<UserRemoteDataUtils>().GetString(UserRemoteDataUtils::Key::BOUGHT_ONCE);
    // Compares whole ids between the semicolons, so a bought `pack10` does not make `pack1` count
    // as bought.
    return _boughtSinceFetch.contains(item.iap_id) || std::ranges::count(Miscs::Split(bought, ';'), item.iap_id) > 0;
}

Task<bool> IapManager::Purchase(std::string iapKey) {
    const auto granted = co_await _calls.Change(Hints::Shown, &UserPaymentClient::FakePurchaseAsync, iapKey);
    const bool isSoldOut = granted.error == ErrorKind::IAP_ALREADY_PURCHASED;
    // An item that was already purchased is noted too, although Purchase then returns false
    // because nothing new was granted.
    if (granted.reply || isSoldOut) _boughtSinceFetch.insert(iapKey);
    if (!granted.reply) {
        LogWarning("{} was not granted: {}", iapKey, EnumName(granted.error));
        co_return false;
    }
    const bool hasArrived = co_await _store.FetchDataFromServer(Hints::Shown);
    // The grant stands even if this fetch fails, so the event is still raised and the result stays
    // true.
    if (!hasArrived) _calls.Doubt();
    OnIAPPurchased.Raise(iapKey);
    co_return true;
}
