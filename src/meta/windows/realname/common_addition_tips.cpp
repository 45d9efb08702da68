#include "meta/windows/realname/common_addition_tips.h"

#include "engine/app/app.h"
#include "engine/object/scenes.h"
#include "meta/windows/realname/addition_info_view.h"
#include "meta/windows/realname/verify_real_name_view.h"
#include "meta/windows/realname/visitor_confirm_view.h"
#include "online/accounts/account_sdk.h"
#include "online/loading/loading_manager.h"
#include "online/realname/engine/easy_real_name_agent.h"

void CommonAdditionTips::ShowTips(Scope& app, const std::string& tip, bool fromTimeAddition) {
    constexpr float MessageSeconds = 6;
    auto& windows = app.Get<VantorRealNameUiUtil>();
    if (windows.FindView<VerifyRealNameView>() || windows.FindView<VisitorConfirmView>()) {
        windows.HideView<CommonAdditionTips>();
        return app.Get<RealNameMessages>().ShowMsg(tip, MessageSeconds);
    }
    const RealNameConfig& config = app.Get<RealNameSettings>().Config();
    const Tip shown = {
        .text = tip,
        .changeText = AdditionInfoView::ChangeTextOf(app),
        .mustQuit = fromTimeAddition && config.IsAdditionForceQuit && config.AdditionGotoSceneName.empty(),
        .canLogOut = app.Need<Scenes>().Name() == StartSceneName,
        .fromPlayTimeAddition = fromTimeAddition};
    windows.GetView<CommonAdditionTips>()->Init(shown);
}

void CommonAdditionTips::Init(const Tip& tip) {
    _fromPlayTimeAddition = tip.fromPlayTimeAddition;
    TipText->SetText(tip.text);
    changeLabel->SetText(tip.changeText);
    ChangeRealNameBtn->SetActive(!tip.changeText.empty());
    QuitBtn->SetActive(tip.mustQuit);
    ConfirmBtn->SetActive(!tip.mustQuit);
    LogOutBtn->SetActive(tip.canLogOut);
}

void CommonAdditionTips::OnClickConfirm() {
    Scope& app = GetScope().Need<App>();
    Close();
    if (_fromPlayTimeAddition && app.Get<RealNameSettings>().Config().IsAdditionForceQuit)
        app.Get<VantorRealNameUiUtil>().SendAway();
}

void CommonAdditionTips::OnClickChangeRealName() {
    Close();
    GetScope().Need<App>().Get<EasyRealNameAgent>().ChangeRealName("Tips修改");
}

void CommonAdditionTips::OnClickLogOut() { GetScope().Need<AccountSdk>().Logout({}, true); }
