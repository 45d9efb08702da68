#include "server/accounts/mail_routes.h"

#include "online/accounts/clients/mail_messages.h"
#include "server/store/stored_json.h"

namespace {

constexpr size_t MostMailsInARequest = 1000;

struct MailRow {
    std::string id, letter;
    int64_t sentAt = 0, expiresAt = 0;
    bool isRead = false, isAccepted = false;
    RECORD(MailRow, id, letter, sentAt, expiresAt, isRead, isAccepted)
};

// Extends mails with unclaimed gifts to at least a day from now. Runs before each use of the mails, so unclaimed gifts
// never expire.
void KeepGifts(ServerCall& call, int64_t player) {
    call.db.Run("UPDATE mails SET expires_at = ?1 WHERE player = ?2 AND NOT is_accepted AND expires_at < ?1",
                call.now + SecondsInADay, player);
}

MailService::ApiMailResponse DescribeMail(const ServerCall& call, const MailRow& mail) {
    const auto letter = FromStoredJson<MailLetter>(mail.letter);
    std::vector<MailService::Attachment> attachments;
    for (const auto& [item, count] : letter.items) attachments.push_back({.Id = std::to_string(item), .Count = count});
    return {.MailBox = MailService::ApiMailBoxResponse{.MailBoxId = Guid::Parse(mail.id).value(),
                                                       .Title = call.Say(letter.title),
                                                       .Content = call.Say(letter.content),
                                                       .Sender = call.Say(letter.sender),
                                                       .SendTime = DateTimeOffset::FromUnixSeconds(mail.sentAt),
                                                       .Attachments = std::move(attachments),
                                                       .ExpiredAt = DateTimeOffset::FromUnixSeconds(mail.expiresAt)},
            .IsRead = mail.isRead,
            .IsAccepted = mail.isAccepted};
}

MailService::GetMailsResponse ListMails(PlayerCall& call, const MailService::GetMailsRequest&) {
    KeepGifts(call, call.player);
    std::vector<MailService::ApiMailResponse> mails;
    for (const MailRow& mail :
         call.db.All<MailRow>("SELECT id, letter, sent_at, expires_at, is_read, is_accepted "
                              "FROM mails WHERE player = ? AND expires_at > ? ORDER BY rowid DESC",
                              call.player, call.now))
        mails.push_back(DescribeMail(call, mail));
    return {std::move(mails)};
}

void MarkMailRead(PlayerCall& call, const std::string& id) {
    call.db.Run("UPDATE mails SET is_read = 1 WHERE id = ?", id);
}

// Accepting a mail again succeeds but grants nothing, because the first reply may have been lost.
void AcceptMail(PlayerCall& call, const std::string& id) {
    const auto letter = call.db.One<std::string>(
        "UPDATE mails SET is_accepted = 1 WHERE id = ? AND NOT is_accepted RETURNING letter", id);
    if (letter) QueueGrants(call.db, call.player, GrantSource::Mail, FromStoredJson<MailLetter>(*letter).items);
}

void DeleteMail(PlayerCall& call, const std::string& id) { call.db.Run("DELETE FROM mails WHERE id = ?", id); }

// Applies `Act` to the listed mails. Expired mails and those of other players are reported as failed.
template <typename Response, void (*Act)(PlayerCall&, const std::string&)>
Response ForListedMails(PlayerCall& call, const MailService::MailListRequest& request) {
    const std::vector<Guid> ids = request.MailBoxIds.value_or(std::vector<Guid>());
    if (ids.size() > MostMailsInARequest) throw Refusal::Invalid("too many mails");

    KeepGifts(call, call.player);
    Response response;
    std::vector<Guid>& failed = response.FailedMailBoxIds.emplace();
    for (const Guid& guid : ids) {
        const std::string id = guid.ToString();
        if (call.db.Any("SELECT 1 FROM mails WHERE id = ? AND player = ? AND expires_at > ?", id, call.player,
                        call.now)) {
            Act(call, id);
        } else {
            failed.push_back(guid);
        }
    }
    using MailService::MailErrCode;
    if (!failed.empty()) response.ErrCode = failed.size() < ids.size() ? MailErrCode::PartialOk : MailErrCode::Failed;
    return response;
}

}  // namespace

void SendMail(ServerCall& call, int64_t player, const MailLetter& letter) {
    KeepGifts(call, player);
    call.db.Run("DELETE FROM mails WHERE player = ? AND expires_at <= ?", player, call.now);
    call.db.Run("INSERT INTO mails (id, player, letter, sent_at, expires_at, is_accepted) VALUES (?, ?, ?, ?, ?, ?)",
                Guid::NewGuid().ToString(), player, WriteJson(letter), call.now, call.now + letter.days * SecondsInADay,
                letter.items.empty());
}

void AddMailRoutes(Routes& routes) {
    using namespace MailService;
    routes.SignedIn(GetMails, ListMails);
    routes.SignedIn(ReadMails, ForListedMails<ReadMailsResponse, MarkMailRead>);
    routes.SignedIn(AcceptAttachments, ForListedMails<AcceptAttachmentsResponse, AcceptMail>);
    routes.SignedIn(DeleteMails, ForListedMails<DeleteMailsResponse, DeleteMail>);
}
