#include "server/accounts/account_row.h"

#include <sodium.h>

#include "engine/text/strings.h"
#include "online/platform/kit/regex_util.h"
#include "server/accounts/mail_routes.h"
#include "server/accounts/throttling.h"
#include "server/calls/refusal.h"

namespace {

void DeleteUnusedGuests(Transaction& db, int64_t now) {
    db.Run(  // Without the named index, SQLite reads all accounts that have no e-mail address.
        "DELETE FROM accounts INDEXED BY accounts_by_use WHERE unused_until <= ? AND phone IS NULL AND email IS NULL "
        "AND NOT EXISTS (SELECT 1 FROM players WHERE player = accounts.player) "
        "AND NOT EXISTS (SELECT 1 FROM identities WHERE player = accounts.player AND kind <> ?)",
        now, UniversalSdkType::Guest);
    db.Run("UPDATE accounts SET unused_until = NULL WHERE unused_until <= ?", now);
}

// A player's number is also the number of his rooms, so strangers must not be able to guess it.
int64_t DrawNumber(ServerCall& call) {
    constexpr uint32_t Smallest = 10'000'000, Largest = 99'999'999;
    int64_t number = 0;
    do number = Smallest + randombytes_uniform(Largest - Smallest + 1);
    while (call.db.Any("SELECT 1 FROM accounts WHERE player = ?", number));
    return number;
}

}  // namespace

int64_t CreateAccount(ServerCall& call) {
    Spend(call, call.site.quotas.newAccounts, call.request.callersNetwork);
    DeleteUnusedGuests(call.db, call.now);
    // The server inside the game has no strangers, and counts.
    const auto number = call.site.isForFriends ? std::optional(DrawNumber(call)) : std::nullopt;
    const int64_t player =
        call.db
            .One<int64_t>("INSERT INTO accounts (player, created_at) VALUES (?, ?) RETURNING player", number, call.now)
            .value();
    SendMail(call, player, call.site.content.Read<MailLetter>("welcome_mail.json"));
    return player;
}

AccountRow ReadAccount(ServerCall& call, int64_t player) {
    std::optional<AccountRow> account = call.db.One<AccountRow>(
        "SELECT player, created_at, phone, email, password_hash, banned_until, ban_reason, deletion_asked_at "
        "FROM accounts WHERE player = ?",
        player);
    if (!account) throw Refusal::NotSignedIn();
    return std::move(*account);
}

std::optional<int64_t> FindPlayer(ServerCall& call, std::string_view phoneOrEmail) {
    DeleteDueAccounts(call.db, call.now);
    return call.db.One<int64_t>("SELECT player FROM accounts WHERE phone = ?1 OR email = ?1", phoneOrEmail);
}

void DeleteDueAccounts(Transaction& db, int64_t now) {
    constexpr int WholeDays = 15;
    db.Run(
        "UPDATE accounts SET deletion_days = deletion_days + 1, deletion_day = ?1 "
        "WHERE deletion_asked_at IS NOT NULL AND deletion_day <> ?1",
        now / SecondsInADay);
    db.Run("DELETE FROM accounts WHERE deletion_asked_at IS NOT NULL AND deletion_days > ?", WholeDays);
}

std::string CheckedPhone(std::string_view text) {
    if (!RegexUtil::IsPhoneNumber(text)) throw Refusal::Invalid("not a phone number");
    return std::string(text);
}

std::string CheckedEmail(std::string_view text) {
    constexpr size_t LongestAddress = 254;
    if (text.size() > LongestAddress || !RegexUtil::IsEmail(text)) throw Refusal::Invalid("not an e-mail address");
    return Miscs::ToLower(text);
}
