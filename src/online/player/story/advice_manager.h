#pragma once

#include <vector>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/player/assets/item_data.h"
#include "sim/data/rows/buff_rows.h"

class AccountCalls;
class GamePaymentManager;
class ServerUtils;

// Advices are items that are used up by a run.
class AdviceManager : public Owner {
public:
    explicit AdviceManager(Scope& account);

    std::vector<ItemData> GetUserAdviceList() const;

    // Tells the backend which advices a run uses. If that fails, the player gets a message.
    Task<> SendUseBuffItem(std::vector<int> items);

private:
    AccountCalls& _calls;
    ServerUtils& _server;
    GamePaymentManager& _assets;
};

// Null if the item is not an advice.
const BuffConfig* GetAdviceBuffConfig(const Configurator& tables, const ItemData& item);
