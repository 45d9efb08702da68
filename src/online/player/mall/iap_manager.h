#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "engine/task/task.h"
#include "sim/data/rows/account_rows.h"

class AccountCalls;
class ServerUtils;
class Store;

// In-app purchases without payment: the backend grants the items for free.
class IapManager : public Owner {
public:
    static constexpr std::string_view IAPBattlePass0 = "com.pandrel.vellaro.battlepass0";
    static constexpr std::string_view IAPFirstPass0 = "com.pandrel.vellaro.firstpass0";

    explicit IapManager(Scope& account);

    // The items. Each `price` is the key of a translated text.
    const std::vector<IapConfig>& GetIapList() const { return _iapConfigList; }
    const IapConfig* GetIapConfigByIapId(std::string_view iapId) const;

    // Whether the player has already bought an item that is sold only once. Always false for passes.
    bool IsBought(const IapConfig& item) const;

    // Buys the item. Returns whether the backend has granted it.
    Task<bool> Purchase(std::string iapKey);
    Event<std::string> OnIAPPurchased;

private:
    Scope& _account;
    AccountCalls& _calls;
    Store& _store;
    std::vector<IapConfig> _iapConfigList;
    std::set<std::string> _boughtSinceFetch;  // Bought items that the fetched values may not contain yet.
};
