/*
 * Finds the player's text for a key by trying up to three sources in turn: the game's sentence for
 * the key, the game's sentence for the Chinese default, and the default itself. Text supplies the
 * default from the table below and hands over to GetNetLocalization, which does the search.
 * Language names are first reduced to the game's Chinese or English, so both lookups and language
 * changes work with the same two names. A change goes to the game's texts first and is then
 * announced through the labels' event, which this class passes on as OnLocalizeEvent.
 */
#include "online/accounts/session/account_texts.h"

#include <algorithm>

#include "engine/device/device.h"
#include "engine/text/strings.h"
#include "engine/ui/text/text_keys.h"
#include "sim/data/localization.h"

namespace {

// Both views point at string literals, so a row stays valid for the whole run and can be handed on
// without a copy.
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

    // Wrong input
    {"cloudsave/account_invalid", "账号格式不正确"},
    {"cloudsave/email_format_invalid", "邮箱格式不正确，请输入正确的邮箱格式"},
    {"Err/Email_format_err", "邮箱格式错误，请输入正确的邮箱格式"},
    {"cloudsave/phone_format_invalid", "手机号格式不正确，请输入正确的手机号格式"},
    {"cloudsave/password_cannot_contain_blank", "密码格式错误，请确保密码中不含空格"},
    {"cloudsave/pass_short", "密码长度过短，至少需要6位"},
    {"cloudsave/pass_long", "密码长度过长，不能超过32位"},
    {"account/password_len_invalid", "密码不少于八个字符，必须包含字母和数字"},
    {"account/password_special_invalid", "密码不少于八个字符，必须包含大小写字母，并包含数字或特殊字符"},
    {"cloudsave/different_password", "两次输入密码不一致，请检查密码"},
    {"Err/Passwd_format_err", "密码不能为空"},
    {"Err/Passwd_err", "密码错误"},
    {"cloudsave/operate_too_ofen", "操作频繁，请稍后重试"},

    // Signing in and registering
    {"cloudsave/msg", "通知"},
    {"cloudsave/colon", ":"},
    {"cloudsave/server_error", "无法连接到服务器，请稍后重试"},
    {"cloudsave/no_cache_data", "默认登录失败：没有缓存数据"},
    {"cloudsave/not_login", "您尚未登录，请先登录"},
    {"cloudsave/guide_bind", "请在30天内绑定实际使用的手机号，若超期未绑定导致账号无法登录，请玩家自行负责"},
    {"cloudsave/config_not_support_registeType", "当前配置不支持此账号类型进行注册"},
    {"cloudsave/confirm_email_registe", "验证邮件已发送到邮箱：{0}，请在1h内点击邮件中的链接完成注册"},
    {"cloudsave/reg_success", "注册成功"},
    {"cloudsave/reg_fail", "注册失败"},
    {"cloudsave/email_registed", "该账号已经被注册了"},

    // Verification codes
    {"cloudsave/send_sms", "获取验证码"},
    {"cloudsave/reget_sms", "({0})秒后重新获取"},
    {"cloudsave/confirm_phone_number", "确认手机号码"},
    {"cloudsave/goto_send_smdcode", "我们将发送验证码短信到这个号码 +86 {0}"},
    {"cloudsave/user_cancel", "取消发送"},
    {"cloudsave/send_sms_succes", "验证码已发送"},
    {"cloudsave/input_six_number_smscode", "请输入您收到的六位数字验证码"},
    {"cloudsave/verify_sms_success", "验证成功"},
    {"cloudsave/verify_sms_fail_retry", "验证码错误，请重新获取验证码"},

    // Changing the password
    {"cloudsave/email_sent", "已发送邮件到绑定的邮箱，请在邮箱中确认修改操作"},
    {"cloudsave/account_not_registe_try_after_registe", "该账号未注册，请注册后重试"},
    {"cloudsave/email_sent_fail_unreachable", "重置密码失败：系统邮件无法送达到该邮箱，请联系客服人员"},
    {"cloudsave/change_password_success", "密码修改成功"},
    {"cloudsave/change_password_fail", "重置密码失败"},
    {"cloudsave/change_password_fail_smsCode_invalid", "重置密码失败：验证码错误"},
    {"cloudsave/phone_account_change_password_fail", "手机重置密码失败"},

    // Changing the phone number or address
    {"cloudsave/change_phonenumber_different", "请修改不同的手机号"},
    {"cloudsave/uid_account_cannot_change_account", "渠道账号不允许修改账户"},
    {"cloudsave/phone_already_in_use", "该手机号被占用，请更换手机号"},
    {"cloudsave/email_already_in_use", "该邮箱被占用，请更换邮箱"},
    {"cloudsave/phone_change_account", "手机号更换后，需要用新的手机号登录账号，您现在的手机号是：<b>{0}</b>"},
    {"cloudsave/phone_bind_account", "手机号绑定后，可以用手机号登录账号，您现在的账号是：<b>{0}</b>"},
    {"cloudsave/change_account_success", "账户修改成功"},
    {"cloudsave/change_account_fail", "修改账户失败"},
    {"cloudsave/bind_phone_success", "手机号绑定成功"},
    {"cloudsave/bind_phone_fail", "绑定手机号失败"},
};
// clang-format on

