#include "online/services/privacy/privacy_view_manager.h"

#include <exception>
#include <utility>

#include "engine/base/log.h"
#include "engine/device/device.h"
#include "engine/files/files.h"
#include "engine/ui/text/text_keys.h"
#include "online/platform/http/http_stack.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/platform/kit/localize_manager.h"
#include "online/services/privacy/privacy_document.h"
#include "online/services/service_settings.h"
#include "online/services/web_view/web_view_client.h"

namespace {

namespace PrivacyText {
constexpr int NetworkError = 1, Back = 2, Warning = 3, Exit = 4, Error = 5, Retry = 6, BadDocument = 7,
              BadGameConfig = 8;
}

constexpr const char* PrivacySwitchIsOff =
    "隐私V2 在当前渠道配置已关闭！如需开启请前往中台配置面板勾选 ShowPrivacyPolicy 开关！";

const DistroInfo* ReadableDistro(SdkConfigManager& configs) {
    try {
        return &configs.gameConfig().Distro;
    } catch (const std::exception&) {
        LogError("隐私V2 游戏配置解析错误");
        return nullptr;
    }
}

}  // namespace

PrivacyViewManager::PrivacyViewManager(Scope& app)
    : _app(app),
      _texts(app.Get<LocalizeManager>()),
      _native(app.Need<NativeBridge>()),
      _server(app.Need<ServiceSettings>().endpoint),
      _cachePath(app.Need<Folders>().persistent / "Privacy/cache.txt"),
      _grantStatePath(app.Need<Folders>().persistent / "Privacy/grant_state.txt") {
    app.Lend<PrivacyFlow>(*this);
    app.Get<TextKeys>().languageChanged.Listen(*this, [this] {
        if (_hasReady) FetchData();
    });
}

Task<PrivacyResult> PrivacyViewManager::InitWithCommonHttpClient() {
    const Task<PrivacyResult> grant = _decided.Next();
    _hasReady = false;
    const DistroInfo* distro = ReadableDistro(_app.Get<SdkConfigManager>());
    if (!distro) {
        ShowExitDialog(PrivacyText::Error, PrivacyText::BadGameConfig);
        CompleteGrantTask(false, "游戏配置解析错误");
    } else if (distro->AdditionalRules.ShowPrivacyPolicy) {
        const auto origin = WebOrigin::Of(_server);
        if (distro->BuildConfig.usePDns && origin) _pdnsIP = _app.Get<HttpStack>().Resolver().Resolve(origin->host);
        TryFetchData();
    } else {
        LogInfo("{}", PrivacySwitchIsOff);
        CompleteGrantTask(true, "隐私V2 无法在Eidtor下的Android 平台测试，请知悉！默认通过！");
    }
    return grant;
}

Task<PrivacyResult> PrivacyViewManager::Init() {
    const bool switchedOn = _app.Get<SdkConfigManager>().gameConfig().Distro.AdditionalRules.ShowPrivacyPolicy;
    const Task<PrivacyResult> grant = _decided.Next();
    _hasReady = false;
    if (switchedOn) {
        TryFetchData();
    } else {
        LogInfo("{}", PrivacySwitchIsOff);
        CompleteGrantTask(true, PrivacySwitchIsOff);
    }
    return grant;
}

Task<PrivacyResult> PrivacyViewManager::FetchWithRetries() {
    const Task<PrivacyResult> grant = _decided.Next();
    CheckNetWork() ? HandleHasNetWork() : HandleNoNetWork();
    return grant;
}

// Never calls the callback.
void PrivacyViewManager::SetRetryTimes(int times, std::function<void()>) { _retryTimes = times; }

void PrivacyViewManager::FetchFailUseCache() {
    if (auto cached = CachedDocument()) {
        _document = std::move(cached);
        _hasReady = true;
        return ShowPopWindow(0, {});
    }
    ShowExitDialog(PrivacyText::Warning, PrivacyText::NetworkError);
    CompleteGrantTask(false, "network error");
}

bool PrivacyViewManager::CheckIsInited() {
    _inited = !SdkConfigManager::GetDistroId().empty();
    if (!_inited) {
        LogError("获取到的m_distroId为空，请检查游戏配置");
        CompleteGrantTask(false, "隐私初始化失败");
    }
    return _inited;
}

