/*
 * Fills the windows about real names, ages and playing limits. Some samples only hand options to
 * Init, others go on to type into the form as a player would. The info samples are different: they
 * write birth data and rules into objects owned by the app, let the view reload from there and
 * then clear the rules again. Most texts are Chinese and go through TextOf.
 */
#include "engine/app/app.h"
#include "engine/time/date_time.h"
#include "meta/windows/realname/addition_info_view.h"
#include "meta/windows/realname/common_addition_tips.h"
#include "meta/windows/realname/real_name_guide_view.h"
#include "meta/windows/realname/real_name_info_btn.h"
#include "meta/windows/realname/verify_real_name_view.h"
#include "meta/windows/realname/visitor_confirm_view.h"
#include "online/realname/records/player_birth_name_data.h"
#include "online/realname/records/real_name_sundry.h"
#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"

namespace {

// Joins the three kinds of document into one set of flags, for forms that offer all of them.
constexpr int AllDocuments = int(IdentifyType::IdCard) | int(IdentifyType::BirthDay) | int(IdentifyType::Outseas);

// Options that aren't named keep their defaults; this holds for all calls to Init with named
// fields here.
void AskWho(Object& screen) { screen.Get<VerifyRealNameView>()->Init({.mustQuit = true, .canLogOut = true}); }

// Shows the form for changing a name that is already known. Init runs first, and the fields are
// filled in the form it has set up.
void AskAnew(Object& screen) {
    VerifyRealNameView& form = *screen.Get<VerifyRealNameView>();
    form.Init({.isChange = true, .canClose = true, .identifyTypes = AllDocuments});
    form.NameInputField->SetText("王小明");
    form.IdCardNumberInputField->SetText("110105201203100006");
}

// Leaves the form half filled: the second kind of document is chosen, but only the year is
// entered.
void AskForBirthday(Object& screen) {
    VerifyRealNameView& form = *screen.Get<VerifyRealNameView>();
    form.Init({.canVisit = true, .mustLeave = true, .identifyTypes = AllDocuments});
    form.IdentifyTypeDropdown->SetValue(1);
    form.YearInputField->SetText("2012");
}

void SendToSupport(Object& screen) {
    VerifyRealNameView& form = *screen.Get<VerifyRealNameView>();
    form.Init({.identifyTypes = AllDocuments});
    // Entries count from zero, so this picks the third one.
    form.IdentifyTypeDropdown->SetValue(2);
}

// The two literals join into one sentence without a space between them. TextOf receives the whole
// sentence, so changing a single character changes what it is asked for.
std::string NoPlayText(Object& screen) {
    return TextOf(
        screen,
        "根据国家新闻出版署《关于进一步严格管理切实防止未成年人沉迷网络游戏的通知》，未成年人只能在周五、周六、周日和"
        "法定节假日的20时至21时进行游戏，其他时间不可进行游戏。");
}

// Uses the text with all its options, including a second button text and the ways to quit or log
// out. RefusePurchase gives only a text and shows the plain form.
void RefusePlay(Object& screen) {
    screen.Get<CommonAdditionTips>()->Init({.text = NoPlayText(screen),
                                            .changeText = TextOf(screen, "重新实名认证"),
                                            .mustQuit = true,
                                            .canLogOut = true,
                                            .fromPlayTimeAddition = true});
}

void RefusePurchase(Object& screen) {
    screen.Get<CommonAdditionTips>()->Init({.text = TextOf(screen, "未成年人不可进行充值")});
}

// Rules with all the limits switched on. Each purchase row begins at the age where the one before
// ends: 0 to 8, 8 to 16 and 16 to 18.
RealNameConfig SampleRules() {
    return {.IsOpenRealNameTotalFunction = true,
            .IsOpenPlayTimeAddition = true,
            .ChildrenPurchaseLimit = {{0, 8, 0, 0, true}, {8, 16, 50, 200, true}, {16, 18, 100, 400, true}},
            .IsShowCountDown = true,
            .CanChangeRealName = true};
}

// RefleshData takes no arguments, so rules and birth data must be in the app's objects before it
// is called. All three player fields are written each time, so a value from an earlier sample,
// such as a pending change, doesn't carry over.
void ShowInfoOf(Object& screen, int64_t birth, bool isPending = false) {
    Scope& app = screen.GetScope().Need<App>();
    app.Get<RealNameSettings>().SetConfig(SampleRules(), true);
    PlayerBirthNameData& player = app.Get<PlayerBirthNameDatas>().Data();
    player.BirthUnix = birth;
    player.RemainModifyTimes = 1;
    player.PendingData.isPending = isPending;
    screen.Get<AdditionInfoView>()->RefleshData();
    // The settings belong to the app and outlive this screen, so the sample rules are replaced
    // with default ones once the view has read them.
    app.Get<RealNameSettings>().SetConfig({}, true);
}

// Counts a year as 366 days, so the player is surely past the birthday. For 14 years this goes
// back 5124 days, about ten more than 14 real years.
int64_t BornYearsAgo(Object& screen, int years) {
    return screen.GetScope().Need<App>().Get<RealNameSundry>().NowUnix() - years * int64_t(366 * 86400);
}

void ShowMinor(Object& screen) { ShowInfoOf(screen, BornYearsAgo(screen, 14)); }
void ShowAdult(Object& screen) { ShowInfoOf(screen, BornYearsAgo(screen, 30)); }
// The default birth time stands for no known birthday. The pending sample uses it too and differs
// only in the flag.
void ShowPending(Object& screen) { ShowInfoOf(screen, PlayerBirthNameData::DefaultBirthUnix, true); }
void ShowUnknown(Object& screen) { ShowInfoOf(screen, PlayerBirthNameData::DefaultBirthUnix); }

void CountDown(Object& button) {
    const Ref<RealNameInfoBtn> shown = button.Get<RealNameInfoBtn>();
    shown->SetEnabled(false);  // Its updates would hide the button again.
    shown->InfoBtn->SetActive(true);
    // The inner call puts "59" into the text for minutes, and the outer one puts that result into
    // the sentence.
    shown->ShowTimeLeft(TextOf(button, "剩余时间：{0}", {TextOf(button, "{0}分钟", {"59"})}));
}

// For adults, the button shows no time limit.
void ShowNoTime(Object& button) {
    // Goes through CountDown first, because the button must be visible and its updates off before
    // the text is emptied.
    CountDown(button);
    button.Get<RealNameInfoBtn>()->ShowTimeLeft("");
}

// The second guide passes nothing but the payment switch, so it shows default rules instead of the
// sample ones.
void ExplainRules(Object& screen) { screen.Get<RealNameGuideView>()->Init(SampleRules()); }
void ExplainRulesWithoutPayments(Object& screen) { screen.Get<RealNameGuideView>()->Init({.CanChildrenPay = false}); }

}  // namespace

SampleList RealNameSamples() {
    return {
        {"AdditionInfoView", ShowMinor},
        {"AdditionInfoView:adult", ShowAdult},
        {"AdditionInfoView:pending", ShowPending},
        {"AdditionInfoView:unknown", ShowUnknown},
        {"CommonAdditionTips", RefusePlay},
        {"CommonAdditionTips:purchase", RefusePurchase},
        {"RealNameGuideView", ExplainRules},
        {"RealNameGuideView:without_payments", ExplainRulesWithoutPayments},
        {"real_name_info_button", CountDown},
        {"real_name_info_button:adult", ShowNoTime},
        {"VerifyRealNameView", AskWho},
        {"VerifyRealNameView:birthday", AskForBirthday},
        {"VerifyRealNameView:change", AskAnew},
        {"VerifyRealNameView:overseas", SendToSupport},
    };
}
