/*
 * Claims rewards that the backend may only be able to pay some time after promising them. The due
 * state is held in memory and in a remote value, so Resume can continue a claim from an earlier
 * session. Run repeats Claim with pauses; each Run and each Stop raises `_run`, and an older loop
 * ends once its own number is outdated. In the same way, a changed `_promises` shows that a Start
 * came during a request, so the state must stay due.
 */
#include "online/player/letters/pending_claim.h"

#include <algorithm>
#include <utility>

#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"

PendingClaim::PendingClaim(Scope& account, UserRemoteDataUtils::Key remoteKey, ClaimCall claim)
    : _account(account),
      _mainThread(account.Need<MainThread>()),
      _server(account.Need<ServerUtils>()),
      _calls(account.Get<AccountCalls>()),
      _assets(account.Get<GamePaymentManager>()),
      _remoteKey(remoteKey),
      _claim(std::move(claim)) {}

void PendingClaim::Expect() {
    ++_expected;
    Remember();
}

void PendingClaim::Start(bool isCertain) {
    --_expected;
    ++_promises;
    _isPromised |= isCertain;
    SetDue(true);
    Run();
}

void PendingClaim::Forget() {
    --_expected;
    Remember();
}

void PendingClaim::Resume() {
    if (IsDue()) Run();
}

// Claims the promised rewards. Tries several times, because the backend may learn of them later.
Task<> PendingClaim::Run(double firstPause) {
    constexpr double LongestPause = 60;
    const int run = ++_run, promises = _promises;
    ErrorKind error = ErrorKind::SUCCESS;
    for (const double pause : {firstPause, 1.0, 2.0, 4.0}) {  // In seconds.
        co_await _mainThread.Delay(pause);
        if (run != _run) co_return;
        error = co_await Claim();
        if (run != _run || error == ErrorKind::SUCCESS) co_return;
        // Other errors use up the tries after 1, 1, 2 and 4 seconds. An unavailable backend
        // instead ends this run and starts a new one with twice the first pause: 2, 4, 8 and so
        // on, up to 60 seconds.
        if (error != ErrorKind::TEMPORARY_UNAVAILABLE) continue;
        co_await _calls.Settled();
        if (run == _run) Run(std::min(2 * firstPause, LongestPause));
        co_return;
    }
    const bool hasNothing =
        error == ErrorKind::NO_UNCLAIMED_MAIL_ATTACHMENT || error == ErrorKind::NO_UNCLAIMED_GIFT_CODE_ATTACHMENT;
    // The claim is dropped only if the backend has nothing left and no newer promise came. After
    // other errors it stays due for the next Resume.
    if (!hasNothing || promises != _promises) co_return;
    SetDue(false);
    _calls.Doubt();
    co_await _calls.Settled();
    if (std::exchange(_isPromised, false)) _server.Tell("应得的奖励已到账。");
}

// Claims everything promised so far. Later promises stay due.
Task<ErrorKind> PendingClaim::Claim() {
    const int promises = _promises;
    const CallOutcome<ClaimAttachmentReply> claimed = co_await _claim();
    if (!claimed.Succeeded()) co_return claimed.error;
    if (promises == _promises) SetDue(false);
    _isPromised = false;
    const TakeRewardResult result = claimed.reply.Result.value_or(TakeRewardResult());
    _assets.UnpackAssetChange(result.AssetsChange);
    OnClaimed.Raise(result.Reward.value_or(GeneralReward()));
    co_return ErrorKind::SUCCESS;
}

bool PendingClaim::IsDue() {
    if (!_isDue) _isDue = _account.Need<UserRemoteDataUtils>().GetInt(_remoteKey) == 1;
    return *_isDue;
}

void PendingClaim::SetDue(bool due) {
    _isDue = due;
    Remember();
}

void PendingClaim::Remember() {
    // Must come before SetInt: the first IsDue reads the same key and would otherwise get back the
    // value written here.
    const bool isDue = IsDue();
    _account.Need<UserRemoteDataUtils>().SetInt(_remoteKey, isDue || _expected > 0);
}
