/*
 * Fetches the goods on sale from the service, announces them to the store's agent and asks that
 * agent for its own prices, which replace the service's localized ones where the product ids
 * match. Callers of ListSku share one running listing through _listing, and the throttle limits
 * how often a new one starts. EnsurePaymentModuleReady does the same installation without the
 * throttle, unless an earlier one has already set _isReady.
 */
#include "online/payments/sku_catalogue.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/base/log.h"
#include "engine/task/waiting.h"
#include "engine/text/regex.h"
#include "online/payments/default_pay_agent.h"
#include "online/platform/agents/pay_agents.h"
#include "online/platform/kit/storage/json_helper.h"
#include "online/platform/kit/throttle_utils.h"

namespace PaymentService {
namespace {

const ThrottleConfig ListingThrottle{
    .Tag = "Pay", .DetectTimes = 1000, .LimitCounts = 3, .BaseLockTime = 3000, .DeltaTimes = 3000};

// The product's id in the platform's store; empty if the service names none.
std::string ProductIdOf(const SKU& sku) {
    const auto config = JsonHelper::ParseJson<GenericItemConfig>(sku.Item_config.value_or(""));
    return config ? config->productId.value_or("") : "";
}

ConsumeType ConsumeTypeOf(SKUType type) {
    switch (type) {
        case SKUType::Consumable:
            return ConsumeType::Consumable;
        case SKUType::Subscription:
            return ConsumeType::Subscription;
        default:
            return ConsumeType::UnConsumable;
    }
}

void TellStore(BasePayAgent& store, const std::vector<SKU>& skus) {
    PayType payType = PayType::GooglePlay;
    std::vector<ProductRequestInfo> requests;
    for (const SKU& sku : skus) {
        Guarded("A SKU has no readable item", [&] {
            ProductRequestInfo request{ProductIdOf(sku), ConsumeTypeOf(sku.Type), sku.Id};
            LogInfo("sku:{} productId:{} consumeType:{}", sku.Id.ToString(), request.id, EnumName(request.consumeType));
            // The last SKU to get this far sets the pay type for the whole list, even if its
            // product id is empty and it is left out of the requests. GooglePlay remains if no SKU
            // gets here.
            payType = sku.Pay_type;
            if (!request.id.empty()) requests.push_back(std::move(request));
        });
    }
    store.callSetExtra(EnumName(payType));
    store.callRequestProductInfo(requests);
}

// Rounds to two decimals at most, halves to even: "4.995" becomes "5.00", and "5" stays.
std::string RoundPrice(const std::string& price) {
    constexpr size_t Decimals = 2;
    // Fifteen whole digits and two decimals make at most 17 digits, which fit into int64_t. A
    // sign, a currency mark or a thousands separator does not match and ends in the exception
    // below.
    const auto parts = Regex(R"(^(\d{1,15})(?:\.(\d+))?$)").Match(price);
    if (parts.empty()) throw std::invalid_argument("no price: " + price);
    if (parts.size() < 3 || parts[2].size() <= Decimals) return price;

    // Whole numbers avoid the errors of binary fractions: "4.995" gives 499 here and leaves "5" as
    // the rest.
    int64_t hundredths = std::stoll(std::string(parts[1]).append(parts[2].substr(0, Decimals)));
    const std::string_view rest = parts[2].substr(Decimals);
    const bool isHalf = rest[0] == '5' && rest.find_first_not_of('0', 1) == rest.npos;
    // An exact half goes up only from an odd number: "4.995" turns 499 into 500, while "4.985"
    // stays at 498. "4.9851" is more than a half, so it becomes 499.
    if (isHalf ? hundredths % 2 != 0 : rest[0] >= '5') ++hundredths;
    return fmt::format("{}.{:02}", hundredths / 100, hundredths % 100);
}

void OverrideLocalizedPrice(std::vector<SKU>& skus, const std::vector<MetaProductInfo>& products) {
    for (SKU& sku : skus) {
        const std::string id = ProductIdOf(sku);
        if (id.empty()) {
            LogError("GM sku id{}的itemConfig为null，或者其Item_config的ProductId为空，请检查", sku.Id.ToString());
            continue;
        }
        const auto product = std::ranges::find(products, id, &MetaProductInfo::id);
        // A SKU that the store does not know, or has no price for, keeps the Loc_price from the
        // service.
        if (product == products.end() || product->price.empty()) continue;
        // With the currency code "USD" and the price "4.995", the player sees "USD 5.00".
        sku.Loc_price = product->isoCurrencyCode + " " + RoundPrice(product->price);
    }
}

}  // namespace

SkuCatalogue::SkuCatalogue(Scope& app, const PayClient& client)
    : _app(app), _client(client), _mainThread(app.Need<MainThread>()), _throttles(app.Get<ThrottleUtils>()) {
    // The rule has to be registered before ListSku first asks CanExecute for its tag.
    _throttles.AddThrottleMethod(ListingThrottle);
}

Task<ListSkuResult> SkuCatalogue::ListSku() {
    LogInfo("客户端开始拉取Sku");
    // This test comes before the throttle, so that callers who join a running listing are not
    // refused and do not count as new calls.
    if (_listing && !_listing->Done()) {
        LogInfo("当前有ListSku任务在进行，需要等待统一返回的结果！");
    } else if (_throttles.CanExecute(ListingThrottle.Tag)) {
        _listing = ListWithPrices();
    } else {
        LogInfo("太频繁");
        co_return FailureBy(ListSkuErrorKind::ListSkutThrottled, std::runtime_error("调用接口太频繁！"));
    }
    co_return co_await *_listing;
}

// Leaves the store, _listing and _isReady untouched, so that ListWithPrices and
// EnsurePaymentModuleReady can both build on it.
Task<ListSkuResult> SkuCatalogue::ListSkuInitPayment() const {
    ApiResult<ListSKUReply> reply = co_await _client.ListSKUAsync();
    if (!reply.IsOk()) co_return FailureBy(ListSkuErrorKind::UnknownError, reply.Error());
    co_return std::move(reply.Data().Skus);
}

Task<bool> SkuCatalogue::EnsurePaymentModuleReady() {
    // A running listing may be about to set _isReady. Waiting for it avoids a second installation
    // at the same time.
    if (!_isReady && _listing) co_await *_listing;
    if (_isReady) co_return true;
    const ListSkuResult listed = co_await ListSkuInitPayment();
    if (!listed.IsOk()) co_return false;
    const ProductPrices prices = co_await InstallSkus(listed.Data());
    co_return prices.isOk;
}

Task<ListSkuResult> SkuCatalogue::ListWithPrices() {
    try {
        ListSkuResult listed = co_await ListSkuInitPayment();
        if (!listed.IsOk()) co_return listed;
        // InstallSkus takes its list by value, so the list here stays intact for the new prices
        // and the return.
        const ProductPrices prices = co_await InstallSkus(listed.Data());
        if (!prices.isOk) co_return Failure<ListSkuErrorKind>{ListSkuErrorKind::PaymentModuleNotReady};
        // The store can answer without data; the goods then go out with the service's prices.
        if (prices.Data) OverrideLocalizedPrice(listed.Data(), *prices.Data);
        co_return listed;
    } catch (const std::exception&) {
        // Turns the exception into a result, so that each caller waiting for the shared task gets
        // an ordinary failure.
        co_return Failure<ListSkuErrorKind>{.Error = ListSkuErrorKind::UnknownError,
                                            .Exception = std::current_exception()};
    }
}

Task<ProductPrices> SkuCatalogue::InstallSkus(std::vector<SKU> skus) {
    BasePayAgent* store = GetPayAgent(_app);
    if (!store) co_return ProductPrices();
    TellStore(*store, skus);

    constexpr int MostAttempts = 3;
    constexpr double PauseSeconds = 3;
    // The goods are announced once, and each attempt only repeats the question. Three attempts of
    // up to 20 seconds, each followed by 3 seconds of pause, keep a silent store's caller waiting
    // for about 69 seconds.
    for (int attempt = 1; attempt <= MostAttempts; ++attempt) {
        const ProductPrices prices = co_await AskPrices(store);
        if (prices.isOk) {
            LogInfo("中台：获取原生商品信息成功 当前第{}次", attempt);
            // Nothing sets this back to false, so later calls of EnsurePaymentModuleReady return
            // at once.
            _isReady = true;
            co_return prices;
        }
        LogWarning("中台：获取原生商品信息失败，3秒后重试 当前第{}次，总计{}次", attempt, MostAttempts);
        co_await _mainThread.Delay(PauseSeconds);
    }
    LogWarning("中台：获取原生商品信息异常 Observable终止 当前第{}", MostAttempts);
    co_return ProductPrices();
}

// Sets `isOk` to false if the store does not answer.
Task<ProductPrices> SkuCatalogue::AskPrices(BasePayAgent* store) const {
    constexpr double MostSeconds = 20;
    try {
        // The co_await has to stay inside the try block, because a timeout or a failed call is
        // thrown where the task is awaited.
        co_return co_await TimeOut(_mainThread, MostSeconds, store->callGetMetaProductsInfo());
    } catch (const std::exception& failure) {
        LogWarning("The store has told no prices: {}", failure.what());
        co_return ProductPrices();
    }
}

}  // namespace PaymentService
