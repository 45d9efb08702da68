#include "meta/windows/realname/verify_real_name_view.h"

#include "engine/app/app.h"
#include "engine/object/scenes.h"
#include "meta/windows/realname/real_name_guide_view.h"
#include "meta/windows/realname/visitor_confirm_view.h"
#include "online/accounts/account_sdk.h"
#include "online/loading/loading_manager.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/platform/kit/net_localization.h"
#include "online/realname/engine/easy_real_name_agent.h"
#include "online/realname/records/player_birth_name_data.h"
#include "online/services/service_settings.h"
#include "sim/data/localization.h"

namespace {

struct IdentifyName {
    const char* name;
    IdentifyType type;
};
constexpr IdentifyName IdentifyNames[] = {
    {"身份证", IdentifyType::IdCard}, {"港澳台", IdentifyType::BirthDay}, {"海外", IdentifyType::Outseas}};

constexpr char ChangeText[] =
    "您只有一次修改实名信息的机会，请确保填写的是真实有效的身份信息。我们承诺将严格保护您的个人信息安全。";
constexpr char VerifyText[] =
    "根据国家新闻出版署《关于防止未成年人沉迷网络游戏的通知》"
    "与《关于进一步严格管理切实防止未成年人沉迷网络游戏的通知》，游戏用户需使用真实有效的身份证信息进行实名认证。"
    "未成年人只能在<b>周五、周六、周日</b>和<b>法定节假日</b>的<b>20时至21时</b>进行游戏。";

// Removes everything but digits and X from an identity number, and cuts it to 18 characters.
std::string CleanNumber(std::string text) {
    constexpr size_t LongestNumber = 18;
    std::erase_if(text, [](char each) { return !(each >= '0' && each <= '9') && each != 'X' && each != 'x'; });
    return text.substr(0, LongestNumber);
}

std::string FormText(Scope& app, bool isChange) {
    const auto& texts = app.Get<NetLocalization>();
    const std::string text = isChange ? texts.GetNetLocalization("realname/ui_desc_changed", ChangeText)
                                      : texts.GetNetLocalization("realname/verify_view_content", VerifyText);
    const auto* windows = app.Find<VantorRealNameUiUtil>();
    return windows ? windows->FixVerifyRealNameViewTextEvent.Apply(text) : text;
}

// Whether the player may play now. Also false if IsFakeTime finds that the clock was set back.
bool CanPlayOn(Scope& app) {
    auto& agent = app.Get<EasyRealNameAgent>();
    return !agent.IsFakeTime() && agent.CanPlayWithCADPA().allowed;
}

VerifyRealNameView::Offer OfferOf(Scope& app) {
    const RealNameConfig& config = app.Get<RealNameSettings>().Config();
    const bool canPlay = CanPlayOn(app);
    const bool isVerified = app.Get<PlayerBirthNameDatas>().IsVerified();
    const bool mustGo = !canPlay && config.IsAdditionForceQuit, staysInGame = !config.AdditionGotoSceneName.empty();
    return {.isChange = isVerified,
            .canClose = isVerified && canPlay,
            .mustQuit = mustGo && !staysInGame,
            .mustLeave = mustGo && staysInGame,
            .canLogOut = app.Need<Scenes>().Name() == StartSceneName,
            .identifyTypes = config.SupportIdentifyType};
}

}  // namespace

void VerifyRealNameView::ShowRealNameView(Scope& app, const std::string& calledFrom) {
    auto& windows = app.Get<VantorRealNameUiUtil>();
    const bool isInit = app.Get<EasyRealNameAgent>().IsInit();
    if (!isInit) app.Get<KitLog>().Log("EasyRealNameAgent is not init, hide view");
    if (!isInit || windows.FindView<RealNameGuideView>() || windows.FindView<VisitorConfirmView>())
        return HideRealNameView(app);
    const Offer offer = OfferOf(app);
    const auto form = windows.GetView<VerifyRealNameView>();
    form->CalledFrom = calledFrom;
    form->Init(offer);
}

void VerifyRealNameView::HideRealNameView(Scope& app) {
    app.Get<VantorRealNameUiUtil>().HideView<VerifyRealNameView>();
}