std::optional<AgreementInfo> PrivacyViewManager::GetAssetJObject() const {
    return IsReadyFor("ShowPopWindow") ? _document : std::nullopt;
}

void PrivacyViewManager::ShowPopWindow(int, std::function<void()>) {
    if (IsReadyFor("ShowPopWindow")) _native.ShowAndroidPrivacyWindow();
}

void PrivacyViewManager::ShowPrivacyPage(int sortingOrder, std::function<void()> closed) {
    if (IsReadyFor("ShowPrivacyPage")) ShowAgreementList.Raise({sortingOrder, std::move(closed)});
}

void PrivacyViewManager::OnAgreeBtnClick() {
    SaveLocalGrantState(true);
    CompleteGrantTask(true, "");
}

void PrivacyViewManager::OnRefuseBtnClick() {
    SaveLocalGrantState(false);
    CompleteGrantTask(false, "");
    Quit();
}

void PrivacyViewManager::TellBadDocument() {
    if (!GetLocalGrantState()) return FetchFailNoUseCache();
    ShowDialog.Raise(
        {.title = _texts.GetLocalTextById(PrivacyText::Error),
         .content = _texts.GetLocalTextById(PrivacyText::BadDocument) + std::to_string(PrivacyText::BadDocument),
         .confirmText = _texts.GetLocalTextById(PrivacyText::Back)});
}

// Stores whether the player has agreed. If the disk is full, he can still go on.
void PrivacyViewManager::SaveLocalGrantState(bool granted) const {
    Guarded("The consent is not saved", [&] { WriteFile(_grantStatePath, granted ? "True" : "False"); });
}

bool PrivacyViewManager::GetLocalGrantState() const {
    const std::optional<std::string> state = ReadFile(_grantStatePath);
    if (!state) LogInfo("缓存路径{}未获取到隐私的缓存，可能是第一次安装或者清除了数据！", _grantStatePath.native());
    return state && PrivacyDocument::ReadsAsTrue(*state);
}

std::optional<std::string> PrivacyViewManager::GetCachePrivacy() const {
    std::optional<std::string> cached = ReadFile(_cachePath);
    if (!cached) LogInfo("缓存路径{}未获取到隐私的缓存，可能是第一次安装", _cachePath.native());
    return cached;
}

WebViewClient& PrivacyViewManager::GetWebviewClient() const { return _app.Get<WebViewClient>(); }
std::string PrivacyViewManager::GetLocalArea() const { return _texts.GetLocalArea(); }
std::string PrivacyViewManager::GetGameLanguage() const { return _texts.GetGameLanguage() + "_" + GetLocalArea(); }
std::string PrivacyViewManager::GetGameVersion() const {
    return _app.Get<CommonAgent>().currentBundleVersion().version;
}

void PrivacyViewManager::TryFetchData() {
    LogInfo("隐私V2功能 在当前渠道配置已开启！如需关闭请前往中台配置面板取消勾选 ShowPrivacyPolicy 开关！");
    DoLoading(true);
    FetchData();
    _hasReady = true;
    CompleteGrantTask(true, "安卓原生");
}

// Gets the document through the NativeBridge. If the answer can't be read, keeps the last document.
bool PrivacyViewManager::FetchData() {
    _privacyJson = _native.GetPrivacyJson();
    LogInfo("获取到安卓的隐私配置:\n{}", _privacyJson);
    if (_privacyJson.empty()) {
        LogError("[中台] 获取到安卓的隐私配置为空,请检查是否没有设置安卓的隐私启动Activity");
        return false;
    }
    std::optional<AgreementInfo> document = PrivacyDocument::Parse(_privacyJson, _server);
    if (!document) {
        LogError("[中台] 从安卓原生解析隐私数据错误！");
        return false;
    }
    _document = std::move(document);
    return true;
}

void PrivacyViewManager::CompleteGrantTask(bool granted, std::string note) {
    DoLoading(false);
    _decided.Raise({granted, std::move(note)});
}

void PrivacyViewManager::DoLoading(bool shown) {
    if (_isNeedLoading) ShowLoading.Raise(shown);
}

