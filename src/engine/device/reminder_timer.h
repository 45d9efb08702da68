#pragma once

#include <chrono>
#include <condition_variable>
#include <functional>
#include <map>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/device/device.h"

// Shows reminders when they are due. Its destructor drops waiting reminders.
class ReminderTimer {
public:
    using Clock = std::chrono::system_clock;  // Keeps running while the machine sleeps.

    // `show` runs on the timer's own thread, which starts with the first reminder.
    explicit ReminderTimer(std::function<void(const Notification&)> show) : _show(std::move(show)) {}

    void Schedule(const Notification& notification);
    void Cancel(int id);

private:
    struct Waiting {
        Clock::time_point due;
        Notification notification;
    };

    void ShowWhenDue(const std::stop_token& stop);

    const std::function<void(const Notification&)> _show;
    std::mutex _mutex;  // Guards _waiting and _hasNew.
    std::map<int, Waiting> _waiting;
    bool _hasNew = false;
    std::condition_variable_any _changed;
    std::jthread _thread;
};
