/*
 * Counts the calls of each tag and locks a tag that goes over its limit. CanExecute first lets
 * Update reset the windows that have ended, then checks the lock, and only then counts the call.
 * The rules hold both the settings and the running state, so adding a rule again under the same
 * tag starts it afresh.
 */
#include "online/platform/kit/throttle_utils.h"

#include "engine/base/scope.h"
#include "engine/time/frame_clock.h"

ThrottleUtils::ThrottleUtils(Scope& app) : _clock(app.Need<FrameClock>()) {}

bool ThrottleUtils::CanExecute(const std::string& tag) {
    const auto found = _rules.find(tag);
    if (found == _rules.end()) return true;
    Update();

    ThrottleConfig& rule = found->second;
    const int64_t now = GetTime();
    if (rule.IsLocked) {
        // Calls refused here are not counted and don't prolong the lock.
        if (now - rule.LastLockedTime < rule.LockTimes) return false;
        // `Current` keeps HasLockedCounts, so the next lock lasts longer.
        ReFreshThrottleMethod(tag, ReFreshThrottleType::Current);
    }
    // The window starts with the first counted call, not when the rule is added.
    if (rule.CurrentCounts++ == 0) rule.CurrentLifeStartTime = now;
    if (rule.CurrentCounts <= rule.LimitCounts) return true;

    rule.IsLocked = true;
    // With BaseLockTime 1000 and DeltaTimes 500, the first lock lasts 1500 ms and the second 2000
    // ms.
    rule.LockTimes = rule.BaseLockTime + rule.DeltaTimes * ++rule.HasLockedCounts;
    rule.LastLockedTime = now;
    return false;
}

void ThrottleUtils::ReFreshThrottleMethod(const std::string& tag, ReFreshThrottleType type) {
    const auto found = _rules.find(tag);
    if (found == _rules.end()) return;
    ThrottleConfig& rule = found->second;
    rule.IsLocked = false;
    rule.CurrentCounts = 0;
    if (type == ReFreshThrottleType::Complete) rule.HasLockedCounts = 0;
}

void ThrottleUtils::Update() {
    const int64_t now = GetTime();
    for (auto& [tag, rule] : _rules) {
        const bool windowIsOver = rule.CurrentLifeStartTime >= 0 && rule.DetectTimes < now - rule.CurrentLifeStartTime;
        if (windowIsOver && rule.LockTimes < now - rule.LastLockedTime) StartNewLife(rule);
    }
}

void ThrottleUtils::StartNewLife(ThrottleConfig& rule) const {
    rule.CurrentCounts = 0;
    rule.CurrentLifeStartTime = GetTime();
}

int64_t ThrottleUtils::GetTime() const { return int64_t(_clock.RealTime() * 1000); }
