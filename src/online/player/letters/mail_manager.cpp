/*
 * Keeps a sorted copy of the player's mails, carries out actions on them and leaves the rewards to
 * two PendingClaim objects. Reading, accepting and deleting wait for the service, raise
 * `_changes`, and on success update the local mails that the reply does not list as failed.
 * GetMailsFromServer compares `_changes` before and after its request, so an answer that may be
 * older than a change is not stored. Rewards need a fixed order: Expect before the request, then
 * either Start or Forget.
 */
#include "online/player/letters/mail_manager.h"

#include <algorithm>

#include "online/backend/game_client_event.h"
#include "online/backend/gift_code_client.h"
#include "online/backend/mail_box_client.h"
#include "online/backend/pandrel_service.h"
#include "online/player/calls/account_calls.h"

using MailService::ApiMailResponse;
using RemoteKey = UserRemoteDataUtils::Key;

namespace {

// Compares two flags, where false sorts before true: unread mails come first, and within the read
// and the unread ones, those whose attachments are already accepted come last. A mail without
// attachments never counts as accepted here. Equal flags are decided by the send time, newest
// first.
bool StandsBefore(const ApiMailResponse& mail, const ApiMailResponse& other) {
    const auto place = [](const ApiMailResponse& one) {
        return std::tuple(one.IsRead, one.IsAccepted && HasAttachments(one));
    };
    return place(mail) == place(other) ? mail.MailBox->SendTime > other.MailBox->SendTime : place(mail) < place(other);
}

bool Contains(const std::optional<std::vector<Guid>>& ids, const Guid& id) {
    return ids && std::ranges::count(*ids, id);
}

// Whether the player may have got rewards for the code, now or at an earlier try.
bool MayHaveBeenExchanged(const ExchangeGiftCodeResult& result) {
    // Relies on the order of the status codes: errors up to DuplicateExchange leave rewards
    // possible, higher ones rule them out. A new code must be placed accordingly.
    return result.IsOk() || result.Error().StatusCode <= int(GiftCode::V1::DuplicateExchange);
}

}  // namespace

bool HasAttachments(const ApiMailResponse& mail) {
    return mail.MailBox->Attachments && !mail.MailBox->Attachments->empty();
}

// Both claim calls hold the account by reference and run long after the constructor, so the
// account must outlive them.
MailManager::MailManager(Scope& account)
    : MailRewards(account, RemoteKey::MAIL_REWARD,
                  [&account] {
                      return account.Need<AccountCalls>().Change(Hints::Hidden, &MailBoxClient::ClaimAttachmentsAsync);
                  }),
      GiftCodeRewards(account, RemoteKey::GIFTCODE_REWARD,
                      [&account] {
                          return account.Need<AccountCalls>().Change(Hints::Hidden,
                                                                     &GiftCodeClient::ClaimAttachmentsAsync);
                      }),
      _services(account.Need<PandrelService>()),
      _server(account.Need<ServerUtils>()),
      _events(account.Get<GameClientEvent>()),
      _getMailsTask(account, {0, 10, 10}, [this] { GetMailsFromServer(); }) {}

void MailManager::Init() {
    _getMailsTask.Start();
    MailRewards.Resume();
    GiftCodeRewards.Resume();
}

// Ends only the running claim loops. Rewards that are still due stay remembered, and the next Init
// takes them up again.
void MailManager::OnMenuLeft() {
    MailRewards.Stop();
    GiftCodeRewards.Stop();
}

bool MailManager::HasUnReceivedMail() const {
    return std::ranges::any_of(_mailList,
                               [](const ApiMailResponse& mail) { return !mail.IsAccepted && HasAttachments(mail); });
}

Task<bool> MailManager::GetMailsFromServer() {
    const OrderedMap<std::string, std::string> noArguments;
    const int changes = _changes;
    auto fetched = co_await _server.ToCommonObservableOfService(Service().GetMailsAsync(noArguments), Hints::Hidden);
    if (!fetched.Succeeded()) co_return false;
    // Fetches again if another request has fetched or changed the mails in the meantime.
    if (changes != _changes) co_return co_await GetMailsFromServer();
    _mailList = std::move(fetched.reply.Mails).value_or(std::vector<ApiMailResponse>());
    // Must come before the sort and before the list is used, since StandsBefore, HasAttachments
    // and Find dereference `MailBox` without a check.
    std::erase_if(_mailList, [](const ApiMailResponse& mail) { return !mail.MailBox; });
    std::ranges::stable_sort(_mailList, StandsBefore);
    ++_changes;  // An earlier fetch may still be answered. It would bring back old mails.
    _events.OnGetMails.Raise();
    co_return true;
}

