/*
 * Holds the settings in an optional that stays empty until SetConfig or the first call of Config
 * fills it. Once it is filled, even by the defaults, SetConfig needs force to replace it.
 */
#include "online/realname/records/real_name_config.h"

#include "engine/base/scope.h"
#include "online/platform/kit/log/log_helper.h"

namespace {

DateTimeOffset Midnight(int year, unsigned month, unsigned day) {
    // Takes the date's clock time as it stands, without converting from a local time zone.
    return {std::chrono::sys_time<TimeSpan>(MakeDateTime(year, month, day).time_since_epoch())};
}

}  // namespace

RealNameSettings::RealNameSettings(Scope& app) : _log(app.Get<KitLog>()) {}

const RealNameConfig& RealNameSettings::Config() {
    if (!_config) {
        _log.LogError(
            "访问RealNameConfig的时候没有设置Config，请继承实现RealNameConfig并重载对应元素后设置Config，"
            "不然将会使用默认Config");
        // The defaults are stored, so the error is logged once and not on each call.
        _config = GetDefaultConfig();
    }
    return *_config;
}

void RealNameSettings::SetConfig(RealNameConfig config, bool force) {
    if (_config && !force)
        return _log.LogError("请勿重复设置RealNameConfig，如果需要重置配置，请将force参数改为true强制设置");
    _config = std::move(config);
}

RealNameConfig RealNameSettings::GetDefaultConfig() {
    RealNameConfig config;
    // An age of 8 falls in the second band, with 50 yuan per payment and 200 per month. An age of
    // 18 matches none.
    config.ChildrenPurchaseLimit = {{0, 8, 0, 0, true}, {8, 16, 50, 200, true}, {16, 18, 100, 400, true}};
    // An entry covers its first day too: January 31, 2022 with 7 days lasts through February 6.
    config.VocationDays = {
        {Midnight(2022, 1, 1), 3},  {Midnight(2022, 1, 31), 7}, {Midnight(2022, 4, 3), 3},  {Midnight(2022, 4, 30), 5},
        {Midnight(2022, 6, 3), 3},  {Midnight(2022, 9, 10), 3}, {Midnight(2022, 10, 1), 7}, {Midnight(2022, 12, 31), 3},
        {Midnight(2023, 1, 21), 7}, {Midnight(2023, 4, 5), 1},  {Midnight(2023, 4, 29), 5}, {Midnight(2023, 6, 22), 3},
        {Midnight(2023, 9, 29), 8},
    };
    config.WorkingDays = {
        Midnight(2022, 1, 29), Midnight(2022, 1, 30), Midnight(2022, 4, 2),  Midnight(2022, 4, 24),
        Midnight(2022, 5, 7),  Midnight(2022, 10, 8), Midnight(2022, 10, 9), Midnight(2023, 1, 28),
        Midnight(2023, 1, 29), Midnight(2023, 4, 23), Midnight(2023, 5, 6),  Midnight(2023, 6, 25),
        Midnight(2023, 10, 7), Midnight(2023, 10, 8),
    };
    config.RemindMinutes = {{5, true}, {10, true}};
    config.IsSavePlayTimePurchaseSingle = true;
    config.SupportIdentifyType = int(IdentifyType::IdCard);
    config.LocalCheckThreshold = {"LocalCheckThresholdTag", 5};
    config.ServerCheckMaxChangeCount = 1;
    config.IsSolveDeviceWithAccountCopy = true;
    config.NeedRequestRealNameOnInit = true;
    config.UseMaxCacheAge = true;
    // Listeners must not call Config: when Config itself asked for the defaults, _config is still
    // empty here.
    OnGetDefaultConfig.Raise(&config);
    return config;
}
