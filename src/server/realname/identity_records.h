#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/record/record.h"
#include "online/platform/kit/err.h"
#include "server/calls/server_call.h"

// The server stores days of birth, playing times and payments, but no real names and no identity-card numbers.

// The owner of a record: the account itself, or one of the devices on which it is signed in.
struct IdentityHolder {
    int64_t player = 0;
    std::string device;  // The digest of the device's id. Empty if the holder is the account itself.
};

// Finds the holder by the account's number or a device's id. Nullopt for another account's number.
std::optional<IdentityHolder> HolderOf(const PlayerCall& call, std::string_view accountIdOrDeviceId);

struct KnownIdentity {
    int64_t birth = 0;  // The date of birth, as the Unix time at which that day began in China.
    int changesLeft = 0;
    RECORD(KnownIdentity, birth, changesLeft)
};

struct IdentityOutcome {
    Err err{};
    KnownIdentity identity;  // The stored identity. Only set if `err` is Success or Change_times_max.
};

// Checks only whether the name and the number are plausible. Attempts and changes are limited, but registering the same
// day of birth again uses up neither.
IdentityOutcome RegisterIdentity(PlayerCall& call, const IdentityHolder& holder, std::string_view name,
                                 std::string_view number);
IdentityOutcome CopyIdentity(PlayerCall& call, const IdentityHolder& from, const IdentityHolder& to);
std::optional<KnownIdentity> FindIdentity(PlayerCall& call, const IdentityHolder& holder);

struct PlayedDay {
    int day = 0;  // The date in China, in days since the start of 2000.
    int64_t seconds = 0;
    double amount = 0;  // The holder's payments from the start of the month until `day`, in yuan.
    RECORD(PlayedDay, day, seconds, amount)
};

int DayInChina(int64_t unixSeconds);

// Stores the holder's playing time on a day, and his payments. Stored values never decrease.
Err ReportPlay(PlayerCall& call, const IdentityHolder& holder, const PlayedDay& report);

// The last day on which the holder has played.
std::optional<PlayedDay> FindPlay(PlayerCall& call, const IdentityHolder& holder);

// The holder's payments from the start of the month until that day, in yuan.
double PaidInMonthOf(PlayerCall& call, const IdentityHolder& holder, int day);
