#pragma once

#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "online/payments/agents/store_order_cache.h"
#include "online/platform/agents/pay_agents.h"

// The agent of a store that reports each purchase again until it is consumed.
class GooglePlayPayAgent : public AndroidPayAgent, public ISdkRestore {
public:
    explicit GooglePlayPayAgent(AgentHost& hub);

    // The prices arrive in pieces and go into the catalogue. The task ends with the last piece or a failure.
    Task<ProductPrices> callGetMetaProductsInfo() override;
    void recvProductInfoSuccess(const std::string& arg) override;
    void recvProductInfoFail(const std::string& arg) override;
    void recvSdkNotInit(const std::string& arg);

    void recvPaySuccess(const std::string& arg) override;
    void callConfirmPaySuccess(const std::string& thirdPartyOrderId) override;
    void callConsumeChannelOrder(const std::string& thirdOrderId) override { callConfirmPaySuccess(thirdOrderId); }
    std::optional<ParamPay> ConvertArgToPurchaseInfo(const std::string& arg) override;

    // Returns earlier payments. The store sends them in pieces, and all waiting callers get the same list.
    Task<std::vector<ParamPay>> callGetHistoryOrders(std::string extra) override;
    void recvHistoryOrders(const std::string& orderList) override;
    void callSaveOrder2KeyChain(const std::vector<CacheOrderInfo>& orders) override { _cache.Add(orders); }

    void callRestoreAllUnConsumeProducts(const std::string& extra) override;
    void callRestoreOrder(const ParamPay&) override {}

    void callSetPandrelUserId(const std::string& userId) { Call("callSetPandrelUserId", userId); }
    void callSetPandrelPlayerId(const std::string& playerId) { Call("callSetPandrelPlayerId", playerId); }

    bool callHasFetchProductFinish() const { return Get<bool>("hasFetchProductFinish"); }
    bool callHasFetchPurchaseFinish() const { return Get<bool>("hasSendPurchaseFinish"); }
    void callSetHasFetchPurchaseFinish(bool finished) { Set("hasSendPurchaseFinish", finished); }

private:
    struct HistoryFetch {
        std::vector<ParamPay> resultOrderList;
        int needWaitPurchaseCount = std::numeric_limits<int>::max();  // Unknown until the store reports it.
    };

    ProductPrices KnownPrices() const;
    bool AddToCatalogue(const std::string& products) const;  // Returns whether these are the last products.

    const StoreOrderCache _cache;
    Event<ProductPrices> _prices;
    Event<std::vector<ParamPay>> _historyOrders;
    HistoryFetch _fetch;
};
