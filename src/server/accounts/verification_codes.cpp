#include "server/accounts/verification_codes.h"

#include <sodium.h>

#include <algorithm>

#include "server/accounts/account_row.h"
#include "server/accounts/guess.h"
#include "server/accounts/outbox.h"
#include "server/calls/secrets.h"

namespace {

// A request within the first half of a code's life sends the same code again.
constexpr int64_t SecondsOfANewCode = 10 * 60, SecondsOfACode = 2 * SecondsOfANewCode;

Guess GuessCodeOf(ServerCall& call, const std::string& recipient) {
    return {call, call.site.quotas.codes, recipient, FindPlayer(call, recipient)};
}

bool IsSame(std::string_view a, std::string_view b) {
    return a.size() == b.size() && sodium_memcmp(a.data(), b.data(), a.size()) == 0;
}

}  // namespace

void SendCode(ServerCall& call, const std::string& recipient) {
    const Guess oneIsLeft = GuessCodeOf(call, recipient);
    call.db.Run("DELETE FROM codes WHERE made_at <= ?", call.now - SecondsOfACode);
    const auto known = call.db.One<std::string>("SELECT seed FROM codes WHERE recipient = ? AND made_at > ?", recipient,
                                                call.now - SecondsOfANewCode);
    const std::string seed = known ? *known : NewSecret();
    PostToOutbox(call, recipient, "code", VerificationCodeOf(seed));

    // Stores the code last: if PostToOutbox throws a Refusal, a web page still commits its database changes.
    if (!known) call.db.Run("INSERT INTO codes (recipient, made_at, seed) VALUES (?, ?, ?)", recipient, call.now, seed);
}

bool IsRightCode(ServerCall& call, const std::string& recipient, std::string_view code) {
    const auto seeds = call.db.All<std::string>("SELECT seed FROM codes WHERE recipient = ? AND made_at > ?", recipient,
                                                call.now - SecondsOfACode);
    if (seeds.empty()) return false;
    Guess guess = GuessCodeOf(call, recipient);
    if (std::ranges::any_of(seeds, [&](const auto& seed) { return IsSame(VerificationCodeOf(seed), code); }))
        return true;
    guess.WasWrong();
    return false;
}

bool TakeCode(ServerCall& call, const std::string& recipient, std::string_view code) {
    return IsRightCode(call, recipient, code) && call.db.Run("DELETE FROM codes WHERE recipient = ?", recipient) > 0;
}
