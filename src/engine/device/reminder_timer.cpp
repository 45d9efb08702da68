/*
 * Keeps waiting reminders by id, while a single thread sleeps until the earliest is due, shows it
 * and looks again.
 */
#include "engine/device/reminder_timer.h"

#include <algorithm>

void ReminderTimer::Schedule(const Notification& notification) {
    std::lock_guard lock(_mutex);
    _waiting[notification.id] = {Clock::now() + std::chrono::minutes(notification.minutesFromNow), notification};
    _hasNew = true;
    _changed.notify_one();
    if (!_thread.joinable()) _thread = std::jthread([this](const std::stop_token& stop) { ShowWhenDue(stop); });
}

void ReminderTimer::Cancel(int id) {
    std::lock_guard lock(_mutex);
    // The thread need not be woken: at the old time it finds the reminder gone and waits for the
    // next.
    _waiting.erase(id);
}

void ReminderTimer::ShowWhenDue(const std::stop_token& stop) {
    // Resets the flag, so that one Schedule ends one wait.
    const auto takeNews = [this] { return std::exchange(_hasNew, false); };
    std::unique_lock lock(_mutex);
    while (!stop.stop_requested()) {
        const auto next = std::ranges::min_element(_waiting, {}, [](const auto& one) { return one.second.due; });
        if (next == _waiting.end()) {
            _changed.wait(lock, stop, takeNews);
        } else if (const Clock::time_point due = next->second.due; due > Clock::now()) {
            _changed.wait_until(lock, stop, due, takeNews);
        } else {
            // Taken out before unlocking, so `_show` can run without the lock and may itself call
            // Schedule or Cancel.
            const auto taken = _waiting.extract(next);
            lock.unlock();
            _show(taken.mapped().notification);
            lock.lock();
        }
    }
}
