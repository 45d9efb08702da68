#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/record/record.h"
#include "online/platform/kit/err.h"
#include "server/calls/server_call.h"

// What a server keeps for the limits of minors: a day of birth, and what was played and paid. Name and number are
// checked and forgotten. Every road to these records obeys the same rules, which stand here.

// Whose record it is: the account's own, or that of one of the devices on which it is signed in.
struct IdentityHolder {
    int64_t player = 0;
    std::string device;  // The digest of its id; empty for the account.
};

// By the account's number or a device's id. Nullopt for the number of another account: nobody reads or writes that.
std::optional<IdentityHolder> HolderOf(const PlayerCall& call, std::string_view accountIdOrDeviceId);

struct KnownIdentity {
    int64_t birth = 0;  // The start of the day in China, in Unix seconds.
    int changesLeft = 0;
    RECORD(KnownIdentity, birth, changesLeft)
};

struct IdentityOutcome {
    Err err{};
    KnownIdentity identity;  // With Success, and with Change_times_max the one that stays.
};

// There is no authority to ask: the number itself is checked. The same day of birth costs neither a try nor a change,
// for a game that has missed the answer sends it again.
IdentityOutcome RegisterIdentity(PlayerCall& call, const IdentityHolder& holder, std::string_view name,
                                 std::string_view number);
IdentityOutcome CopyIdentity(PlayerCall& call, const IdentityHolder& from, const IdentityHolder& to);
std::optional<KnownIdentity> FindIdentity(PlayerCall& call, const IdentityHolder& holder);

struct PlayedDay {
    int day = 0;  // In China, since the start of 2000.
    int64_t seconds = 0;
    double amount = 0;  // Paid in that month, in yuan.
    RECORD(PlayedDay, day, seconds, amount)
};

int DayInChina(int64_t unixSeconds);

// Keeps what the holder has played in a day. What was reported never becomes less.
Err ReportPlay(PlayerCall& call, const IdentityHolder& holder, const PlayedDay& report);

// The last day on which the holder has played.
std::optional<PlayedDay> FindPlay(PlayerCall& call, const IdentityHolder& holder);

// What the holder has paid in the month of that day, until then.
double PaidInMonthOf(PlayerCall& call, const IdentityHolder& holder, int day);
