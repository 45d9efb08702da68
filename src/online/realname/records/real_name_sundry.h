#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/time/date_time.h"
#include "online/realname/records/real_name_wrapper.h"

class CommonAgent;
class DataHelper;
class KitLog;
class RealNameHost;
class RealNameSettings;
class Scope;
class TimeFixer;

// The calendar and the account that the limits of minors go by. Dates and hours are those of the zone in which the
// limits were made, wherever the device is, and the time is the server's.
class RealNameSundry {
public:
    explicit RealNameSundry(Scope& app);

    DateTime Now() const;
    int64_t NowUnix() const { return Unix(Now()); }
    std::optional<DateTime> fixedNow;  // For trying out the limits.

    // Between the dates of that zone and Unix seconds.
    static int64_t Unix(DateTime time);
    static DateTime ToDateTime(int64_t unixSeconds);

    // Tells RealNameHost::OnSwitchAccount when it has changed since it was last asked for.
    RealNameAccount AccountId();

    // How often the player's identity was changed without asking a server.
    int LocalCheckChangedCount() const;
    void SetLocalCheckChangedCount(int count);

    bool IsVacation() const;
    bool IsVacationSpecial(DateTime time) const;
    bool IsWorkdaySpecial(DateTime time) const;

    int GetAge(DateTime birth) const;  // In full years.

    // Whether numbers of identity cards are checked on the device; else every text passes.
    bool NeedConfirmIdCardLocal = false;

    // Why the number cannot be one; empty when it can.
    std::string CheckIdCardForm(std::string_view id) const;
    std::string CheckIDCard18(std::string_view id) const;
    std::string CheckIDCard15(std::string_view id) const;

    // Nullopt for a number that is wrong or names no date.
    std::optional<int64_t> GetIDCardBirthUnix(std::string_view id) const;

private:
    std::string Judge(std::string_view check, std::string_view problem) const;

    const TimeFixer& _clock;
    DataHelper& _data;
    RealNameSettings& _settings;
    RealNameHost& _host;
    CommonAgent& _common;
    KitLog& _log;
    RealNameAccount _lastAccount;
};
