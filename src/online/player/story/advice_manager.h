#pragma once

#include <vector>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/player/assets/item_data.h"
#include "sim/data/rows/buff_rows.h"

class AccountCalls;
class GamePaymentManager;
class ServerUtils;

// Advices are items that a run uses up. Each stands for a buff between types of buildings.
class AdviceManager : public Owner {
public:
    explicit AdviceManager(Scope& account);

    std::vector<ItemData> GetUserAdviceList() const;

    // Done when the backend has answered. Should it fail, the player is told, and his run begins all the same.
    Task<> SendUseBuffItem(std::vector<int> items);

private:
    AccountCalls& _calls;
    ServerUtils& _server;
    GamePaymentManager& _assets;
};

// Null for an item that is no advice.
const BuffConfig* GetAdviceBuffConfig(const Configurator& tables, const ItemData& item);