bool PrivacyViewManager::IsReadyFor(const char* action) const {
    if (!_hasReady) LogError("中台 隐私模块 行为：{} Reason:还未获取到隐私数据!", action);
    return _hasReady;
}

void PrivacyViewManager::Quit() const { _app.Get<CommonUiUtil>().OnApplicationQuit(); }

bool PrivacyViewManager::CheckNetWork() const {
    if (WebOrigin::Of(_server).value_or(WebOrigin{}).IsReachableFrom(_app.Get<Device>())) return true;
    LogInfo("There is no network: NotReachable");
    return false;
}

void PrivacyViewManager::HandleHasNetWork() {
    DoLoading(true);
    bool fetched = false;
    for (int attempt = 0; attempt < _retryTimes && !fetched; ++attempt) fetched = FetchData();
    DoLoading(false);
    if (fetched && ValidityCheck()) return HandleFetchSuccess();
    GetLocalGrantState() ? CheckClientSwitch() : FetchFailNoUseCache();
}

void PrivacyViewManager::HandleNoNetWork() {
    GetLocalGrantState() ? CheckClientSwitch() : OfferRetry(_texts.GetLocalTextById(PrivacyText::NetworkError));
}

bool PrivacyViewManager::ValidityCheck() const {
    if (PrivacyDocument::ModalConfigOf(*_document)) return true;
    LogError("拉取到的隐私数据json中，不含有modalConfig字段的数据{}", _privacyJson);
    return false;
}

void PrivacyViewManager::HandleFetchSuccess() {
    _hasReady = true;
    const bool asksAnew = CheckIfPopWindowNet();
    // Withdraws the old consent first, so that it does not count for the new document.
    if (asksAnew) SaveLocalGrantState(false);
    Guarded("The privacy document is not kept", [&] { WriteFile(_cachePath, _privacyJson); });
    if (asksAnew || !GetLocalGrantState()) return ShowPopWindow(0, {});
    CompleteGrantTask(true, "");
}

bool PrivacyViewManager::CheckIfPopWindowNet() const {
    const std::optional<AgreementInfo> cached = CachedDocument();
    const bool changed = !cached || cached->Id != _document->Id;
    return changed && PrivacyDocument::ModalConfigOf(*_document)->IsVisible();
}

void PrivacyViewManager::CheckClientSwitch() {
    std::optional<AgreementInfo> cached = CachedDocument();
    _hasReady = cached.has_value();
    if (cached) _document = std::move(cached);
    CompleteGrantTask(true, "no fetch data but has agree privacy and client do not need pop state:False");
}

// Offers to try again. The message ends with the last number of the server's IP address, if known, for the support.
void PrivacyViewManager::FetchFailNoUseCache() {
    std::string code = std::to_string(PrivacyText::BadDocument);
    if (_pdnsIP && _pdnsIP->Done() && !_pdnsIP->Answer().empty()) {
        const std::string address = _pdnsIP->Answer().front();
        code += " " + address.substr(address.rfind('.') + 1);
    }
    OfferRetry(_texts.GetLocalTextById(PrivacyText::BadDocument) + code);
}

void PrivacyViewManager::OfferRetry(std::string content) {
    ShowDialog.Raise({.title = _texts.GetLocalTextById(PrivacyText::Error),
                      .content = std::move(content),
                      .confirmText = _texts.GetLocalTextById(PrivacyText::Retry),
                      .onConfirm = [this] { FetchWithRetries(); },
                      .cancelText = _texts.GetLocalTextById(PrivacyText::Exit),
                      .onCancel = [this] { Quit(); }});
}

void PrivacyViewManager::ShowExitDialog(int titleId, int contentId) {
    ShowDialog.Raise({.title = _texts.GetLocalTextById(titleId),
                      .content = _texts.GetLocalTextById(contentId),
                      .confirmText = _texts.GetLocalTextById(PrivacyText::Exit),
                      .onConfirm = [this] { Quit(); }});
}

std::optional<AgreementInfo> PrivacyViewManager::CachedDocument() const {
    const std::optional<std::string> json = GetCachePrivacy();
    if (!json) return std::nullopt;
    std::optional<AgreementInfo> cached = PrivacyDocument::Parse(*json, _server);
    if (!cached) LogWarning("隐私 缓存的隐私配置可能出现了问题。进行覆盖");
    return cached;
}