void VerifyRealNameView::OnAwake() {
    OfferTypes(int(IdentifyType::IdCard));
    IdentifyTypeDropdown->onValueChanged.Listen(*this, [this](int option) {
        _identifyType = _offered[size_t(option)];
        RefleshIndentify();
    });
    IdCardNumberInputField->onValueChanged.Listen(*this, [this](const std::string& typed) {
        const std::string clean = CleanNumber(typed);
        if (clean != typed) IdCardNumberInputField->SetText(clean);
    });
    // Closes the form if the server identifies the player while the form is open.
    Scope& app = GetScope().Need<App>();
    auto& identities = app.Get<PlayerBirthNameDatas>();
    app.Get<EasyRealNameAgent>().GetRealNameEvent.Listen(
        *this, [this, &identities, wasKnown = identities.IsVerified()](const EasyRealNameAgent::FetchedRealName&) {
            if (!wasKnown && identities.IsVerified()) Close();
        });
}

void VerifyRealNameView::Init(const Offer& offer) {
    _text = FormText(GetScope().Need<App>(), offer.isChange);
    ExitBtn->SetActive(offer.canClose);
    VisitorBtn->SetActive(offer.canVisit);
    QuitBtn->SetActive(offer.mustQuit);
    KnowBtn->SetActive(offer.mustLeave);
    LogOutBtn->SetActive(offer.canLogOut);
    OfferTypes(offer.identifyTypes);
    RefleshIndentify();
}

void VerifyRealNameView::OfferTypes(int identifyTypes) {
    std::vector<IdentifyType> offered;
    std::vector<std::string> names;
    for (const auto& [name, type] : IdentifyNames) {
        if (!(identifyTypes & int(type))) continue;
        offered.push_back(type);
        names.push_back(GetScope().Need<Localization>().Translate(name));
    }
    if (offered.empty()) return OfferTypes(int(IdentifyType::IdCard));
    if (offered == _offered) return;
    _offered = std::move(offered);
    _identifyType = _offered[0];
    IdentifyTypeDropdown->SetOptions(std::move(names));
    IdentifyTypeDropdown->SetValueWithoutNotify(0);
}

void VerifyRealNameView::RefleshIndentify() {
    constexpr char OverseasText[] = "由于海外玩家实名系统尚未完善，还请您联系客服进行人工处理";
    const bool isOverseas = _identifyType == IdentifyType::Outseas;
    DecribeText->SetText(isOverseas ? GetScope().Need<Localization>().Translate(OverseasText) : _text);
    NameGa->SetActive(!isOverseas);
    // Lists write short Chinese names with a blank inside, and input methods easily add one at the end.
    NameInputField->dropsSpaces = _identifyType == IdentifyType::IdCard;
    idGa->SetActive(_identifyType == IdentifyType::IdCard);
    birthGa->SetActive(_identifyType == IdentifyType::BirthDay);
    VerifyRealNameBtn->SetActive(!isOverseas);
    CustomerServiceBtn->SetActive(isOverseas);
}

// Closes the form if the typed identity is accepted.
Task<> VerifyRealNameView::Submit() {
    const bool isBirthday = _identifyType == IdentifyType::BirthDay;
    const std::string birthday = YearInputField->Text() + "/" + MonthInputField->Text() + "/" + DayInputField->Text();
    const std::string personId = isBirthday ? birthday : IdCardNumberInputField->Text();
    auto& agent = GetScope().Need<App>().Get<EasyRealNameAgent>();
    const RealNameOutcome outcome = co_await agent.VerifyRealNameInfo(NameInputField->Text(), personId, _identifyType);
    if (outcome.ok) Close();
}

void VerifyRealNameView::OnClickVisitor() {
    Scope& app = GetScope().Need<App>();
    Close();
    VisitorConfirmView::ShowWindow(app);
}

void VerifyRealNameView::OnClickCustomerService() {
    Scope& app = GetScope().Need<App>();
    app.Get<CommonUiUtil>().OpenUlr(app.Need<ServiceSettings>().endpoint + "/zh/brass-moor/support");
}

void VerifyRealNameView::OnClickLeave() {
    Scope& app = GetScope().Need<App>();
    Close();
    const bool mustGo = app.Get<RealNameSettings>().Config().IsAdditionForceQuit;
    if (mustGo && !CanPlayOn(app)) app.Get<VantorRealNameUiUtil>().SendAway();
}

void VerifyRealNameView::OnClickLogOut() { GetScope().Need<AccountSdk>().Logout({}, true); }

bool VerifyRealNameView::OnEvent(NavigationEvent event) {
    if (event == NavigationEvent::Back && CanPlayOn(GetScope().Need<App>())) Close();
    return true;
}
