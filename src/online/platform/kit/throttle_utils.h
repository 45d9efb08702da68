#pragma once

#include <cstdint>
#include <map>
#include <string>

class FrameClock;
class Scope;

// Allows a number of calls in a time window. One more call locks the tag. Times are in milliseconds.
struct ThrottleConfig {
    std::string Tag;
    int DetectTimes = 0;  // LimitCounts calls are allowed within this many milliseconds.
    int LimitCounts = 0;
    int BaseLockTime = 0, DeltaTimes = 0;  // The nth lock lasts BaseLockTime + n * DeltaTimes.

    int CurrentCounts = 0, HasLockedCounts = 0;
    bool IsLocked = false;
    int LockTimes = 0;
    int64_t LastLockedTime = 0, CurrentLifeStartTime = -1;
};

enum class ReFreshThrottleType { Current, Complete };

// Limits how often an operation may run. The counts are lost when the game ends.
class ThrottleUtils {
public:
    explicit ThrottleUtils(Scope& app);

    void AddThrottleMethod(const ThrottleConfig& rule) { _rules[rule.Tag] = rule; }
    void RemoveThrottleMethod(const std::string& tag) { _rules.erase(tag); }

    // Call it before each operation. Always true for a tag without a rule.
    bool CanExecute(const std::string& tag);

    // Unlocks the tag. `Complete` also forgets earlier locks.
    void ReFreshThrottleMethod(const std::string& tag, ReFreshThrottleType type);

    // Resets the call count of each tag whose time window and lock are over. CanExecute calls this itself.
    void Update();
    void StartNewLife(ThrottleConfig& rule) const;

    int64_t GetTime() const;

private:
    const FrameClock& _clock;
    std::map<std::string, ThrottleConfig> _rules;
};
