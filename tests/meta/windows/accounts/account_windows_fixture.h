#pragma once

#include <chrono>
#include <string>

#include "engine/screen/input.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "meta/windows/accounts/account_sdk_ui_facade.h"
#include "meta/windows/online_windows_fixture.h"
#include "online/accounts/password/account_sdk_controller.h"
#include "online/platform/http/http_stack.h"
#include "server/test_server.h"

// Account windows that call the real server.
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

    // Waits until the button is there, and presses it.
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

    std::string FetchCode(const std::string& recipient, std::string_view button = "proof/send") {
        Press(button);
        if (recipient != Address) Press("window_dialog/window/buttons/confirm");
        EXPECT_TRUE(WaitFor([&] { return !Named<Button>(button).interactable; }));
        return server.CodeFor(recipient);
    }

    std::string TextOf(std::string_view path) { return Named<Label>(path).ParsedText(); }

    // Registers the phone as if the player had done it earlier.
    void RegisterPhone() {
        const auto& client = Manager().Client.UserAuth;
        Await(client.SendVerificationCodeAsync({UserAuthService::VerificationKind::Phone, PhoneNumber})).Unwrap();
        Await(client.RegisterByPhoneAsync({PhoneNumber, Password, server.CodeFor(PhoneNumber)})).Unwrap();
        Pass(std::chrono::seconds(61));
    }
    void RegisterAddress() {
        Await(Manager().Client.UserAuth.RegisterByEmailAsync({Address, Password})).Unwrap();
        EXPECT_EQ(OpenLink(Password), 200);
    }
    bool LogsIn(const std::string& account, const std::string& password = Password) {
        Pass(std::chrono::seconds(61));
        return Await(Flows().EmailOrPhoneLogin(account, password)).ok;
    }

    // Sends the password to the newest link for the address.
    int OpenLink(const std::string& password) {
        const HttpRequest form{
            .method = HttpMethod::Post, .url = server.LinkFor(Address), .body = "password=" + password};
        return Await(app.Get<HttpStack>().Send(form)).Unwrap().status;
    }

    template <typename T>
    T Await(const Task<T>& task) {
        EXPECT_TRUE(WaitFor([&] { return task.Done(); }));
        return task.Answer();
    }

    // Advances the game's and the server's wall clocks.
    void Pass(std::chrono::seconds time) {
        app.Need<ManualWallClock>().Advance(time);
        server.clock.Advance(time);
    }

    TestServer server;
};
