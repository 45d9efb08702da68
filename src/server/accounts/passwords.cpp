#include "server/accounts/passwords.h"

#include <sodium.h>

#include <algorithm>
#include <new>

#include "online/accounts/password/password_rules.h"
#include "server/accounts/throttling.h"
#include "server/calls/secrets.h"

namespace {

constexpr unsigned Argon2Passes = 3;
constexpr size_t Argon2Bytes = 24 << 20;
constexpr int64_t SecondsForTheQueueToClear = 2;

// Lets go of the database, and waits until there is memory for one more hash. Refuses when too many wait already.
class HashingTurn {
public:
    explicit HashingTurn(ServerCall& call) : _queue(call.site.hashing) {
        call.db.Commit();
        if (!_queue.Enter()) RefuseBefore(call, call.now + SecondsForTheQueueToClear);
    }
    ~HashingTurn() { _queue.Leave(); }

private:
    HashingQueue& _queue;
};

bool MatchesHash(ServerCall& call, const std::string& password, const std::string& hash) {
    const HashingTurn turn(call);
    return crypto_pwhash_argon2id_str_verify(hash.c_str(), password.data(), password.size()) == 0;
}

int64_t SecondsToWaitAfter(int wrongTries) {
    constexpr int FreeTries = 5;
    return wrongTries < FreeTries ? 0 : 30 << std::min(wrongTries - FreeTries, 5);
}

// The server does not know which of the two checks the player's distribution uses.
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

bool IsRightPassword(ServerCall& call, int64_t player, std::string_view password) {
    const AccountRow account = ReadAccount(call, player);
    if (!account.passwordHash) return false;
    RefuseBefore(call, account.nextTryAt);

    // It counts as wrong until it has proved right, or many tries at once would all be the first.
    const int tries = account.wrongTries + 1;
    const int64_t wait = SecondsToWaitAfter(tries);
    call.db.Run("UPDATE accounts SET wrong_tries = ?, next_try_at = ? WHERE player = ?", tries,
                wait > 0 ? call.now + wait : 0, player);
    return MatchesHash(call, std::string(password), *account.passwordHash) &&
           call.db.Run("UPDATE accounts SET wrong_tries = 0, next_try_at = 0 WHERE player = ? AND password_hash = ?",
                       player, account.passwordHash) == 1;
}

void SetPassword(ServerCall& call, int64_t player, const std::string& hash, std::string_view keptToken) {
    call.db.Run("UPDATE accounts SET password_hash = ?, wrong_tries = 0, next_try_at = 0 WHERE player = ?", hash,
                player);
    call.db.Run("DELETE FROM sessions WHERE player = ? AND digest <> ?", player, DigestOfSecret(keptToken));
    call.db.Run("DELETE FROM links WHERE player = ?", player);
}
