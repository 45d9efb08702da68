/*
 * Starts the button's countdown from two sources: the event that announces a new wait, and, at
 * creation, whatever is left of an earlier one. A window opened again during the wait therefore
 * continues the countdown.
 */
#include "meta/windows/kit/send_code_button.h"

#include <algorithm>
#include <chrono>

#include "engine/app/app.h"
#include "engine/base/log.h"
#include "engine/time/wall_clock.h"
#include "engine/ui/controls/button.h"
#include "online/accounts/password/password_auth_service.h"
#include "online/accounts/screens/account_ui.h"
#include "online/platform/kit/frequent_check_util.h"
#include "view/ui/widgets/resend_countdown.h"

void SendCodeButton::Created() {
    const auto countDown = [this](float seconds) { ShowIntervalBtnText(seconds, *GetObject().Get<Button>()); };
    GetScope().Need<App>().Get<Accounts::CommonUiUtil>().WaitSmsTextAction.Listen(*this, countDown);
    const float seconds = SecondsLeft();
    // Zero means that no wait is recorded, and a negative value that it has already ended.
    if (seconds <= 0) return;
    LogInfo("Another code can be sent in {} s", seconds);
    countDown(seconds);
}

// The time until another code can be sent.
float SendCodeButton::SecondsLeft() const {
    auto& throttles = GetScope().Need<App>().Get<FrequentCheckUtil>();
    const auto end = throttles.GetUnFreezeTime(AccountThrottles::SENDSMSCODETAG);
    if (!end) return 0;
    // With a wait of 60 s and a clock set back by an hour, the difference would be over 3600 s;
    // the limit makes it 60.
    const std::chrono::duration<float> left = *end - GetScope().Need<App>().Get<WallClock>().Now();
    // Never more than the whole waiting time, even if the device's clock was set back.
    return std::min(left.count(), throttles.GetFreezeTime(AccountThrottles::SENDSMSCODETAG));
}
