/*
 * Joins two things behind one client: the agreement service, called over HTTP through
 * ServiceClient, and the privacy flow, which shows the pages and is found in the app's scope. The
 * calls to the service return what ServiceClient's Call gives, while the other methods pass their
 * arguments straight to the flow. Setup alone turns the flow's exceptions into a result.
 */
#pragma once

#include <functional>
#include <optional>
#include <stop_token>
#include <string>
#include <utility>

#include "engine/base/scope.h"
#include "engine/math/color.h"
#include "online/services/service_client.h"
#include "online/services/start_messages.h"

struct PrivacyResult {
    bool isOK = false;  // If false, the game must not start.
    std::string extra;  // The reason, for the log.
};

// The part of the privacy flow that AgreementClient uses. Find it in the app's scope.
class PrivacyFlow {
public:
    virtual ~PrivacyFlow() = default;

    virtual Task<PrivacyResult> InitWithCommonHttpClient() = 0;
    virtual std::optional<AgreementInfo> GetAssetJObject() const = 0;
    virtual void ShowPopWindow(int sortingOrder, std::function<void()> closed) = 0;
    virtual void ShowPrivacyPage(int sortingOrder, std::function<void()> closed) = 0;
    virtual void SetHyperLinkColor(Color color) = 0;
    virtual void SetRetryTimes(int times, std::function<void()> finished) = 0;
    virtual void IsNeedLoading(bool needed) = 0;
};

class AgreementClient : public ServiceClient {
public:
    // Keeps a reference to the scope, which must therefore outlive the client.
    AgreementClient(Scope& app, std::string baseUrl, HttpClient& http)
        : ServiceClient(std::move(baseUrl), http, {"Pandrel.Agreement.V1"}), _app(app) {}

    auto AgreementsGetAsync(std::stop_token stop = {}) const { return Call(AgreementApi::AgreementsGet, stop); }
    auto AgreementsPostAsync(std::stop_token stop = {}) const { return Call(AgreementApi::AgreementsPost, stop); }

    // Starts the privacy flow. Never throws: if the flow throws, `isOK` is false.
    Task<PrivacyResult> Setup() const;

    // This method and the forwarding ones below catch nothing, so an exception from the flow
    // reaches the caller.
    std::optional<AgreementInfo> GetPrivacyJson() const { return Flow().GetAssetJObject(); }
    void ShowPopWindow(int order, std::function<void()> closed) { Flow().ShowPopWindow(order, std::move(closed)); }
    void ShowPrivacyPage(int order, std::function<void()> closed) { Flow().ShowPrivacyPage(order, std::move(closed)); }
    void SetHyperLinkColor(Color color) { Flow().SetHyperLinkColor(color); }
    void SetRetryTimes(int times, std::function<void()> finished) { Flow().SetRetryTimes(times, std::move(finished)); }
    void IsNeedLoading(bool needed) { Flow().IsNeedLoading(needed); }

private:
    // Looks the flow up at each call instead of in the constructor, so the client can be built
    // before the scope has a flow.
    PrivacyFlow& Flow() const { return _app.Need<PrivacyFlow>(); }

    Scope& _app;
};
