#pragma once

#include <string>
#include <vector>

#include "online/accounts/clients/mail.h"
#include "online/player/calls/interval_execute_task.h"
#include "online/player/letters/pending_claim.h"
#include "online/services/service_core.h"

class PandrelService;
class ServerUtils;
struct GameClientEvent;

bool HasAttachments(const MailService::ApiMailResponse& mail);

// The signed-in player's mails. Accepting one promises what is attached to it, as a gift code does; the backend pays it
// soon after, and MailRewards or GiftCodeRewards tell of it.
class MailManager : public Owner {
public:
    explicit MailManager(Scope& account);

    // Each time the menu begins: the mails are fetched, and rewards that are still due are claimed.
    void Init();
    void OnMenuLeft();

    // The unread and the unclaimed first, then the newest. Each has its MailBox.
    const std::vector<MailService::ApiMailResponse>& MailList() const { return _mailList; }
    bool HasUnReceivedMail() const;

    Task<bool> GetMailsFromServer();
    Task<> ReadMails(std::vector<Guid> mailBoxIds);
    Task<> AcceptAttachments(std::vector<Guid> mailBoxIds);
    Task<> DeleteMails(std::vector<Guid> mailBoxIds);

    Task<ExchangeGiftCodeResult> ExchangeGiftCode(std::string code);

    PendingClaim MailRewards, GiftCodeRewards;

private:
    MailService::Mail& Service() const;
    MailService::ApiMailResponse* Find(const Guid& mailBoxId);

    // They have expired, or were deleted elsewhere.
    void TellOfMissing(const MailService::MailListResponse& reply);

    // Calls `change` for each mail that the service has dealt with, and says how many those were.
    template <typename Change>
    int ForEachDone(const std::vector<Guid>& ids, const MailService::MailListResponse& reply, Change change);

    PandrelService& _services;
    ServerUtils& _server;
    GameClientEvent& _events;
    std::vector<MailService::ApiMailResponse> _mailList;
    int _changes = 0;  // That the service was asked for.
    IntervalExecuteTask _getMailsTask;
};
