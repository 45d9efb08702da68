#include "meta/windows/realname/real_name_guide_view.h"

#include "engine/app/app.h"
#include "engine/files/preferences.h"
#include "online/realname/engine/easy_real_name_agent.h"
#include "online/realname/engine/real_name_ui_util.h"
#include "online/realname/records/player_birth_name_data.h"
#include "sim/data/localization.h"

namespace {

constexpr char ConfirmRealNameGuide[] = "ConfirmRealNameGuide";

constexpr char TextWithPayments[] =
    "实名限制：\r\n"
    "如果您是未成年人，请在家长监督下填写自己真实的身份证信息，"
    "根据国家新闻出版署《关于防止未成年人沉迷网络游戏的通知》"
    "与《关于进一步严格管理切实防止未成年人沉迷网络游戏的通知》，对您有以下限制：\r\n"
    "游戏时长：\r\n"
    "一、只能在<b>周五、周六、周日</b>和<b>法定节假日</b>的<b>20时至21时</b>进行游戏。\r\n\r\n"
    "游戏充值：\r\n"
    "一、未满{0}周岁的用户不能充值。\r\n"
    "二、{1}周岁以上未满{2}周岁的用户，单次充值金额不得超过50元人民币，每月充值金额累计不得超过200元人民币。\r\n"
    "三、{3}周岁以上未满18周岁的用户，单次充值金额不得超过100元人民币，每月充值金额累计不得超过400元人民币。\r\n";
constexpr char TextWithoutPayments[] =
    "实名限制：\r\n"
    "如果您是未成年人，请在家长监督下填写自己真实的身份证信息，"
    "根据国家新闻出版署《关于防止未成年人沉迷网络游戏的通知》"
    "与《关于进一步严格管理切实防止未成年人沉迷网络游戏的通知》，对您有以下限制：\r\n"
    "游戏时长：\r\n"
    "1、只能在<b>周五、周六、周日</b>和<b>法定节假日</b>的<b>20时至21时</b>进行游戏。\r\n\r\n"
    "游戏充值：\r\n"
    "1、不可进行游戏充值。\r\n";
constexpr char RatingText[] =
    "《{0}》是一款模拟经营策略塔防游戏，适用于年满12周岁及以上的用户，建议未成年人在家长监护下使用游戏产品。\n\n"
    "本游戏基于架空的故事背景和幻想世界观，玩家需要经营建造自己的村庄抵御敌人。剧情简单且积极向上，"
    "没有基于真实历史和现实事件的改编内容。游戏玩法基于肢体操作，鼓励玩家提升和挑战自我。"
    "游戏中没有基于文字和语音的陌生人社交系统。\n\n"
    "本游戏中有用户实名认证系统，认证为未成年人的用户将接受以下管理：游戏中存在收费内容，"
    "未成年人付费限制为12周岁及以下未成年人不得进行充值和消费；12周岁至16周岁未成年人单次充值不得超过50元，"
    "每月不超过200元；16周岁至18周岁未成年人单次充值不超过100元，每月不超过400元。未成年人用户只允许在周五、周六、"
    "周日和法定节假日20时至21时之间进入游戏游玩（不超过1小时游戏时长）。\n\n"
    "本游戏采用风格鲜明的美术设计、精美的游戏画面以及优质的游戏配乐。游戏主要玩法以经营建造为主，战斗元素为辅，"
    "轻松上手，能够培养玩家的动手能力和逻辑思考能力。\n";

std::string GuideText(const Localization& texts, const RealNameConfig& config) {
    const auto& bands = config.ChildrenPurchaseLimit;
    if (!config.CanChildrenPay || bands.size() < 3) return texts.Translate(TextWithoutPayments);
    return texts.Translate(TextWithPayments, {std::to_string(bands[0].toAge), std::to_string(bands[1].fromAge),
                                              std::to_string(bands[1].toAge), std::to_string(bands[2].fromAge)});
}

}  // namespace

void RealNameGuideView::ShowGuideView(Scope& app, bool NeedAlwaysGuide) {
    if (!NeedAlwaysGuide && app.Need<Preferences>().GetInt(ConfirmRealNameGuide) == 1) return;
    app.Get<VantorRealNameUiUtil>().GetView<RealNameGuideView>()->Init(app.Get<RealNameSettings>().Config());
}

void RealNameGuideView::Init(const RealNameConfig& config) {
    const std::string text = GuideText(GetScope().Need<Localization>(), config);
    const auto* windows = GetScope().Find<VantorRealNameUiUtil>();
    ContentText->SetText(windows ? windows->FixRealNameGuideViewTextEvent.Apply(text) : text);
}

void RealNameGuideView::OnClickConfirm() {
    Scope& app = GetScope().Need<App>();
    app.Need<Preferences>().SetInt(ConfirmRealNameGuide, 1);
    Close();
    const bool isAsked = app.Get<RealNameSettings>().IsOn() && !app.Get<PlayerBirthNameDatas>().IsVerified() &&
                         app.Get<EasyRealNameAgent>().IsInit();
    if (isAsked) app.Get<RealNameUiUtil>().ShowRealNameWindow("logic");
}

void AgeAppropriateTips::ShowTipsView(Scope& app) { app.Get<VantorRealNameUiUtil>().GetView<AgeAppropriateTips>(); }

void AgeAppropriateTips::OnAwake() {
    const auto& texts = GetScope().Need<Localization>();
    ContentText->SetText(texts.Translate(RatingText, {texts.GetLocalizedStr("game_title")}));
}
