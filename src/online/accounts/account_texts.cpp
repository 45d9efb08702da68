#include "online/accounts/account_texts.h"

#include <algorithm>

#include "engine/device/device.h"
#include "engine/text/strings.h"
#include "engine/ui/text/text_keys.h"
#include "sim/data/localization.h"

namespace {

struct DefaultAccountText {
    std::string_view key, chinese;
};

// clang-format off
constexpr DefaultAccountText DefaultAccountTexts[] = {
    {"account/account_deactivating_content",
     "该账号处于注销确认期，账号数据将在一段时间后被删除，您是否想要撤销注销申请并重新激活您的账户进行登录？\n\n注：自您提交注销申请之日起15天为注销确认期"},
    {"account/account_deactivating_reactivate", "重新激活账号"},
    {"account/account_deactivating_reactivated_success", "您的账号已激活成功"},
    {"account/account_deactivating_title", "警告"},
    {"cloudsave/I_mul_tip6", "警告"},
    {"cloudsave/cancel", "取消"},
    {"cloudsave/config_not_support_loginType", "暂时不支持此账号类型进行登录"},
    {"cloudsave/confirm", "确定"},
    {"cloudsave/confirm_logout", "确定退出登录？"},
    {"cloudsave/login_error", "登录失败"},
    {"cloudsave/login_success", "登录成功"},
    {"cloudsave/logout_success", "退出登录成功"},
    {"cloudsave/not_fount_account", "该账号未注册，请注册后重新登录"},
    {"cloudsave/password_err", "账号或密码错误"},
    {"player_banned/account_desc_0", "检测到该账号有异常行为"},
};
// clang-format on

// "chinese" for "Chinese" and "Chinese (China)". Empty for a language that the game does not have.
std::string_view LanguageOfTexts(std::string_view name) {
    name = Miscs::Trim(name.substr(0, name.find('(')));
    for (const std::string_view language : {Localization::Chinese, Localization::English}) {
        if (Miscs::EqualsIgnoringCase(name, language)) return language;
    }
    return "";
}

}  // namespace

namespace Accounts {

Localization::Localization(Scope& app)
    : _texts(app.Get<::Localization>()), _labels(app.Get<TextKeys>()), _device(app.Get<Device>()) {
    _labels.languageChanged.Listen(*this, [this] { OnLocalizeEvent.Raise(); });
}

std::string Localization::Text(std::string_view key) const {
    const auto* row = std::ranges::find(DefaultAccountTexts, key, &DefaultAccountText::key);
    return GetNetLocalization(key, row == std::end(DefaultAccountTexts) ? key : row->chinese);
}

std::string Localization::GetNetLocalization(std::string_view key, std::string_view defaultStr) const {
    return GetNetLocalization(key, "", defaultStr);
}

std::string Localization::GetNetLocalization(std::string_view key, std::string_view language,
                                             std::string_view defaultStr) const {
    const std::string_view wanted =
        LanguageOfTexts(language.empty() ? std::string_view(_texts.GetLanguage()) : language);
    for (const LocalizationSentence* sentence : {_texts.Find(key), _texts.Find(defaultStr)}) {
        if (!sentence || wanted.empty()) continue;
        if (const std::string& text = sentence->GetLocalizedStringByLanguage(wanted); !text.empty()) return text;
    }
    return std::string(defaultStr);
}

std::string Localization::GetErrorCodeLocalization(LegacyErrCode err, std::string_view defaultStr) const {
    const std::string builtIn = ErrCodeLocalize::GetMessage(err);
    return GetNetLocalization("Err/" + EnumName(err), defaultStr.empty() ? std::string_view(builtIn) : defaultStr);
}

std::string Localization::CurrentLanguage() const {
    return EnumName(_texts.GetLanguage() == ::Localization::Chinese ? ClientLanguage::Chinese
                                                                    : ClientLanguage::English);
}

void Localization::SetCurrentLanguage(std::string_view language) {
    std::string_view chosen = LanguageOfTexts(language);
    if (chosen.empty()) chosen = _device.Language() == "zh" ? ::Localization::Chinese : ::Localization::English;
    if (chosen == _texts.GetLanguage()) return;
    _texts.SetLanguage(chosen);
    _labels.languageChanged.Raise();
}

std::string_view Localization::GetCultureFromCurrentLanguage() const {
    static constexpr std::string_view Cultures[] = {"en-US", "zh-CN", "zh-TW", "ja-JP", "ru-RU", "ko-KR",
                                                    "es-ES", "pt-PT", "fr-FR", "de-DE", "id-ID", "pl-PL",
                                                    "fa-IR", "ar-EG", "vi-VN", "th-TH"};
    return Cultures[size_t(ClientLanguage2ServerLanguage(CurrentLanguage()))];
}

}  // namespace Accounts
