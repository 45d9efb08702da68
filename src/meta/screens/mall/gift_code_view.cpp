#include "meta/screens/mall/gift_code_view.h"

#include "engine/base/log.h"
#include "engine/text/rich_text.h"
#include "engine/text/strings.h"
#include "online/backend/server_utils.h"
#include "online/player/letters/mail_manager.h"
#include "online/player/match_player.h"
#include "online/services/error_messages.h"
#include "view/ui/widgets/hints/hint_view.h"

static void ShowFailure(Scope& scope, const ExchangeGiftCodeError& error) {
    using namespace CommonErrorCodes;
    if (error.StatusCode == NETWORK_UNREACHABLE || error.StatusCode == NETWORK_TIMEOUT ||
        error.StatusCode == INTERNAL_ERROR)
        HintView::ShowHint(scope, scope.Need<ServerUtils>().WhyNoAnswer("服务器连接超时"));
    else
        HintView::ShowHintText(scope, Miscs::EscapeMarkup(error.Message));
}

Task<> GiftCodeView::Exchange() {
    constexpr float LongestWait = 10;
    const std::string code(Miscs::Trim(input->Text()));
    if (_isAsking) co_return;
    if (Miscs::IsNullOrEmpty(code)) {
        input->Focus();
        co_return HintView::ShowHint(GetScope(), "请输入礼包码");
    }
    auto* mails = PlayerScope(GetScope()).Find<MailManager>();
    if (!mails) co_return HintView::ShowHint(GetScope(), "list_no_account");

    const Ref<GiftCodeView> self = *this;
    Scope& scope = GetScope();
    _isAsking = true;
    _loading.emplace(scope, LongestWait);
    mails->GiftCodeRewards.OnClaimed.Listen(*this, [this](const GeneralReward&) { _loading.reset(); });
    const ExchangeGiftCodeResult result = co_await mails->ExchangeGiftCode(code);
    if (result.IsOk()) {
        LogInfo("Module:GiftCode Guid :{},payload:{}", result.Data().Guid.ToString(), result.Data().PayLoad);
    } else {
        LogInfo("Module:GiftCode ErrorCode:{},Error Message:{}", result.Error().StatusCode, result.Error().Message);
        ShowFailure(scope, result.Error());
    }
    if (!self) co_return;
    _isAsking = false;
    if (result.IsOk()) co_return;
    _loading.reset();
    input->Focus();
}
