#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/task/event.h"
#include "online/services/agreement_client.h"
#include "online/services/privacy/privacy_native_bridge.h"

class LocalizeManager;
class WebViewClient;

// Gets the privacy document during the start. FetchWithRetries also gets the player's consent, and stores both.
class PrivacyViewManager : public PrivacyFlow, public Owner {
public:
    struct Dialog {
        std::string title, content, confirmText;
        std::function<void()> onConfirm;
        std::string cancelText = "";  // If it is empty, there is only one button.
        std::function<void()> onCancel = {};
    };
    struct PageRequest {
        int sortingOrder = 0;
        std::function<void()> closed;
    };

    explicit PrivacyViewManager(Scope& app);

    // Gets the privacy document if the distribution needs one.
    // `isOK` is false only if the distribution's configuration can't be read.
    Task<PrivacyResult> InitWithCommonHttpClient() override;
    Task<PrivacyResult> Init();  // Throws if the distribution's configuration can't be read.

    // Gets the privacy document. Asks for consent if the player has not agreed, or if a changed document requires it.
    Task<PrivacyResult> FetchWithRetries();
    void SetRetryTimes(int times, std::function<void()> finished) override;
    void FetchFailUseCache();
    bool CheckIsInited();

    bool HasReady() const { return _hasReady; }
    bool Inited() const { return _inited; }
    bool IsReadyFor(const char* action) const;  // Returns HasReady. Logs an error if it is false.

    // While HasReady is false, all three only log an error. ShowPopWindow never calls `closed`.
    std::optional<AgreementInfo> GetAssetJObject() const override;
    void ShowPopWindow(int sortingOrder, std::function<void()> closed) override;
    void ShowPrivacyPage(int sortingOrder, std::function<void()> closed) override;

    void OnAgreeBtnClick();
    void OnRefuseBtnClick();  // Quits the game.
    void TellBadDocument();   // Called if the document has no text to agree to.
    bool GetLocalGrantState() const;
    std::optional<std::string> GetCachePrivacy() const;

    void SetHyperLinkColor(Color color) override { hyperLinkColor = color; }
    void IsNeedLoading(bool needed) override { _isNeedLoading = needed; }
    WebViewClient& GetWebviewClient() const;

    std::string GetLocalArea() const;
    std::string GetGameLanguage() const;  // For example "zh_CN".
    std::string GetGameVersion() const;
    static bool CheckSystemTime() { return true; }
    static void Close() {}

    Event<Dialog> ShowDialog;
    Event<bool> ShowLoading;
    Event<PageRequest> ShowAgreementList;
    std::optional<Color> hyperLinkColor;  // For the links in the consent window.

private:
    void TryFetchData();
    bool FetchData();
    void SaveLocalGrantState(bool granted) const;
    void CompleteGrantTask(bool granted, std::string note);
    void DoLoading(bool shown);
    void Quit() const;

    bool CheckNetWork() const;
    void HandleHasNetWork();
    void HandleNoNetWork();
    bool ValidityCheck() const;
    void HandleFetchSuccess();
    bool CheckIfPopWindowNet() const;
    void CheckClientSwitch();
    void FetchFailNoUseCache();
    void OfferRetry(std::string content);
    void ShowExitDialog(int titleId, int contentId);
    std::optional<AgreementInfo> CachedDocument() const;

    Scope& _app;
    const LocalizeManager& _texts;
    const PrivacyNativeBridge _native;
    const std::string _server;
    const std::filesystem::path _cachePath, _grantStatePath;

    Event<PrivacyResult> _decided;
    std::string _privacyJson;  // The latest answer of GetPrivacyJson.
    std::optional<AgreementInfo> _document;
    std::optional<Task<std::vector<std::string>>> _pdnsIP;
    int _retryTimes = 1;
    bool _hasReady = false, _inited = false, _isNeedLoading = true;
};
