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

// All dates and times are at UTC+8, the time zone in which the limits for minors apply.
class RealNameSundry {
public:
    explicit RealNameSundry(Scope& app);

    DateTime Now() const;
    int64_t NowUnix() const { return Unix(Now()); }
    std::optional<DateTime> fixedNow;  // If set, Now returns this time. For tests of the limits for minors.

    // Convert between Unix seconds and the local time at UTC+8.
    static int64_t Unix(DateTime time);
    static DateTime ToDateTime(int64_t unixSeconds);

    // Raises RealNameHost::OnSwitchAccount if the account has changed since the last call.
    RealNameAccount AccountId();

    // The number of times that the identity was changed without a check by the server.
    int LocalCheckChangedCount() const;
    void SetLocalCheckChangedCount(int count);

    bool IsVacation() const;
    bool IsVacationSpecial(DateTime time) const;
    bool IsWorkdaySpecial(DateTime time) const;

    int GetAge(DateTime birth) const;  // In full years.

    // Whether the device checks the numbers of identity cards. If not, CheckIdCardForm accepts any text.
    bool NeedConfirmIdCardLocal = false;

    // Return "" if they accept the number, or else an error message.
    std::string CheckIdCardForm(std::string_view id) const;
    std::string CheckIDCard18(std::string_view id) const;
    std::string CheckIDCard15(std::string_view id) const;

    // Nullopt if CheckIdCardForm refuses the number, or if the number contains no date.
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
