#pragma once

#include <cstdint>
#include <vector>

#include "server/accounts/grants.h"
#include "server/calls/routes.h"

// What a mail says and brings. It is kept in both languages, since its reader may change his.
struct MailLetter {
    Bilingual title, content, sender;
    std::vector<GrantedItem> items;
    int days = 30;  // Until it expires, unless its gift still waits.
    RECORD(MailLetter, title, content, sender, items, days)
};

void SendMail(ServerCall& call, int64_t player, const MailLetter& letter);

// "/Mail/...". Accepting a mail's attachments queues them as grants.
void AddMailRoutes(Routes& routes);
