#include "server/accounts/passwords.h"

#include <sodium.h>

#include <new>

#include "engine/text/strings.h"
#include "online/accounts/password/password_rules.h"
#include "server/accounts/guess.h"
#include "server/accounts/throttling.h"

namespace {

constexpr unsigned Argon2Passes = 3;
constexpr size_t Argon2Bytes = 24 << 20;

// Commits the transaction, then waits for a turn to hash. Refuses if too many of the caller's calls wait already.
class HashingTurn {
public:
    explicit HashingTurn(ServerCall& call) : _site(call.site), _caller(call.request.callersNetwork) {
        call.db.Commit();
        RefuseFor(call, _site.quotas.hashes.Take(_caller));
        _site.hashing.Begin(_caller);
        if (!_site.isEnding) return;
        End();
        RefuseFor(call, 1);
    }
    ~HashingTurn() { End(); }

private:
    void End() const {
        _site.hashing.End();
        _site.quotas.hashes.GiveBack(_caller);
    }

    const ServerSite& _site;
    const std::string& _caller;
};

// The game has two password rules, each for some of its distributions. A password must fit one of them.
bool IsFitPassword(std::string_view password) {
    return Accounts::BrokenPasswordRule(password, false).empty() ||
           Accounts::BrokenPasswordRule(password, true).empty();
}

}  // namespace

std::string HashNewPassword(ServerCall& call, std::string_view password) {
    if (!IsFitPassword(password)) throw Refusal::Invalid("the password is too short, too long or too simple");
    const HashingTurn turn(call);
    const bool cheap = call.site.cheapPasswords;
    char hash[crypto_pwhash_argon2id_STRBYTES];
    if (crypto_pwhash_argon2id_str(hash, password.data(), password.size(),
                                   cheap ? crypto_pwhash_argon2id_OPSLIMIT_MIN : Argon2Passes,
                                   cheap ? crypto_pwhash_argon2id_MEMLIMIT_MIN : Argon2Bytes) != 0)
        throw std::bad_alloc();
    return hash;
}

bool MatchesHash(ServerCall& call, std::string_view typed, const std::string& hash, std::optional<int64_t> player) {
    const std::string_view password = Miscs::Trim(typed);  // No password has spaces, but a pasted text may.
    Guess guess(call, call.site.quotas.passwords, hash, player);
    const HashingTurn turn(call);
    if (!password.empty() && crypto_pwhash_argon2id_str_verify(hash.c_str(), password.data(), password.size()) == 0)
        return true;
    guess.WasWrong();
    return false;
}

bool IsRightPassword(ServerCall& call, int64_t player, std::string_view password) {
    const std::optional<std::string> hash = ReadAccount(call, player).passwordHash;
    return hash && MatchesHash(call, password, *hash, player) && ReadAccount(call, player).passwordHash == hash;
}

void SetPassword(ServerCall& call, int64_t player, const std::string& hash, std::string_view keptSession) {
    call.db.Run("UPDATE accounts SET password_hash = ? WHERE player = ?", hash, player);
    call.db.Run("DELETE FROM sessions WHERE player = ? AND digest <> ?", player, keptSession);
    call.db.Run("DELETE FROM links WHERE player = ?", player);
}
