#include "online/player/letters/pending_claim.h"

#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"

PendingClaim::PendingClaim(Scope& account, UserRemoteDataUtils::Key remoteKey, ClaimCall claim)
    : _account(account),
      _calls(account.Get<AccountCalls>()),
      _assets(account.Get<GamePaymentManager>()),
      _remoteKey(remoteKey),
      _claim(std::move(claim)),
      _schedule(account, {1, 2, 4, 8}, [this] { Claim(); }) {}

void PendingClaim::Expect() {
    _wasPending = _account.Need<UserRemoteDataUtils>().GetInt(_remoteKey) == 1;
    SetPending(true);
}

void PendingClaim::Forget() { SetPending(_wasPending); }

void PendingClaim::Resume() {
    if (_account.Need<UserRemoteDataUtils>().GetInt(_remoteKey) == 1) Start();
}

// One attempt at a time. When the last one finds nothing, an earlier one was paid without an answer.
Task<> PendingClaim::Claim() {
    if (_claiming) co_return;
    _claiming = true;
    const bool isLast = _schedule.IsAtLast();
    const CallOutcome<ClaimAttachmentReply> claimed = co_await _claim();
    _claiming = false;
    const bool nothingLeft = claimed.error == ErrorKind::NO_UNCLAIMED_MAIL_ATTACHMENT ||
                             claimed.error == ErrorKind::NO_UNCLAIMED_GIFT_CODE_ATTACHMENT;
    if (nothingLeft && isLast) {
        SetPending(false);
        _calls.Doubt();
    }
    if (!claimed.Succeeded()) co_return;

    const TakeRewardResult result = claimed.reply.Result.value_or(TakeRewardResult());
    if (!_assets.UnpackAssetChange(result.AssetsChange)) co_return;
    _schedule.Stop();
    SetPending(false);
    OnClaimed.Raise(result.Reward.value_or(GeneralReward()));
}

void PendingClaim::SetPending(bool pending) { _account.Need<UserRemoteDataUtils>().SetInt(_remoteKey, pending); }
