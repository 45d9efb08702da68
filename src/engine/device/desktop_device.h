#pragma once

#include <filesystem>

#include "engine/device/device.h"
#include "engine/device/reminder_timer.h"

// Stores the device's id in a file. With another file, it counts as another device.
class DesktopDevice : public Device {
public:
    explicit DesktopDevice(std::filesystem::path idFile) : _idFile(std::move(idFile)) {}

    std::string Id() override;
    std::string Language() const override;
    std::string Region() const override;
    std::string Name() const override;
    std::string ProcessorType() const override;
    Reachability Network() const override;

    // Reminders appear only while the app runs, and need the program notify-send.
    void ScheduleNotification(const Notification& notification) override { _reminders.Schedule(notification); }
    void CancelNotification(int id) override { _reminders.Cancel(id); }

protected:
    bool OpenPage(const std::string& link) override;

private:
    static void ShowNotification(const Notification& notification);

    std::filesystem::path _idFile;
    ReminderTimer _reminders{ShowNotification};
};
