#include "online/platform/desktop/desktop_layer.h"

#include <map>
#include <utility>

#include "engine/base/scope.h"
#include "engine/device/device.h"
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/net/host_lookup.h"
#include "engine/net/udp_socket.h"
#include "engine/random/guid.h"
#include "online/platform/bridge/alipdns_helper.h"
#include "online/platform/kit/storage/json_helper.h"
#include "online/platform/kit/storage/json_text.h"
#include "sim/data/localization.h"

namespace {

using JsonMembers = OrderedMap<std::string, RawJson>;

std::string FirstNativeText(const NativeArguments& arguments) { return NativeCast<std::string>(arguments.at(0)); }

NativeHandle NativeObjectAnswering(const char* method, const NativeValue& result) {
    const auto object = NativeTable::Make();
    object->AnswerAll({method}, result);
    return object;
}

// Returns the host's addresses, each followed by ";".
std::string SystemAddressesOf(const std::string& host) {
    std::string addresses;
    for (const uint32_t found : FindHosts(host)) addresses += UdpAddress{found}.HostText() + ';';
    return addresses;
}

}  // namespace

// Not changed after the start, so any thread may read it.
class DesktopLayer::Runtime : public NativeRuntime {
public:
    bool IsAndroid() const override { return false; }
    NativeHandle Activity() override { return activity; }
    NativeHandle FindClass(std::string_view name) override {
        const auto found = _classes.find(name);
        return found == _classes.end() ? nullptr : found->second;
    }

    NativeTable& AddClass(std::string_view name) { return *(_classes[name] = NativeTable::Make()); }

    const std::shared_ptr<NativeTable> activity = NativeTable::Make();

private:
    std::map<std::string_view, std::shared_ptr<NativeTable>> _classes;
};

DesktopLayer::DesktopLayer(Scope& app, std::filesystem::path sessionFolder)
    : _device(app.Get<Device>()),
      _folders(app.Need<Folders>()),
      _texts(app.Get<Localization>()),
      _sessionFolder(std::move(sessionFolder)),
      _runtime(std::make_shared<Runtime>()),
      _bridge(app.Make<NativeBridge>(app, _runtime)) {
    AnswerActivityCalls(*_runtime->activity);
    AnswerAgentCalls(*_runtime->activity);
    AddClasses();
    _bridge.Send("AgentHub", "recvAndroidAgentCreated");
}

void DesktopLayer::AnswerActivityCalls(NativeTable& activity) {
    activity.AnswerAll({"callEnterServer", "callCreateRole", "callEnterGame", "callRoleLevelUp",
                        "callInitAudioFocusAgent", "callAbandonAudioFocus", "getContentResolver"},
                       {});
    activity.AnswerAll({"callGetChannelId", "callGetChannelTag", "callGetProduct", "callGetOldHistoryOrderList"}, "");
    activity.AnswerAll({"callCanShowExitDialog"}, false);
    activity.AnswerAll({"callRequestAudioFocus"}, true);
    activity.AnswerAll({"getFilesDir"}, NativeObjectAnswering("toString", (_folders.persistent / "files").native()));
    activity.AnswerAll({"getDataDir"}, NativeObjectAnswering("toString", _folders.persistent.native()));
    activity.Answer("getAndroidID", [this](auto&) { return _device.Id(); });
    activity.Answer("callGetGameVersion", [this](auto&) { return _gameVersion; });
    activity.On("callSetGameVersion", [this](auto& arguments) { _gameVersion = FirstNativeText(arguments); });

    activity.Answer("callGetProtocolsJson", [this](auto&) { return PrivacyDocument(); });
    activity.Answer("callGetPrivacyJsonInfo", [this](auto& arguments) {
        const auto members = JsonHelper::ParseJson<JsonMembers>(PrivacyDocument()).value_or(JsonMembers());
        return TextOfJson(members.GetValueOrDefault(FirstNativeText(arguments)));
    });
    activity.On("callShowPrivacy", [this](auto&) { ShowPrivacy.Raise(); });
    activity.On("toast", [this](auto& arguments) { Toast.Raise(FirstNativeText(arguments)); });
    activity.On("showExitDialog", [this](auto& arguments) { ShowExitDialog.Raise(FirstNativeText(arguments)); });
}

void DesktopLayer::AnswerAgentCalls(NativeTable& activity) {
    activity.Answer("getUnlinkAgent", [this](auto&) { return MakeAgent(); });
    activity.On("callInitSdk", [this](auto&) {
        for (const std::string& path : _agentPaths) _bridge.Send(path, "recvSdkInitSuccess");
    });
}

