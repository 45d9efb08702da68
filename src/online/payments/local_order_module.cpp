/*
 * Keeps a history of the payments begun on this device, in memory and in a JSON file. StartPay
 * adds an entry, ConfirmOrder marks it as paid, and each change is saved at once. The constructor
 * loads the file, or the history of an earlier version if the current one is missing or damaged.
 * Apart from this history, payingOrder holds the payment in progress and is cleared after a delay
 * once the focus returns.
 */
#include "online/payments/local_order_module.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/files/paths.h"
#include "engine/task/main_thread.h"
#include "engine/time/wall_clock.h"
#include "online/payments/payment_windows.h"
#include "online/platform/bridge/native_bridge.h"
#include "online/platform/kit/storage/json_util.h"

namespace {

using LocalOrders = std::vector<LocalOrderInfo>;

constexpr const char* HistoryFile = "historyOrders";

// The history as earlier versions stored it, in the app's data folder.
struct OldLocalOrderList {
    // The old file holds an object with this list inside, while Save now writes the bare list.
    // Load therefore needs a type for each form.
    LocalOrders orders;
    RECORD(OldLocalOrderList, orders)
};

// The persistent path is set first as a fallback. It is replaced only if the Java calls succeed,
// because a failure leaves the lambda before the assignment.
std::filesystem::path OldHistoryFile(Scope& app, const DataHelper& files) {
    std::filesystem::path folder = files.PersistentPath("");
    Guarded("The app's data folder is unknown", [&] {
        folder = app.Need<NativeBridge>().Activity()->CallForObject("getDataDir")->Call<std::string>("toString");
    });
    return folder / HistoryFile;
}

}  // namespace

LocalOrderModule::LocalOrderModule(Scope& app)
    : _app(app),
      _files(app.Get<DataHelper>()),
      _clock(app.Get<WallClock>()),
      _mainThread(app.Need<MainThread>()),
      _orders(Load()) {}

// The pointer leads into _orders, so don't keep it across StartPay, which can move or erase
// entries.
const LocalOrderInfo* LocalOrderModule::GetOrder(std::string_view id) const {
    const auto order = std::ranges::find(_orders, id, &LocalOrderInfo::orderId);
    return order == _orders.end() ? nullptr : &*order;
}

void LocalOrderModule::StartPay(const ParamPay& payment) {
    const auto isSame = [&](const LocalOrderInfo& order) { return order.orderId == payment.orderId; };
    // A repeated id replaces the older entry. The new one goes to the end, which keeps the list
    // sorted with the oldest first.
    if (std::erase_if(_orders, isSame) > 0) LogError("StartPay错误,存在相同的订单号{}!", payment.orderId);
    _orders.push_back({.orderId = payment.orderId,
                       .productName = payment.productId,
                       .timeTick = ConvertDateTimeToJava(_clock.UtcNow()),
                       .isPending = true});
    Save();
}

void LocalOrderModule::ConfirmOrder(const ParamPay& payment) {
    const auto order = std::ranges::find(_orders, payment.orderId, &LocalOrderInfo::orderId);
    if (order == _orders.end()) return;
    order->isPayed = true;
    order->isPending = false;
    Save();
}

// Ends the waiting state of each order but leaves isPayed alone. An unconfirmed order is then
// neither paid nor pending.
void LocalOrderModule::RestorePendingOrders() {
    for (LocalOrderInfo& order : _orders) order.isPending = false;
    Save();
}

// Stores the history. Only logs errors, because no payment may fail when the disk is full.
void LocalOrderModule::Save() const {
    Guarded("The history of payments is not saved",
            [&] { _files.WriteObject(_orders, _files.InternalPath(HistoryFile)); });
}

void LocalOrderModule::ShowHistoryOrders() {
    if (PaymentWindows* windows = _app.Find<PaymentWindows>()) return windows->ShowHistoryOrders();
    LogError("Root Transform Not Exist!");
}

// Losing the focus counts too, so that it cancels a clearing that is still waiting.
void LocalOrderModule::RestorePayingOrders(bool isFocus) {
    ++_returns;
    if (isFocus) ForgetPayingOrder(_returns);
}

Task<> LocalOrderModule::ForgetPayingOrder(int returns) {
    constexpr double Seconds = 0.75;
    co_await _mainThread.Delay(Seconds);
    // Clears only if the focus has not changed during the delay. If it returns as change 1 and is
    // lost again as change 2 within 0.75 seconds, the first call finds 1 against 2 and keeps the
    // payment. A payment without an order id is kept as well.
    if (returns == _returns && payingOrder && !payingOrder->orderId.empty()) payingOrder.reset();
}

// Reads the history. If it is missing or damaged, reads that of an earlier version.
LocalOrders LocalOrderModule::Load() const {
    // The second argument only selects the type to read. A file that yields no object gives an
    // empty T, so an empty optional is left to mean damage.
    const auto load = [&]<typename T>(const std::filesystem::path& path, T) {
        return JsonUtil::UnlessDamaged(path, [&] { return std::optional(_files.ReadObject<T>(path).value_or(T())); });
    };
    const std::filesystem::path path = _files.InternalPath(HistoryFile);
    if (_files.Exists(path)) {
        if (auto orders = load(path, LocalOrders())) return *orders;
        KeepAsDamaged(path);
    }
    const std::filesystem::path oldPath = OldHistoryFile(_app, _files);
    if (!_files.Exists(oldPath)) return {};
    // The old file is only read. The next Save writes the current file, which is then preferred.
    return load(oldPath, OldLocalOrderList()).value_or(OldLocalOrderList()).orders;
}