Task<> MailManager::ReadMails(std::vector<Guid> mailBoxIds) {
    const auto read = co_await _server.ToCommonObservableOfService(Service().ReadMailsAsync(mailBoxIds), Hints::Hidden);
    // Raised even after a failure, because the service may have done the work although its answer
    // was lost.
    ++_changes;
    if (!read.Succeeded()) co_return;
    if (ForEachDone(mailBoxIds, read.reply, [](ApiMailResponse& mail) { mail.IsRead = true; }) == 0) co_return;
    _getMailsTask.ResetTime();
    _events.OnReadMail.Raise();
}

Task<> MailManager::AcceptAttachments(std::vector<Guid> mailBoxIds) {
    MailRewards.Expect();
    const auto accepted =
        co_await _server.ToCommonObservableOfService(Service().AcceptAttachmentsAsync(mailBoxIds), Hints::Shown);
    ++_changes;
    if (!accepted.Succeeded()) {  // The attachments may have been accepted anyway.
        GetMailsFromServer();
        // Passing false keeps the claim from announcing rewards if it finds none, since the
        // service has confirmed nothing.
        co_return MailRewards.Start(false);
    }
    TellOfMissing(accepted.reply);
    const auto hasFailed = [&](const Guid& id) { return Contains(accepted.reply.FailedMailBoxIds, id); };
    // Only if all ids failed are no rewards to be expected. If A succeeds and B fails, the claim
    // still starts for A. An empty request ends here too, because all_of is true for an empty
    // list.
    if (std::ranges::all_of(mailBoxIds, hasFailed)) co_return MailRewards.Forget();
    ForEachDone(mailBoxIds, accepted.reply, [](ApiMailResponse& mail) { mail.IsAccepted = true; });
    _events.OnAcceptMailAttachment.Raise();
    _getMailsTask.ResetTime();
    MailRewards.Start(true);
}

Task<> MailManager::DeleteMails(std::vector<Guid> mailBoxIds) {
    const auto deleted =
        co_await _server.ToCommonObservableOfService(Service().DeleteMailsAsync(mailBoxIds), Hints::Shown);
    ++_changes;
    if (!deleted.Succeeded()) co_return void(GetMailsFromServer());
    TellOfMissing(deleted.reply);
    std::vector<Guid> gone;
    // Gathers ids instead of erasing at once, because the `mail` passed in is itself an element of
    // `_mailList`.
    ForEachDone(mailBoxIds, deleted.reply, [&](ApiMailResponse& mail) { gone.push_back(mail.MailBox->MailBoxId); });
    for (const Guid& id : mailBoxIds) {
        if (Contains(deleted.reply.FailedMailBoxIds, id)) LogWarning("邮件ID{}删除失败！", id.ToString());
    }
    if (gone.empty()) co_return;
    std::erase_if(_mailList,
                  [&](const ApiMailResponse& mail) { return std::ranges::count(gone, mail.MailBox->MailBoxId) > 0; });
    _getMailsTask.ResetTime();
    _events.OnDeleteMail.Raise();
}

void MailManager::TellOfMissing(const MailService::MailListResponse& reply) {
    if (!reply.FailedMailBoxIds || reply.FailedMailBoxIds->empty()) return;
    _server.Tell("该邮件已不存在");
    // Does not wait for the fetch, so the caller goes on with the current list. Callers raise
    // `_changes` before they get here; raising it afterwards would make this fetch run a second
    // time.
    GetMailsFromServer();
}

Task<ExchangeGiftCodeResult> MailManager::ExchangeGiftCode(std::string code) {
    GiftCodeRewards.Expect();
    const ExchangeGiftCodeResult result = co_await _services.Core.ExchangeAsync(std::move(code));
    // A success starts a claim with confirmed rewards, a possible earlier exchange one without,
    // and a clear refusal withdraws the expectation.
    if (MayHaveBeenExchanged(result))
        GiftCodeRewards.Start(result.IsOk());
    else
        GiftCodeRewards.Forget();
    co_return result;
}

MailService::Mail& MailManager::Service() const { return _services.Mail.value(); }

ApiMailResponse* MailManager::Find(const Guid& mailBoxId) {
    const auto mail = std::ranges::find_if(
        _mailList, [&](const ApiMailResponse& one) { return one.MailBox->MailBoxId == mailBoxId; });
    // Points into `_mailList`, so the pointer must not be kept across a fetch or an erase.
    return mail == _mailList.end() ? nullptr : &*mail;
}

template <typename Change>
int MailManager::ForEachDone(const std::vector<Guid>& ids, const MailService::MailListResponse& reply, Change change) {
    int count = 0;
    for (const Guid& id : ids) {
        // Passes over ids that the service reports as failed, and ids that are no longer in the
        // list because a fetch replaced it during the request.
        ApiMailResponse* mail = Contains(reply.FailedMailBoxIds, id) ? nullptr : Find(id);
        if (!mail) continue;
        change(*mail);
        ++count;
    }
    return count;
}