void DesktopLayer::AddClasses() {
    constexpr int FirstLevelWithHttpDns = 26;
    _runtime->AddClass(AlipdnsHelper::VersionClass).Set("SDK_INT", FirstLevelWithHttpDns);
    _runtime->AddClass(AlipdnsHelper::WrapperClass).Answer("getIPsV4ByHost", [](auto& arguments) {
        return SystemAddressesOf(FirstNativeText(arguments));
    });
    _runtime->AddClass("java.util.Locale").Answer("getDefault", [this](auto&) {
        return NativeObjectAnswering("getCountry", _device.Region());
    });
    _runtime->AddClass("android.provider.Settings$Secure").Answer("getString", [this](auto& arguments) {
        return arguments.at(1) == NativeValue("android_id") ? _device.Id() : "";
    });
    _runtime->AddClass("com.pandrelsdk.sdkbridge.util.PermissionUtil").AnswerAll({"checkPermissions"}, false);

    const auto logReader = NativeTable::Make();
    logReader->AnswerAll({"canReadFromLogcat"}, false);
    logReader->AnswerAll({"Stop"}, {});
    _runtime->AddClass("com.pandrel.logcollector.LogCollector").AnswerAll({NativeObject::Constructor}, logReader);
}

// Makes the platform's side of an agent. It can sign in and out, but every payment and every ad fails.
NativeHandle DesktopLayer::MakeAgent() {
    const auto agent = NativeTable::Make();
    const auto path = std::make_shared<std::string>();
    agent->On("callLinkAgent",
              [this, path](auto& arguments) { _agentPaths.insert(*path = FirstNativeText(arguments)); });
    agent->On("callLogin", [this, path](auto&) {
        try {
            _bridge.Send(*path, "recvLogin", LoginAnswer());
        } catch (const std::filesystem::filesystem_error& failure) {
            _bridge.Send(*path, "recvLoginFail", failure.what());
        }
    });
    agent->On("callLogout", [this, path](auto&) { _bridge.Send(*path, "recvLogout"); });
    agent->On("callPay", [this, path](auto&) { _bridge.Send(*path, "recvPayFail"); });
    agent->On("callGetHistoryOrders", [this, path](auto&) { _bridge.Send(*path, "recvHistoryOrders"); });
    agent->On("callRestoreAllUnConsumeProducts", [this, path](auto&) { _bridge.Send(*path, "recvHistoryOrders"); });
    agent->Set("hasFetchProductFinish", true);
    agent->Set("hasSendPurchaseFinish", true);
    agent->On("callShowAd", [this, path](auto& ad) { _bridge.Send(*path, "recvAdFail", FirstNativeText(ad)); });
    agent->AnswerAll({"callIsAdReady", "callCanShowExitDialog"}, false);
    agent->AnswerAll({"callGetChannelId"}, "");
    agent->AnswerAll(
        {"callLoginConfirmSuccess", "callSwitchUser", "callVisitorBindAccount", "callShowAccountSetting",
         "callRealNameAuth", "callRequestRealName", "callSyncAdConfigs", "callEntryAdScenario", "callLoadAllAd",
         "callLoadAd", "callSetAdPersonalized", "callPrivacyAgree", "callCheckUpdate", "callReview",
         "callCustomerService", "callConfirmPaySuccess", "callConsumeAllOrders", "callRequestProductInfo"},
        {});
    return agent;
}

// The agreements in the game's language. Their links are paths on the app's server.
std::string DesktopLayer::PrivacyDocument() const {
    const char* file =
        _texts.GetLanguage() == Localization::Chinese ? "server/agreements.zh.json" : "server/agreements.en.json";
    return ReadFile(_folders.readOnly / file).value_or("");
}

// Returns the secret twice: some kinds of login read `token`, others `identityToken`.
std::string DesktopLayer::LoginAnswer() const {
    const std::filesystem::path file = _sessionFolder / "AgentSecret";
    std::string secret = ReadFile(file).value_or("");
    if (secret.empty()) {
        secret = Guid::NewGuid().ToString() + Guid::NewGuid().ToString();
        WriteFile(file, secret, FileAccess::OwnerOnly);
    }
    return JsonHelper::ToJson(OrderedMap<std::string, std::string>{{"token", secret}, {"identityToken", secret}});
}
