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

// The signed-in player's mails and gift codes. The backend pays their rewards some time later.
class MailManager : public Owner {
public:
    explicit MailManager(Scope& account);

    // Call it whenever the menu opens: fetches the mails and claims rewards that are still due.
    void Init();
    void OnMenuLeft();

    // Sorted at each fetch, with unread mails first. Their `MailBox` is never null.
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

    // If the service no longer has some of the mails, tells the player and fetches all mails again.
    void TellOfMissing(const MailService::MailListResponse& reply);

    // Calls `change` for each mail that the service has processed, and returns their number.
    template <typename Change>
    int ForEachDone(const std::vector<Guid>& ids, const MailService::MailListResponse& reply, Change change);

    PandrelService& _services;
    ServerUtils& _server;
    GameClientEvent& _events;
    std::vector<MailService::ApiMailResponse> _mailList;
    int _changes = 0;  // How often mails have been fetched or may have changed.
    IntervalExecuteTask _getMailsTask;
};