// Turns "Chinese (China)" into "chinese". Returns an empty text for an unknown language.
std::string_view LanguageOfTexts(std::string_view name) {
    // Without a parenthesis, find returns npos and substr keeps the whole name. With one, "Chinese
    // (China)" is cut to "Chinese " and the trim removes the space that is left.
    name = Miscs::Trim(name.substr(0, name.find('(')));
    // In this namespace, Localization is the game's own class, not Accounts::Localization. The
    // returned view belongs to its constant rather than to `name`, so it may outlive the argument.
    for (const std::string_view language : {Localization::Chinese, Localization::English}) {
        if (Miscs::EqualsIgnoringCase(name, language)) return language;
    }
    return "";
}

}  // namespace

namespace Accounts {

Localization::Localization(Scope& app)
    : _texts(app.Get<::Localization>()), _labels(app.Get<TextKeys>()), _device(app.Get<Device>()) {
    // Passing on the labels' event means that listeners here also hear of a change that was raised
    // there without SetCurrentLanguage.
    _labels.languageChanged.Listen(*this, [this] { OnLocalizeEvent.Raise(); });
}

std::string Localization::Text(std::string_view key) const {
    // A key without a row serves as its own default. Localize(LoginErrorCode) relies on this when
    // it passes a Chinese sentence as the key: the sentence is looked up in the game's texts and,
    // if it is not there, shown as it stands.
    const auto* row = std::ranges::find(DefaultAccountTexts, key, &DefaultAccountText::key);
    return GetNetLocalization(key, row == std::end(DefaultAccountTexts) ? key : row->chinese);
}

std::string Localization::Text(std::string_view key, std::string_view argument) const {
    constexpr std::string_view Gap = "{0}";
    std::string text = Text(key);
    // Fills the first gap and no later one; a text without a gap comes back unchanged. With the
    // argument "30", "({0})秒后重新获取" becomes "(30)秒后重新获取".
    if (const size_t place = text.find(Gap); place != text.npos) text.replace(place, Gap.size(), argument);
    return text;
}

std::string Localization::GetNetLocalization(std::string_view key, std::string_view defaultStr) const {
    return GetNetLocalization(key, "", defaultStr);
}

std::string Localization::GetNetLocalization(std::string_view key, std::string_view language,
                                             std::string_view defaultStr) const {
    // An empty `language` stands for the game's current one. A language that LanguageOfTexts does
    // not know leaves `wanted` empty, so both sentences are skipped and the caller gets
    // `defaultStr`.
    const std::string_view wanted =
        LanguageOfTexts(language.empty() ? std::string_view(_texts.GetLanguage()) : language);
    // The second lookup uses the default text itself as a key. If the game has no
    // "cloudsave/cancel", a sentence stored under "取消" can still provide the English text. The
    // order matters: a sentence under the real key wins.
    for (const LocalizationSentence* sentence : {_texts.Find(key), _texts.Find(defaultStr)}) {
        if (!sentence || wanted.empty()) continue;
        // An empty translation counts as a missing one, so the search goes on instead of showing
        // the player a blank.
        if (const std::string& text = sentence->GetLocalizedStringByLanguage(wanted); !text.empty()) return text;
    }
    // The default is returned untranslated, so a Chinese default can appear while the game runs in
    // English.
    return std::string(defaultStr);
}

std::string Localization::GetErrorCodeLocalization(LegacyErrCode err, std::string_view defaultStr) const {
    // Needs a name of its own because the view passed below points into it until the call is over.
    // This path does not go through Text, so the "Err/" rows of the table above play no part; the
    // fallback is `defaultStr` or, if that is empty, this message.
    const std::string builtIn = ErrCodeLocalize::GetMessage(err);
    return GetNetLocalization("Err/" + EnumName(err), defaultStr.empty() ? std::string_view(builtIn) : defaultStr);
}

std::string Localization::CurrentLanguage() const {
    // Whatever is not the game's Chinese is reported as English, so the result is one of two
    // names.
    return EnumName(_texts.GetLanguage() == ::Localization::Chinese ? ClientLanguage::Chinese
                                                                    : ClientLanguage::English);
}

void Localization::SetCurrentLanguage(std::string_view language) {
    std::string_view chosen = LanguageOfTexts(language);
    // The device is asked only when the name is unknown. A known name wins even if the device uses
    // another language.
    if (chosen.empty()) chosen = _device.Language() == "zh" ? ::Localization::Chinese : ::Localization::English;
    // Choosing the current language again raises no event, so listeners are not made to refresh
    // for nothing.
    if (chosen == _texts.GetLanguage()) return;
    // The language must be set before the event is raised, since listeners that fetch their texts
    // again would otherwise still get the old ones.
    _texts.SetLanguage(chosen);
    _labels.languageChanged.Raise();
}

std::string_view Localization::GetCultureFromCurrentLanguage() const {
    static constexpr std::string_view Cultures[] = {"en-US", "zh-CN", "zh-TW", "ja-JP", "ru-RU", "ko-KR",
                                                    "es-ES", "pt-PT", "fr-FR", "de-DE", "id-ID", "pl-PL",
                                                    "fa-IR", "ar-EG", "vi-VN", "th-TH"};
    // The server language's number is the index, so the order of the 16 cultures must match the
    // numbering of that enum, and a number from 16 on would lie outside the array. The views point
    // at literals and stay valid after the return.
    return Cultures[size_t(ClientLanguage2ServerLanguage(CurrentLanguage()))];
}

}  // namespace Accounts
