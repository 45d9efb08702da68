/*
 * Takes a purchase from the choice of a product to the delivered goods, and also claims payments
 * that arrive when no purchase waits for them. Purchase admits one caller at a time and runs Buy,
 * which creates the order, hands it to the store and claims it. The store answers through OnPay,
 * which either wakes the purchase noted in _paying or starts ClaimLatePayment. Waits in these
 * steps run through WhileSignedIn, so the end of the session throws, and Purchase turns the
 * exception into a failed result.
 */
#include "online/payments/payment.h"

#include <stdexcept>
#include <utility>

#include "engine/base/log.h"
#include "engine/task/waiting.h"
#include "engine/text/numbers.h"
#include "online/accounts/screens/account_ui.h"
#include "online/accounts/session/account_state_manager.h"
#include "online/payments/default_pay_agent.h"
#include "online/payments/real_name_state_manager.h"
#include "online/platform/agents/agent_hub.h"
#include "online/platform/kit/storage/json_text.h"

namespace PaymentService {
namespace {

using PurchaseFailure = Failure<PurchaseErrorKind>;

// The longest time that the loading window is shown, in seconds. -1 means no limit.
constexpr float UntilHidden = -1, SecondsToPay = 30, SecondsAfterAPage = 5;

// Unwinds the running steps up to Purchase or ClaimLatePayment, which both catch std::exception.
struct SignedOut : std::runtime_error {
    SignedOut() : std::runtime_error("the player has signed out") {}
};

struct QueryOrderRetryError : std::runtime_error {
    QueryOrderRetryError() : std::runtime_error("OrderNotClaimable") {}
};

// Only a refusal has its error code read. For example, NOT_FOUND becomes SkuNotFound, while a
// failure that is no refusal becomes UnKnowError.
PurchaseErrorKind KindOfCreationError(const Errors::ApiException& error) {
    if (!error.IsRefusal) return PurchaseErrorKind::UnKnowError;
    switch (error.Result.Error) {
        case CommonErrorCodes::INVALID_INPUT:
            return PurchaseErrorKind::InvalidArguments;
        case CommonErrorCodes::NOT_FOUND:
            return PurchaseErrorKind::SkuNotFound;
        case CommonErrorCodes::ALREADY_EXISTS:
            return PurchaseErrorKind::OrderAlreadyClaimed;
        default:
            return PurchaseErrorKind::UnKnowError;
    }
}

// Nullopt if the text is no number. Callers then treat the payment as one that names no order.
std::optional<int64_t> OrderIdOf(const ParamPay& payment) {
    int64_t id = 0;
    return TypeParse::TryParse(payment.orderId, id) ? std::optional(id) : std::nullopt;
}

// Returns the payment that the store has already taken, or an empty text.
std::string FindParamPay(const std::string& prePayExtra) {
    struct Extra {
        // Kept as raw JSON, because ReadPaidOrder parses the text itself.
        RawJson ParamPay;
        RECORD(Extra, ParamPay)
    };
    std::optional<Extra> extra;
    Guarded("The extra of an order is no object", [&] { extra = JsonHelper::ParseJson<Extra>(prePayExtra); });
    return extra ? TextOfJson(extra->ParamPay) : "";
}

// A payment with the orderId "42" gives {42, extra}. Broken JSON or an unreadable id gives
// nullopt, and Buy then fails without creating another order.
std::optional<OrderBook::PaidOrder> ReadPaidOrder(const std::string& paramPay) {
    try {
        const auto payment = JsonHelper::ParseJson<ParamPay>(paramPay).value_or(ParamPay());
        if (const auto id = OrderIdOf(payment)) return OrderBook::PaidOrder{*id, payment.extra};
    } catch (const JsonError&) {  // Never log the text: it may contain a receipt.
    }
    LogWarning("[中台] PrePay直接Claim失败");
    return std::nullopt;
}

// Returns how the purchase has ended. Nullopt while the order may still be delivered.
std::optional<PurchaseResult> OutcomeOf(const Order& order) {
    // ClaimPatiently tries again on nullopt. Canceled and Refunded reach the default case, which
    // puts the status name into the exception.
    switch (order.Status) {
        case OrderStatus::New:
        case OrderStatus::Placed:
        case OrderStatus::Paid:
            return std::nullopt;
        case OrderStatus::Claimed:
            return order;
        case OrderStatus::Expired:
            return PurchaseFailure{PurchaseErrorKind::OrderHasBeenExpired};
        default:
            return FailureBy(PurchaseErrorKind::UnKnowError, std::out_of_range("it is " + EnumName(order.Status)));
    }
}

}  // namespace

Payment::Payment(Scope& app, bool disableLoadingScreen)
    : _app(app),
      _disableLoadingScreen(disableLoadingScreen),
      _mainThread(app.Need<MainThread>()),
      _ui(app.Get<Accounts::CommonUiUtil>()),
      _client("", app.Need<PandrelServiceCore>().Http()),
      _catalogue(app, _client),
      _orders(app, _client),
      _restore(app, _orders) {
    SdkCallback& store = app.Need<AgentHub>().Callback;
    store.onPay.Listen(*this, [this](const PayAnswer& answer) { OnPay(answer); });
    store.onRestoreSuccess.Listen(*this, [this](const PayAnswer& answer) {
        if (OrderIdOf(answer.order)) OnPay(answer);  // Leaves payments without an order's id to RestoreOrders.
    });
    app.Get<SdkEvents>().LoginResultAction.Listen(*this, [this](const AccountGenericResult& result) {
        if (result.IsOk()) OnSignedIn();
    });
}

Task<PurchaseResult> Payment::Purchase(Guid skuId, int quantity, double price) {
    LogInfo("[MT] Start Purchase: skuid:{}, quantity:{},price: {}", skuId.ToString(), quantity, price);
    // Asked before the purchase takes its turn, so a forbidden price neither creates an order nor
    // disturbs a running purchase.
    const CheckCanPurchase check = co_await _app.Get<RealNameStateManager>().CanPurchase(price);
    if (check.IsOk()) co_return co_await Purchase(skuId, quantity);
    co_return PurchaseFailure{PurchaseErrorKind::AntiaddictionLimit, check.Error().LocalizationMessage};
}

Task<PurchaseResult> Payment::Purchase(Guid skuId, int quantity) {
    // `exchange` takes the turn and tells whether somebody else had it. This is a loop, because
    // another waiting caller may take the turn first when the earlier purchase ends.
    while (std::exchange(_isPurchasing, true)) {
        // Fetched before GiveUpPage, so that an end raised during that call is not missed.
        const Task<> ended = _purchaseEnded.Next();
        if (!GiveUpPage()) co_return PurchaseFailure{PurchaseErrorKind::Cancelled};
        co_await ended;
    }
    // Starts as a failure. If Buy throws, nothing is assigned, and the handler can still write
    // into Error().
    PurchaseResult result = PurchaseFailure();
    try {
        result = co_await Buy(skuId, quantity);
    } catch (const std::exception& failure) {
        LogWarning("A purchase has ended early: {}", failure.what());
        result.Error().Exception = std::current_exception();
    }
    // Everything is reset before the event is raised, because a waiting Purchase may go on at once
    // and must find the turn free and no old page or payment.
    _isPurchasing = false;
    _paying.reset();
    _visitedPage = 0;
    HideLoading();
    _purchaseEnded.Raise();
    co_return result;
}

// There are two ways to give up. If order 42 is being claimed after a page visit, _visitedPage
// goes from 42 to 0 and _givenUpPage becomes 42, which ends ClaimPatiently after its current
// attempt. If the store has not answered yet, the store itself decides whether it can stop.
bool Payment::GiveUpPage() {
    if (_visitedPage) {
        _givenUpPage = std::exchange(_visitedPage, 0);
        return true;
    }
    BasePayAgent* store = _paying ? GetPayAgent(_app) : nullptr;
    return store && store->GiveUpPayment();
}

Task<PurchaseResult> Payment::Buy(Guid skuId, int quantity) {
    const OwnerRef player = _orders.SignedInPlayer();
    if (!player.Alive()) throw SignedOut();
    // This only shows a message. The purchase goes on.
    if (!_app.Need<PandrelServiceCore>().Http().IsNetworkReachable()) {
        constexpr float Seconds = 4;
        _ui.ShowMsg({_ui.ShowLoadingCloudSaveParent,
                     Localize(LoginErrorCode::InternalError, _app.Get<Accounts::Localization>()), Seconds});
    }
    ShowLoading(UntilHidden);
    const bool isReady = co_await WhileSignedIn(player, _catalogue.EnsurePaymentModuleReady());
    BasePayAgent* store = GetPayAgent(_app);
    if (!isReady || !store) co_return PurchaseFailure{PurchaseErrorKind::PaymentModuleNotReady};
    const PrePayExtraInfo product{.SkuId = skuId};
    HideLoading();  // The store may have a window of its own.
    const PrePayResult prePay = co_await WhileSignedIn(player, store->callPrePayInfo(product));
    ShowLoading(SecondsToPay);
    if (prePay.PayWayOptionType == PayWayOptionType::Cancel) co_return PurchaseFailure{PurchaseErrorKind::Cancelled};

    // The store has already taken the money for an existing order, so that order is claimed and no
    // new one is created.
    if (const std::string payment = FindParamPay(prePay.Extra.value_or("")); !payment.empty()) {
        const std::optional<OrderBook::PaidOrder> paid = ReadPaidOrder(payment);
        if (!paid) co_return PurchaseFailure{PurchaseErrorKind::NativePayFailure};
        co_return co_await ClaimPatiently(player, *paid);
    }

    const PurchaseRequest request{skuId, quantity, prePay.Extra};
    const PurchaseResult created = co_await WhileSignedIn(player, CreateOrder(request));
    ShowUINotification(_app, created);
    if (!created.IsOk()) co_return created;
    const NativePurchaseResult paid = co_await CallNativePurchase(player, *store, created.Data());
    if (!paid.IsOk()) co_return paid.Error();
    if (paid.Data().extra.empty()) {  // The player is back from a web page, perhaps without paying.
        // From here on, GiveUpPage can end the wait for this order.
        _visitedPage = paid.Data().id;
        _givenUpPage = 0;  // The player may have given up the same order before.
        ShowLoading(SecondsAfterAPage);
    }
    co_return co_await ClaimPatiently(player, paid.Data());
}

// A failed call becomes a failed result, but a reply without an order throws and ends the purchase
// in Purchase. The request is taken by value, so the coroutine has its own copy across the wait.
Task<PurchaseResult> Payment::CreateOrder(PurchaseRequest request) const {
    const ApiResult<PurchaseReply> reply = co_await _client.PurchaseAsync(request);
    if (!reply.IsOk()) co_return FailureBy(KindOfCreationError(reply.Error()), reply.Error());
    if (!reply.Data().Order) throw std::runtime_error("the reply has no order");
    co_return *reply.Data().Order;
}

Task<Payment::NativePurchaseResult> Payment::CallNativePurchase(OwnerRef player, BasePayAgent& store, Order order) {
    // Parsed first, so that a bad payload throws before the order is remembered or the store is
    // called.
    const auto item = JsonHelper::ParseJson<GenericItemConfig>(order.Payload.value_or(""));
    if (!item) throw std::runtime_error("ProductId not found in payload");

    LogInfo("call pay {}", order.Id);
    _orders.Remember(order);
    // _paying and the wait for _paid must both be in place before callPay. A store that answers
    // within the call would otherwise find no purchase to wake.
    _paying = {order.Id, &store};
    const Task<PayAnswer> paying = _paid.Next();
    store.callPay(std::to_string(order.Id), item->productId.value_or(""), order.Sku_name.value_or(""), order.Charged,
                  order.Extra.value_or(""));
    const PayAnswer answer = co_await WhileSignedIn(player, paying);
    switch (answer.state) {
        case PayState::Success:
            // Takes the id from the order, because OnPay also accepts answers that name none.
            co_return OrderBook::PaidOrder{order.Id, answer.order.extra};
        case PayState::Cancel:
            co_return PurchaseFailure{PurchaseErrorKind::Cancelled};
        case PayState::Fail:
            co_return PurchaseFailure{.Error = PurchaseErrorKind::NativePayFailure,
                                      .Details = {{"Reason", answer.order.extra}}};
        default:
            co_return PurchaseFailure{PurchaseErrorKind::UnKnowError};
    }
}

// Claims an order. Retries, because the service may hear of a payment late.
Task<PurchaseResult> Payment::ClaimPatiently(OwnerRef player, OrderBook::PaidOrder paid, int mostAttempts) {
    constexpr double PauseSeconds = 2;
    // With 15 attempts there are at most 14 pauses of 2 seconds, so 28 seconds plus the time of
    // the calls. The last attempt throws without a pause, and with mostAttempts 1 there is no
    // pause at all. Claim errors not handled below leave `order` empty and lead to the next
    // attempt.
    for (int attempt = 1;; ++attempt) {
        const ClaimOrderResult claim = co_await WhileSignedIn(player, _orders.ClaimOrder(paid.id, paid.extra));
        std::optional<Order> order;
        if (claim.IsOk()) {
            order = claim.Data();
        } else if (claim.Error().Error == ClaimOrderErrorKind::OrderAlreadyClaimed) {  // Claimed earlier.
            const QueryOrderResult known = co_await WhileSignedIn(player, _orders.QueryOrder(paid.id));
            if (known.IsOk()) order = known.Data();
        } else if (claim.Error().Error == ClaimOrderErrorKind::InvalidArguments) {
            co_return PurchaseFailure{.Error = PurchaseErrorKind::InvalidArguments,
                                      .Exception = claim.Error().Exception};
        }
        // Runs for a fresh claim as well as for an order that the query found to be claimed
        // earlier.
        if (order && order->Status == OrderStatus::Claimed) _orders.Resolve(player, *order);
        if (std::optional<PurchaseResult> outcome = order ? OutcomeOf(*order) : std::nullopt) co_return *outcome;

        const QueryOrderRetryError notClaimable;
        LogWarning("claimOrder retrying... {}", notClaimable.what());
        // Checked after the claim, so a page that was given up during an attempt can still end in
        // a delivered order.
        if (attempt >= mostAttempts || _givenUpPage == paid.id) throw notClaimable;
        co_await WhileSignedIn(player, _mainThread.Delay(PauseSeconds));
    }
}

template <typename T>
Task<T> Payment::WhileSignedIn(OwnerRef player, Task<T> step) {
    // Fetched before the check of the player, so that a session ending in between is noticed. The
    // second check decides after the wait: if the player is gone, the step's result is dropped,
    // even when the step has finished.
    const Task<> ended = _app.Get<SdkEvents>().AccountEnded.Next();
    if (player.Alive()) co_await AnyOf(step, ended);
    if (!player.Alive()) throw SignedOut();
    co_return co_await std::move(step);
}

void Payment::OnPay(const PayAnswer& answer) {
    LogInfo("agent onPayCallback receive: {} {}", answer.order.ToString(), EnumName(answer.state));
    _restore.ForgetNativeOrders();
    const std::optional<int64_t> id = OrderIdOf(answer.order);
    // An answer without an id counts as the current order's if it comes from the same store. With
    // order 42 in _paying, an answer for 42 or for none wakes the purchase, and one for 41 is
    // handled as a late payment if it succeeded.
    if (_paying && _paying->store == answer.agent && id.value_or(_paying->orderId) == _paying->orderId) {
        // Cleared before the event, so that a repeated answer does not count for this purchase
        // again.
        _paying.reset();
        _paid.Raise(answer);
    } else if (id && answer.state == PayState::Success) {
        ClaimLatePayment({*id, answer.order.extra});
    }
}

// Claims a payment that no purchase waits for any more, unless it belongs to another player.
Task<> Payment::ClaimLatePayment(OrderBook::PaidOrder paid) {
    const OwnerRef player = _orders.SignedInPlayer();
    try {
        const QueryOrderResult known = co_await WhileSignedIn(player, _orders.QueryOrder(paid.id));
        if (!known.IsOk() || !known.Data()) co_return;
        // The goods were delivered earlier, so only the store still has to be told.
        if (known.Data()->Status == OrderStatus::Claimed) co_return _orders.ConfirmToStore(*known.Data());
        const int attempts = paid.extra.empty() ? 1 : ClaimAttempts;  // Without `extra`, the player may not have paid.
        co_await ClaimPatiently(player, std::move(paid), attempts);
    } catch (const std::exception& failure) {
        LogWarning("A late payment waits for the next sign-in: {}", failure.what());
    }
}

// Restoring starts only after the catalogue request has ended. Both results are dropped.
Task<> Payment::OnSignedIn() {
    co_await ListSku();
    co_await RestoreOrders();
}

void Payment::ShowLoading(float mostSeconds) {
    if (_disableLoadingScreen || !_app.Need<PandrelServiceCore>().Http().IsNetworkReachable()) return;
    _ui.ShowLoadingWindow({_ui.ShowLoadingCloudSaveParent, mostSeconds});
}

// Does not look at the network, so that a window opened earlier also closes after the connection
// is lost.
void Payment::HideLoading() {
    if (!_disableLoadingScreen) _ui.HideLoadingWindow(_ui.ShowLoadingCloudSaveParent);
}

}  // namespace PaymentService
