#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/time/date_time.h"

class DataHelper;
class NetLocalization;
class PlayerBirthNameDatas;
class PlayTimePurchaseDatas;
class RealNameSettings;
class RealNameSundry;
class Scope;

struct PlayPermission {
    bool allowed = false;
    std::string message;
    int64_t secondsLeft = 0;
};

struct PurchasePermission {
    bool allowed = false;
    std::string message;
    float amountLeft = 0;
};

// Decides whether the current player may play and pay, without asking a server.
class PlayRules {
public:
    explicit PlayRules(Scope& app);

    PlayPermission CanPlay(std::optional<DateTime> now = {});
    PurchasePermission CanPurchase(float purchaseValue);

    // For minors: the seconds until today's playing hours end. Nullopt outside these hours.
    // Returns the highest int64_t if the hours are not limited.
    std::optional<int64_t> CanPlayInLimitDayAndHour(DateTime now);

    // The time of the last report about playing time. Not used by the game yet.
    int64_t LastReportPlayTimeUnix() const;
    void SetLastReportPlayTimeUnix(int64_t unixSeconds);

private:
    PlayPermission CanChildPlay(DateTime now);
    PurchasePermission CanChildPurchase(float purchaseValue);

    PlayerBirthNameDatas& _identities;
    PlayTimePurchaseDatas& _history;
    RealNameSettings& _settings;
    RealNameSundry& _sundry;
    const NetLocalization& _texts;
    DataHelper& _data;
};
