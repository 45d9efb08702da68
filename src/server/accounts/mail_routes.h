#pragma once

#include <cstdint>
#include <vector>

#include "server/accounts/grants.h"
#include "server/calls/routes.h"

// A mail in both languages, because the player may switch.
struct MailLetter {
    Bilingual title, content, sender;
    std::vector<GrantedItem> items;
    int days = 30;  // Until the mail expires. Mails with unclaimed gifts stay.
    RECORD(MailLetter, title, content, sender, items, days)
};

void SendMail(ServerCall& call, int64_t player, const MailLetter& letter);

void AddMailRoutes(Routes& routes);
