#pragma once

#include <chrono>
#include <string>

#include "engine/screen/input.h"
#include "meta/windows/accounts/account_sdk_ui_facade.h"
#include "meta/windows/online_windows_fixture.h"
#include "online/accounts/password/account_sdk_controller.h"
#include "server/test_server.h"

// The accounts' windows at the real server. The player has a finger and a keyboard, and reads his codes in the server's
// outbox.
class AccountWindowsFixture : public OnlineWindowsFixture {
protected:
    static inline const std::string PhoneNumber = "13800000000", OtherNumber = "13900000001", Address = "ann@gmail.com",
                                    Password = "correct4horse";

    void Start(const std::string& distribution) {
        StartAt(server.Url(), distribution);
        Facade().ShowView();
    }

    AccountSdkUIFacade& Facade() { return app.Need<AccountSdkUIFacade>(); }
    AccountSdkController& Flows() { return app.Get<AccountSdkController>(); }
    AccountStateManager& Manager() { return app.Need<AccountStateManager>(); }

    bool IsOpen(std::string_view window) { return bool(app.Need<Scenes>().Find(window)); }

    // Once it has come to rest and can be pressed.
    void Press(std::string_view path) {
        ASSERT_TRUE(WaitFor([&] { return IsOpen(path); })) << path;
        Wait(0.4);
        Tap(path);
    }
    void Type(std::string_view field, const std::string& text) {
        Press(field);
        Frame([](Input& input) { input.strokes = {{KeyStroke::SelectAll}, {KeyStroke::Backspace}}; });
        Frame([&](Input& input) { input.strokes = {{KeyStroke::Text, text}}; });
    }

    template <typename T>
    T Await(const Task<T>& task) {
        EXPECT_TRUE(WaitFor([&] { return task.Done(); }));
        return task.Answer();
    }

    // On all clocks, so that none takes the next tap for one too many.
    void Pass(std::chrono::seconds time) {
        app.Need<ManualWallClock>().Advance(time);
        server.clock.Advance(time);
    }

    TestServer server;
};
