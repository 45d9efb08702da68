/*
 * Translates between the game's payment calls and the store's JSON messages. Requests for prices
 * and earlier payments start a fetch and then wait on an event, which the recv methods raise when
 * the last piece arrives or the fetch fails. Products end with an entry marked isFinish, while the
 * list of orders ends when it reaches a count sent by the store. Prices pass through the shared
 * StoreManagerIAP catalogue, and orders collect in _fetch. Each failure path must raise the event
 * too, or the waiting tasks would never finish.
 */
#include "online/payments/agents/google_play_pay_agent.h"

#include <cmath>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/text/numbers.h"
#include "online/platform/kit/storage/json_helper.h"
#include "online/platform/kit/storage/json_text.h"

namespace {

// Can arrive in place of a JSON list, so it must be compared before parsing.
constexpr const char* NoNewProduct = "no new product to request";

struct GoogleSkuMeta {
    std::string localizedTitle, isoCurrencyCode;
    double localizedPrice = 0;
    RECORD(GoogleSkuMeta, localizedTitle, isoCurrencyCode, localizedPrice)
};

struct GoogleSkuInfo {
    std::string id;
    std::optional<GoogleSkuMeta> metadata;
    bool isFinish = false;  // Marks the end of the list: not a product.
    RECORD(GoogleSkuInfo, id, metadata, isFinish)
};

struct GoogleOrder {
    // An entry with this `orderId` is not an order. Its `extra` is the total number of orders.
    static constexpr const char* EndMark = "-1";

    RawJson orderId, productId, purchaseToken, channelOrderId, extra;
    RECORD(GoogleOrder, orderId, productId, purchaseToken, channelOrderId, extra)

