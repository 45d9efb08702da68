/*
 * Tests the order history that a game keeps on the device. Each test builds a Game on the folder
 * "kept", and a further Game on the same folder stands for a restart, so what it finds must have
 * come from the saved file. The tests change the history through LocalOrderModule and then look at
 * the orders, the files or the log.
 */
#include "online/payments/local_order_module.h"

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/time/wall_clock.h"
#include "online/online_app.h"
#include "online/payments/payment_windows.h"
#include "online/platform/bridge/native_bridge.h"
#include "online/platform/kit/storage/data_helper.h"
#include "online/scripted_bridge.h"
#include "support/expected_log.h"

namespace local_order_module_test {

struct Windows : PaymentWindows {
    Task<PrePayResult> ChoosePayWay() override { co_return PrePayResult(); }
    void ShowHistoryOrders() override { ++shown; }
    int shown = 0;
};

struct PaymentHistory : testing::Test {
    struct Game : OnlineApp {
        explicit Game(const std::filesystem::path& folder) : OnlineApp(folder) {
            // The phone names the data folder in two steps: getDataDir answers with an object, and
            // toString gives that object's path.
            const auto phone = std::make_shared<ScriptedBridge>();
            phone->answers["getDataDir"] = phone->Named("folder");
            phone->answers["toString"] = folder.native();
            Make<NativeBridge>(*this, phone);
            // The clock stands at second 1, which is why a new order has a timeTick of 1000: the
            // module counts in milliseconds.
            Lend<WallClock>(Make<ManualWallClock>(DateTimeOffset::FromUnixSeconds(1)));
            // The window object is lent and stays a member of the game, so a test can read its
            // counter from outside.
            Lend<PaymentWindows>(windows);
        }
        LocalOrderModule& History() { return Get<LocalOrderModule>(); }
        Windows windows;
    };

    static ParamPay Named(const std::string& id) {
        ParamPay payment;
        payment.orderId = id;
        payment.productId = "gems";
        return payment;
    }

    TemporaryFolder device;
    const std::filesystem::path kept = device / "player", file = kept / "files/historyOrders",
                                oldFile = kept / "historyOrders";
};

TEST_F(PaymentHistory, EveryChangeOutlastsTheGame) {
    {
        Game game(kept);
        game.History().StartPay(Named("1"));
        game.History().StartPay(Named("2"));
        // The repeated number 1 is refused with this log line, so two orders remain after three
        // calls.
        const ExpectedLog twice("StartPay错误,存在相同的订单号1!");
        game.History().StartPay(Named("1"));
        game.History().ConfirmOrder(Named("2"));
        // No payment "3" was started. Confirming it must not create an order, as the null pointer
        // below shows.
        game.History().ConfirmOrder(Named("3"));
    }
    Game game(kept);
    ASSERT_EQ(game.History().Orders().size(), 2u);
    const LocalOrderInfo& first = *game.History().GetOrder("1");
    EXPECT_EQ(first.productName, "gems");
    EXPECT_EQ(first.timeTick, 1000);
    EXPECT_TRUE(first.isPending && !first.isPayed);
    EXPECT_TRUE(game.History().GetOrder("2")->isPayed);
    EXPECT_EQ(game.History().GetOrder("3"), nullptr);
    game.History().RestorePendingOrders();
    // A further game reads the file here, which shows that clearing isPending was saved at once
    // and not just changed in memory.
    EXPECT_FALSE(Game(kept).History().GetOrder("1")->isPending);
    game.History().ShowHistoryOrders();
    EXPECT_EQ(game.windows.shown, 1);
}

TEST_F(PaymentHistory, AnOldFileServesAndADamagedOneIsKept) {
    // The file exists only at the old place, so the module has to fall back to that.
    WriteFile(oldFile, R"({"orders":[{"orderId":"old","isPayed":true}]})");
    EXPECT_TRUE(Game(kept).History().GetOrder("old")->isPayed);
    WriteFile(file, "[{");
    Game game(kept);
    {
        // The newer file cannot be parsed. Its path is logged, and the orders come from the old
        // file instead.
        const ExpectedLog damage(file.native());
        EXPECT_TRUE(game.History().GetOrder("old"));
    }
    // Saving would overwrite the damaged text, so that text must first be kept beside it under the
    // added ending.
    game.History().Save();
    EXPECT_EQ(ReadFile(file.native() + ".damaged"), "[{");
    WriteFile(file, "");
    EXPECT_TRUE(Game(kept).History().Orders().empty());
}

TEST_F(PaymentHistory, APaymentIsForgottenSoonAfterThePlayerIsBack) {
    Game game(kept);
    LocalOrderModule& history = game.History();
    history.payingOrder = Named("1");
    // The clock moves before the queue runs, so that a delayed step whose time has come is carried
    // out in the same pass.
    const auto pass = [&](double seconds) {
        game.time.Advance(seconds);
        game.Need<MainThread>().RunQueued();
    };
    history.RestorePayingOrders(true);
    pass(0.5);
    // This calls off the wait that began 0.5 seconds earlier: after 1.5 seconds in all the payment
    // is still there. The next call starts a new wait, which is over within 0.8 seconds.
    history.RestorePayingOrders(false);
    pass(1);
    EXPECT_TRUE(history.payingOrder);
    history.RestorePayingOrders(true);
    pass(0.8);
    EXPECT_FALSE(history.payingOrder);
}

}  // namespace local_order_module_test
