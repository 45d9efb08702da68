#pragma once

#include <optional>
#include <string>

#include "engine/text/named_enum.h"

#include "engine/math/vector.h"

enum class Reachability { None, Carrier, LocalNetwork };

// A category of reminders that the player can allow or silence in the device's settings.
struct NotificationChannel {
    std::string id, name, description;
    std::string groupId, groupName;
    int importance = 3;  // From 0 to 4.
};

ENUM(NotificationPermission, NotRequested, Allowed, Denied, RequestPending);

// A reminder that the device shows later. Not every device can show it while the app is closed.
struct Notification {
    int id = 0;
    int minutesFromNow = 0;
    std::string title, text;
    std::string channelId = "";
};

// The device on which the app runs. This base class is a stand-in that does nothing.
class Device {
public:
    virtual ~Device() = default;

    // The same at every start, and different on every device.
    virtual std::string Id() { return "no device"; }

    // The device's language as an ISO 639 code, such as "en".
    virtual std::string Language() const { return "en"; }

    // The device's country as an ISO 3166 code, such as "US". Can be empty.
    virtual std::string Region() const { return "US"; }

    // Empty if unknown.
    virtual std::string Name() const { return ""; }
    virtual std::string ProcessorType() const { return ""; }

    virtual Reachability Network() const { return Reachability::LocalNetwork; }

    // Opens a web page outside the app. Refuses other links, because they could start any program.
    bool OpenLink(const std::string& link);

    virtual void Vibrate(int /*milliseconds*/) {}

    // The speed of turning about the three axes, in radians per second. Nullopt without a gyroscope.
    virtual std::optional<Vector3> RotationRate() { return {}; }

    // Replaces a waiting reminder with the same id.
    virtual void ScheduleNotification(const Notification& /*notification*/) {}
    // Does not remove a reminder that is already shown.
    virtual void CancelNotification(int /*id*/) {}

    // By default, reminders need neither the player's permission nor a registered channel.
    virtual NotificationPermission PermissionToNotify() const { return NotificationPermission::Allowed; }
    virtual void RequestPermissionToNotify() {}
    virtual bool HasNotificationChannel(const std::string& /*id*/) const { return true; }
    virtual void RegisterNotificationChannel(const NotificationChannel& /*channel*/) {}

protected:
    virtual bool OpenPage(const std::string& /*link*/) { return true; }
};
