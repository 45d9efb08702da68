/*
 * Gives tests the steps of a purchase as separate calls, so that each test can put them in its own
 * order or leave some out. Start builds the game, SignIn logs a player in, Buy runs until the
 * store is asked for money, and PayOnThePage pays at the checkout address that the store was
 * given. The game's traffic goes through road, which can count, lose or replace it. PlayUntil and
 * Play keep the game running while a test waits.
 */
#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "online/accounts/account_app.h"
#include "online/lossy_road.h"
#include "online/payments/payment.h"
#include "online/payments/scripted_store.h"
#include "server/backend/backend_fixture.h"
#include "support/expected_log.h"

// A game that sells for real money, with the real server and its checkout page.
class PaymentFixture : public BackendFixture, public Owner {
protected:
    static inline const std::string SmallPack = "com.pandrel.vellaro.diamond0";
    // The number of diamonds that one SmallPack adds to the player's assets.
    static constexpr int InSmallPack = 30;

    // Starts the game, or starts it again. Nobody is signed in.
    void Start() {
        // The old game ends before the list is cleared, so it can add nothing to the new list. The
        // folder stays, so the next game finds what the last one saved.
        app.reset();
        delivered.clear();
        app.emplace(machine / device, ServiceSettings::ForEmbeddedServer(road.Url()), "guest",
                    ScriptedStore::SellThrough, ScriptedStore::Install);
        app->Services().AddPaymentIntegration();
        Payments().OnPurchaseResolved().Listen(
            *this, [this](const PaymentService::Order& order) { delivered.push_back(order.Id); });
    }

    void SignIn() {
        ASSERT_EQ(app->Outcome(app->Sdk().Login()), LoginErrorCode::Ok);
        // With the game's token, calls made through client act for the same player.
        client.token = app->State().Session.Token;
        // A player gets a name at the first sign-in only. The set already contains the new id when
        // the name is made, so the first player is Cat1.
        if (!_named.insert(app->State().User.Id).second) return;
        ASSERT_EQ(Call(UserInfoApi::AddUserInfo, {}, {.Name = "Cat" + std::to_string(_named.size())}).Error(),
                  Accepted);
    }

    void StartSignedIn() {
        Start();
        SignIn();
    }

    PaymentService::Payment& Payments() { return *app->Services().Payment; }
    ScriptedStore& Store() { return *app->Need<AgentHub>().GetAgent<ScriptedStore>(); }

    template <typename Condition>
    void PlayUntil(Condition done) {
        app->PlayUntil(done, 0.02);
    }
    template <typename T>
    T Play(const Task<T>& task) {
        PlayUntil([&] { return task.Done(); });
        return task.Answer();
    }

    // Searches for iapId as plain text in each item configuration and takes the first SKU that
    // contains it. Throws if there is none.
    Guid SkuOf(const std::string& iapId) const {
        for (const PaymentService::SKU& sku : client.Call(PaymentService::ListSKU).Value().Skus) {
            if (sku.Item_config->find(iapId) != std::string::npos) return sku.Id;
        }
        throw std::runtime_error("not on sale: " + iapId);
    }

    // Starts a purchase. Returns when the store is asked for money, or when the purchase ends without that.
    Task<PaymentService::PurchaseResult> Buy(const std::string& iapId = SmallPack) {
        // Without this, a request left from an earlier purchase would end the wait below at once.
        Store().asked.reset();
        Task<PaymentService::PurchaseResult> purchase = Payments().Purchase(SkuOf(iapId), 1, 0.99);
        PlayUntil([&] { return purchase.Done() || Store().asked; });
        return purchase;
    }

    void PayOnThePage() {
        // Throws if the store was not asked, so a Buy that got that far must come first. The
        // address is the part of the text from "http" up to the next quotation mark.
        const std::string& extra = Store().asked.value().extra;
        const size_t start = extra.find("http");
        EXPECT_EQ(NewClient().Post(extra.substr(start, extra.find('"', start) - start), "").status, 200);
    }

    LossyRoad road{server.Port()};
    TemporaryFolder machine;
    // Names the folder of the game's data. Changing it before Start gives a fresh device.
    std::string device = "one";
    // Declared after road and machine, so the game ends before its connection and its folder go
    // away.
    std::optional<AccountApp> app;
    std::vector<int64_t> delivered;  // Ids of the orders whose goods have arrived since the last Start().

private:
    std::set<int64_t> _named;
};
