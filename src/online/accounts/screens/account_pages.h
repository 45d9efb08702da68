#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "online/accounts/session/account_state_manager.h"
#include "online/services/web_view/web_view_client.h"

struct ServiceSettings;

// Web pages about the player's account. Only pages from the accounts' own web server get the session token.
class AccountPages : public Owner {
public:
    explicit AccountPages(Scope& app);

    // Opens the page for binding an e-mail address.
    // SdkEvents::OnBindEmail gets its result: "0" (bound), "1" (failed) or "2" (cancelled).
    void BindEmail();

    // Opens the page for deleting the account. If the player deletes it, he is signed out.
    void LogOff();
    std::string GetLogOffURL() const;

    // A page that explains how to sign in and where the game is saved. It needs no session.
    std::string CloudSaveWebUrl() const;

private:
    using Message = WebViewClient::JSMessage;

    // One visit to a page, with the result that the page has reported so far.
    struct Visit : Owner {
        std::string token;
        std::string state = "2", resultData = "Cancel";
    };

    std::string ProductionAddress() const;
    std::string BaseAddress() const;
    bool MayTalkToPage() const;

    // Opens a page. `take` gets its messages, except "refresh-token". False if the page can't be opened.
    bool Open(const std::string& path, void (AccountPages::*take)(const Message&));
    void LogLoad(std::string_view heading, const WebViewClient::PageLoaded& page);
    void RunSessionScript();

    void TakeBindingMessage(const Message& message);
    void TakeBoundEmail(const std::string& data);
    void TakeDeletionMessage(const Message& message);

    AccountStateManager& _state;
    const ServiceSettings& _settings;
    WebViewClient& _webView;
    LogHelper& _log;
    std::optional<Visit> _visit;
};
