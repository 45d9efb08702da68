#include "online/realname/engine/limit_dialogs.h"

#include <fmt/format.h>

#include <limits>

#include "engine/base/scope.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/realname/engine/identity_verifier.h"
#include "online/realname/engine/play_limits.h"
#include "online/realname/engine/real_name_ui_util.h"
#include "online/realname/records/player_birth_name_data.h"
#include "online/realname/records/real_name_config.h"
#include "online/realname/records/real_name_wrapper.h"

LimitDialogs::LimitDialogs(Scope& app)
    : _ui(app.Get<CommonUiUtil>()),
      _log(app.Get<KitLog>()),
      _settings(app.Get<RealNameSettings>()),
      _host(app.Get<RealNameHost>()),
      _messages(app.Get<RealNameMessages>()),
      _windows(app.Get<RealNameUiUtil>()),
      _identities(app.Get<PlayerBirthNameDatas>()),
      _limits(app.Get<PlayLimits>()) {
    app.Get<IdentityVerifier>().EnterPendingEvent.Listen(*this, [this] { SolveMaxPendingEvent(); });
}

Task<> LimitDialogs::ShowLimits(bool isJustVerified) {
    const PlayPermission answer = _limits.CanPlayWithCADPA();
    const bool isBound = _limits.AreBinding() && answer.secondsLeft < std::numeric_limits<int64_t>::max();
    if (_isAsking || (answer.allowed && !isBound)) co_return;

    const RealNameConfig& config = _settings.Config();
    const bool mustLeave = isJustVerified || (config.IsAdditionForceQuit && config.AdditionGotoSceneName.empty());
    const DialogRequest dialog =
        answer.allowed ? TimeLeftDialog(answer) : NoPlayDialog(answer.message, isJustVerified, mustLeave);
    const Answer choice = co_await AskPaused(dialog);
    if (answer.allowed) co_return;
    if (choice == Answer::Confirm) ChangeRealName("Tips修改");
    if (choice == Answer::Cancel && mustLeave) _ui.OnRealNameQuit();
}

void LimitDialogs::ChangeRealName(const std::string& calledFrom) {
    if (!_settings.HasOwnSource()) {
        if (_settings.Config().CanChannelPullRealNameWindow) return _host.Wrapper().RequesetChannelRealName();
        return _messages.ShowMsg(_messages.Fill("请前往渠道用户中心进行实名认证"));
    }
    if (_identities.CanChangeRealName()) return _windows.ShowRealNameWindow(calledFrom);
    _messages.ShowMsg(_messages.Fill("当前实名修改次数已达到上限"));
}

void LimitDialogs::AdditionGotoSceneOrQuit() {
    const std::string scene = _settings.Config().AdditionGotoSceneName;
    scene.empty() ? _ui.OnRealNameQuit() : _ui.OnOpenScene(scene);
}

DialogRequest LimitDialogs::TimeLeftDialog(const PlayPermission& answer) const {
    return {.title = _messages.Text("realname/tips", "提示"),
            .content = _messages.Fill(answer.message, {_messages.ReadableTime(answer.secondsLeft)}),
            .option = DialogOption::OnlyAgreeBtn,
            .confirmText = _messages.Text("realname/confirm", "确定")};
}

DialogRequest LimitDialogs::NoPlayDialog(const std::string& reason, bool isJustVerified, bool mustLeave) const {
    return {.title = isJustVerified ? _messages.Text("cadpa_no_play_title", "【无法游玩该游戏】")
                                    : _messages.Text("realname/cadpa_no_play_title", "无法游玩该游戏"),
            .content = reason,
            .option = _identities.CanChangeRealName() ? DialogOption::Both : DialogOption::OnlyDisAgreeBtn,
            .confirmText = _messages.Text("realname/rename", "重新实名"),
            .cancelText = mustLeave ? _messages.Text("realname/exit_game", "退出游戏") : _messages.Fill("我知道了")};
}

// Called each time the server's check takes long. If that happens three times to a player who may not play,
// tells him to leave.
Task<> LimitDialogs::SolveMaxPendingEvent() {
    constexpr int MaxPendingCount = 3;
    _log.Log(fmt::format("SolveMaxPendingEvent {}", _identities.CanChangeRealName()));
    if (!_identities.CanChangeRealName()) co_return;
    const PlayPermission answer = _limits.CanPlay();
    if (answer.allowed || ++currectPendingCount < MaxPendingCount) co_return;

    const std::string wait = _messages.Text("realname/wait_pending_play", "请等待到实名结果后再进入游戏");
    const DialogRequest dialog{.title = _messages.Text("realname/tips", "提示"),
                               .content = _messages.Fill("{0}，{1}", {wait, answer.message}),
                               .option = DialogOption::OnlyAgreeBtn,
                               .confirmText = _messages.Text("realname/exit_game", "退出游戏")};
    const Answer choice = co_await AskPaused(dialog);
    if (choice == Answer::Confirm) _ui.OnRealNameQuit();
}

// Asks the player. Until he answers, no playing time is counted.
Task<RealNameMessages::Answer> LimitDialogs::AskPaused(DialogRequest dialog) {
    const Owner asking;
    _limits.PauseLogic(asking);
    _isAsking = true;
    AskingEvent.Raise();
    const Answer answer = co_await _messages.Ask(std::move(dialog));
    _isAsking = false;
    AskingEvent.Raise();
    _limits.ResumeLogic(asking);
    co_return answer;
}
