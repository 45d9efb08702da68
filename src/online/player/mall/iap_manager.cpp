#include "online/player/mall/iap_manager.h"

#include <algorithm>

#include "engine/base/log.h"
#include "online/backend/backend_clients.h"
#include "online/player/calls/account_calls.h"
#include "online/player/mall/store.h"
#include "sim/data/tables/configurator.h"

IapManager::IapManager(Scope& account)
    : _calls(account.Get<AccountCalls>()),
      _store(account.Get<Store>()),
      _iapConfigList(account.Need<Configurator>().Get<IapConfig>().Rows()) {
    for (IapConfig& item : _iapConfigList) item.price = "暂无价格";
}

const IapConfig* IapManager::GetIapConfigByIapId(std::string_view iapId) const {
    const auto item = std::ranges::find(_iapConfigList, iapId, &IapConfig::iap_id);
    return item == _iapConfigList.end() ? nullptr : &*item;
}

Task<bool> IapManager::Purchase(std::string iapKey) {
    const auto granted = co_await _calls.Change(Hints::Shown, &UserPaymentClient::FakePurchaseAsync, iapKey);
    if (!granted.reply) {
        LogWarning("{} was not granted: {}", iapKey, EnumName(granted.error));
        co_return false;
    }
    co_await _store.FetchDataFromServer(Hints::Shown);
    OnIAPPurchased.Raise(iapKey);
    co_return true;
}