    ParamPay ToParamPay() const {
        return {TextOfJson(orderId),        TextOfJson(productId), TextOfJson(purchaseToken),
                TextOfJson(channelOrderId), TextOfJson(extra),     {}};
    }
};

ProductPrices NoPrices() {
    ProductPrices none;
    // Gives the result an empty list instead of none; KnownPrices relies on this when it adds to
    // Data.
    none.Data.emplace();
    return none;
}

// Rounds to millionths, the store's unit, then down to hundredths. 0 for an invalid price.
int HundredthsOf(double price) {
    constexpr double Millionths = 1e6;
    // Written as a negated condition so that NaN also gives 0. The upper bound keeps the
    // hundredths within an int.
    if (!(price > 0 && price < std::numeric_limits<int>::max() / 100)) return 0;
    // Rounding first absorbs binary fractions: 4.35 becomes 4350000 and then 435, whereas cutting
    // off 4.35 * 100 would give 434. Further digits are cut: 0.999999 gives 99.
    return int(std::llround(price * Millionths) / 10'000);
}

}  // namespace

GooglePlayPayAgent::GooglePlayPayAgent(AgentHost& hub) : AndroidPayAgent(hub), _cache(hub.app) {
    Accept("recvSdkNotInit", &GooglePlayPayAgent::recvSdkNotInit);
}

Task<ProductPrices> GooglePlayPayAgent::callGetMetaProductsInfo() {
    if (!SdkInited()) {
        LogWarning("Googel pay agent callGetMetaProductsInfo Fail . Not initialized.");
        co_return NoPrices();
    }
    // KnownPrices dereferences this list, so it must be set before going on.
    if (!requestInfoCaches) {
        LogError("------还未设置需要向谷歌拉取的商品列表------时机不对哈");
        co_return NoPrices();
    }
    // With the products already fetched, the catalogue answers without another request.
    if (callHasFetchProductFinish()) co_return KnownPrices();
    recvInitProductInfos("");
    co_return co_await _prices.Next();
}

void GooglePlayPayAgent::recvProductInfoSuccess(const std::string& arg) {
    // The text means the end only if the fetch has finished; otherwise more pieces are due.
    bool isLast = arg == NoNewProduct && callHasFetchProductFinish();
    if (!arg.empty() && arg != NoNewProduct) {
        try {
            isLast = AddToCatalogue(arg);
        } catch (const JsonError& error) {
            LogError("recvProductInfoSuccess Catch Exception!  {}", error.what());
            // One unreadable piece fails the whole request for those who wait, even if earlier
            // pieces have reached the catalogue.
            return _prices.Raise(NoPrices());
        }
    }
    // A waiting caller has already passed the check that requestInfoCaches is set, which
    // KnownPrices needs. Without one, the piece only updates the catalogue.
    if (isLast && _prices.HasListeners()) _prices.Raise(KnownPrices());
}

void GooglePlayPayAgent::recvProductInfoFail(const std::string& arg) {
    AndroidPayAgent::recvProductInfoFail(arg);
    // Releases the tasks that wait in callGetMetaProductsInfo; they get an empty list.
    _prices.Raise(NoPrices());
}

void GooglePlayPayAgent::recvSdkNotInit(const std::string&) {
    LogWarning("中台：Google Play Not Init0！");
    _prices.Raise(NoPrices());
}

ProductPrices GooglePlayPayAgent::KnownPrices() const {
    auto& catalogue = Hub.app.Get<StoreManagerIAP>();
    ProductPrices prices = NoPrices();
    prices.isOk = true;
    // Keeps the order of the request. Products the catalogue does not know are left out, so the
    // result can be shorter than the request.
    for (const ProductRequestInfo& request : *requestInfoCaches) {
        if (const ProductInfoIAP* product = catalogue.GetProduct(request.id))
            prices.Data->push_back({product->id, product->PriceText(), product->isoCurrencyCode});
    }
    return prices;
}

bool GooglePlayPayAgent::AddToCatalogue(const std::string& products) const {
    std::vector<GoogleSkuInfo> entries;
    // Throws on unreadable text before the catalogue is touched; recvProductInfoSuccess catches
    // it.
    ReadJson(products, entries, PlainJson);
    bool isLast = false;
    std::vector<ProductInfoIAP> known;
    for (const GoogleSkuInfo& entry : entries) {
        // The end mark may stand anywhere in the piece, so the remaining entries are still read.
        // It adds no product, nor does an entry without metadata.
        isLast |= entry.isFinish;
        if (entry.isFinish || !entry.metadata) continue;
        ProductInfoIAP& product = known.emplace_back();
        product.SetId(entry.id).SetDisplayName(entry.metadata->localizedTitle);
        product.SetPrice(HundredthsOf(entry.metadata->localizedPrice));
        product.isoCurrencyCode = entry.metadata->isoCurrencyCode;
    }
    LogInfo("The store has described {} of {} products", known.size(), entries.size());
    Hub.app.Get<StoreManagerIAP>().ReplaceProducts(known, false);
    return isLast;
}

void GooglePlayPayAgent::recvPaySuccess(const std::string& arg) {
    constexpr int LegacyOrder = 10001;
    std::optional<ParamPay> order = ConvertArgToPurchaseInfo(arg);
    if (!order || !order->orderId.empty()) return RaisePay(order, PayState::Success);
    // A purchase without an orderId cannot be tied to an order of the game. It is reported as
    // failed, and its extra is replaced by a detail with code 10001 by which listeners can
    // recognise it.
    order->extra = WriteJson(PurchaseFailDetail{"Has A Legacy Order Need To Band!", LegacyOrder}, PlainJson);
    RaisePay(order, PayState::Fail);
}

void GooglePlayPayAgent::callConfirmPaySuccess(const std::string& thirdPartyOrderId) {
    AndroidPayAgent::callConfirmPaySuccess(thirdPartyOrderId);
    // Guarded, so that trouble with the cache does not undo or interrupt a confirmation already
    // passed on above.
    Guarded("A delivered order stays in the cache", [&] { _cache.Remove(thirdPartyOrderId); });
    LogInfo("callConfirmPaySuccess thirdPartyOrderId:{}", thirdPartyOrderId);
}

// Gives nullopt both for an empty answer and for unreadable JSON, and logs which it was.
std::optional<ParamPay> GooglePlayPayAgent::ConvertArgToPurchaseInfo(const std::string& arg) {
    try {
        if (const auto order = JsonHelper::ParseJson<GoogleOrder>(arg)) return order->ToParamPay();
        LogWarning("google ConvertArgToPurchaseInfo is null or empty");
    } catch (const JsonError& error) {
        LogError("The store's answer to a payment cannot be read: {}", error.what());
    }
    return std::nullopt;
}

Task<std::vector<ParamPay>> GooglePlayPayAgent::callGetHistoryOrders(std::string extra) {
    if (!Linked()) co_return std::vector<ParamPay>();
    LogInfo("[中台]get googel history orders");
    // While a fetch is still running, a further caller starts no second one and only waits for its
    // result. The old pieces are cleared before the request so that they cannot mix with new ones.
    if (callHasFetchPurchaseFinish()) {
        _fetch = {};
        callRestoreAllUnConsumeProducts(extra);
    }
    co_return co_await _historyOrders.Next();
}

// Adds a piece of the list of earlier payments. An unreadable piece ends the list.
void GooglePlayPayAgent::recvHistoryOrders(const std::string& orderList) {
    // An empty text adds nothing, and pieces that come after the end are ignored.
    if (!orderList.empty() && !callHasFetchPurchaseFinish()) {
        std::vector<GoogleOrder> orders;
        const bool isReadable =
            Guarded("Earlier payments cannot be read", [&] { ReadJson(orderList, orders, PlainJson); });
        for (const GoogleOrder& order : orders) {
            if (TextOfJson(order.orderId) != GoogleOrder::EndMark)
                _fetch.resultOrderList.push_back(order.ToParamPay());
            else  // An unreadable count becomes 0, which ends the list.
                TypeParse::TryParse(TextOfJson(order.extra), _fetch.needWaitPurchaseCount);
        }
        // Until the count is known it is the largest int, so the list stays open. Two orders, then
        // a third with an end mark whose extra is 3, finish at 3 >= 3. If the mark comes first,
        // the list waits for the third order. A count of 0 finishes at once.
        if (!isReadable || int(_fetch.resultOrderList.size()) >= _fetch.needWaitPurchaseCount)
            callSetHasFetchPurchaseFinish(true);
    }
    // _fetch is emptied before the event is raised, so a listener that asks again starts with a
    // fresh list.
    if (callHasFetchPurchaseFinish()) _historyOrders.Raise(std::exchange(_fetch, {}).resultOrderList);
}

void GooglePlayPayAgent::callRestoreAllUnConsumeProducts(const std::string& extra) {
    Call("callRestoreAllUnConsumeProducts", extra);
}
