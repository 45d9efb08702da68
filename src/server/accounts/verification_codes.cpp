#include "server/accounts/verification_codes.h"

#include <fmt/format.h>
#include <sodium.h>

#include "server/accounts/outbox.h"
#include "server/accounts/throttling.h"
#include "server/calls/secrets.h"

namespace {

constexpr int64_t SecondsOfACode = 10 * 60, SecondsBetweenCodes = 60;
constexpr int WrongTriesOfACode = 5;

std::string DigestOfCode(std::string_view recipient, std::string_view code) {
    return DigestOfSecret(fmt::format("{} {}", recipient, code));
}

}  // namespace

void SendCode(ServerCall& call, const std::string& recipient) {
    call.db.Run("DELETE FROM codes WHERE sent_at <= ?", call.now - SecondsOfACode);
    const auto lastSentAt = call.db.One<int64_t>("SELECT sent_at FROM codes WHERE recipient = ?", recipient);
    if (lastSentAt) RefuseBefore(call, *lastSentAt + SecondsBetweenCodes);

    const std::string code = NewVerificationCode();
    call.db.Run("REPLACE INTO codes (recipient, digest, sent_at) VALUES (?, ?, ?)", recipient,
                DigestOfCode(recipient, code), call.now);
    PostToOutbox(call, recipient, "code", code);
}

bool IsRightCode(ServerCall& call, const std::string& recipient, std::string_view code) {
    const auto sent =
        call.db.One<std::string>("SELECT digest FROM codes WHERE recipient = ? AND sent_at > ? AND wrong_tries < ?",
                                 recipient, call.now - SecondsOfACode, WrongTriesOfACode);
    if (!sent) return false;
    const std::string shown = DigestOfCode(recipient, code);
    if (sent->size() == shown.size() && sodium_memcmp(sent->data(), shown.data(), shown.size()) == 0) return true;

    call.db.Run("UPDATE codes SET wrong_tries = wrong_tries + 1 WHERE recipient = ?", recipient);
    call.db.Commit();
    return false;
}

bool TakeCode(ServerCall& call, const std::string& recipient, std::string_view code) {
    return IsRightCode(call, recipient, code) && call.db.Run("DELETE FROM codes WHERE recipient = ?", recipient) == 1;
}
