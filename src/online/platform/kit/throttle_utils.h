#pragma once

#include <cstdint>
#include <map>
#include <string>

class FrameClock;
class Scope;

// Allows so many calls in a window of time; one more locks the tag, for longer each time. Times are in milliseconds.
struct ThrottleConfig {
    std::string Tag;
    int DetectTimes = 0;  // The length of a window.
    int LimitCounts = 0;
    int BaseLockTime = 0, DeltaTimes = 0;  // A lock lasts the first, and the second for each lock so far.

    int CurrentCounts = 0, HasLockedCounts = 0;
    bool IsLocked = false;
    int LockTimes = 0;
    int64_t LastLockedTime = 0, CurrentLifeStartTime = -1;
};

enum class ReFreshThrottleType { Current, Complete };

// Limits how often the operations with a rule may run, by real time. New code takes this, unless the attempts must
// outlast a restart: FrequentCheckUtil keeps them.
class ThrottleUtils {
public:
    explicit ThrottleUtils(Scope& app);

    void AddThrottleMethod(const ThrottleConfig& rule) { _rules[rule.Tag] = rule; }
    void RemoveThrottleMethod(const std::string& tag) { _rules.erase(tag); }

    // Counts the call. A tag without a rule may always run.
    bool CanExecute(const std::string& tag);

    // Unlocks. `Complete` also forgets the earlier locks.
    void ReFreshThrottleMethod(const std::string& tag, ReFreshThrottleType type);

    // Renews the windows that are over. CanExecute calls it first, so no frame has to.
    void Update();
    void StartNewLife(ThrottleConfig& rule) const;

    int64_t GetTime() const;

private:
    const FrameClock& _clock;
    std::map<std::string, ThrottleConfig> _rules;
};
