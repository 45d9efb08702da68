/*
 * Builds an app whose settings let minors play from 20 to 21 o'clock on Fridays, Saturdays and
 * Sundays. A test may alter these settings through a callback before they take effect, then sets
 * the clock, and after it the age, which is counted back from the current date.
 */
#pragma once

#include "online/platform/kit/kit_app.h"
#include "online/realname/records/play_time_purchase_data.h"
#include "online/realname/records/player_birth_name_data.h"
#include "online/realname/records/real_name_config.h"
#include "online/realname/records/real_name_sundry.h"
#include "online/realname/records/real_name_wrapper.h"

// An app that limits the playing time of minors. Player 7 is signed in.
struct LimitedPlayer : KitApp {
    explicit LimitedPlayer(KitMachine& machine) : LimitedPlayer(machine, [](RealNameConfig&) {}) {}

    template <typename Change>
    LimitedPlayer(KitMachine& machine, Change change) : KitApp(machine) {
        RealNameConfig config = Get<RealNameSettings>().GetDefaultConfig();
        config.IsOpenPlayTimeAddition = true;
        config.IsSavePlayTimePurchaseSingle = config.UseMaxCacheAge = false;
        // A window holds the ages from 0 to 18, the weekday with 0 for Sunday, the hours from 20
        // to 21, and whether it is on.
        for (const int day : {5, 6, 0}) config.ChildrenPlayDayLimit.push_back({0, 18, day, 20, 21, true});
        // The change comes after the defaults, so it can replace them, and before SetConfig(),
        // which takes the result.
        change(config);
        Get<RealNameSettings>().SetConfig(std::move(config));
        Get<RealNameHost>().Wrapper().SetUid("7");
    }

    PlayerBirthNameDatas& identities = Get<PlayerBirthNameDatas>();
    PlayTimePurchaseDatas& history = Get<PlayTimePurchaseDatas>();

    // Sets the player's age. Today is his birthday.
    void BeOfAge(int years) {
        // Set the clock first, since a later change of the date can change the age. On 2023-04-21,
        // 12 years give a birth on 2011-04-21.
        const DateTime now = Get<RealNameSundry>().Now();
        const auto today = std::chrono::year_month_day(std::chrono::floor<std::chrono::days>(now));
        identities.Data().BirthUnix = RealNameSundry::Unix(
            MakeDateTime(int(today.year()) - years, unsigned(today.month()), unsigned(today.day())));
    }
};

// The time must carry no offset of its own and must be valid, as the result is dereferenced
// unchecked. "2023-04-21T20:00:00" becomes 12:00 in UTC.
inline DateTimeOffset InChina(std::string_view time) { return *DateTimeOffset::Parse(std::string(time) + "+08:00"); }
