#include "online/player/story/advice_manager.h"

#include "engine/text/numbers.h"
#include "online/backend/user_payment_client.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"

AdviceManager::AdviceManager(Scope& account)
    : _calls(account.Get<AccountCalls>()),
      _server(account.Need<ServerUtils>()),
      _assets(account.Get<GamePaymentManager>()) {}

std::vector<ItemData> AdviceManager::GetUserAdviceList() const { return _assets.GetItemsByType(ItemType::Advice); }

Task<> AdviceManager::SendUseBuffItem(std::vector<int> items) {
    if (items.empty()) co_return;
    std::vector<ItemUseData> uses;
    for (int item : items) uses.push_back({item, 1});
    const auto used = co_await _calls.Change(Hints::Hidden, &UserPaymentClient::UseItemsAsync, uses);
    used.Succeeded() ? _assets.UnpackItemChange(used.reply) : _server.Tell("请求发生错误");
}

const BuffConfig* GetAdviceBuffConfig(const Configurator& tables, const ItemData& item) {
    const ItemConfig* row = tables.Get<ItemConfig>().At(item.ItemId);
    int place = 0;
    const bool isAdvice = row && row->type == ItemType::Advice && TypeParse::TryParse(row->detailed_key, place);
    return isAdvice ? tables.Get<BuffConfig>().At(place) : nullptr;
}
