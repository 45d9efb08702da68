#pragma once

#include <optional>
#include <string>

#include "engine/text/named_enum.h"

#include "engine/math/vector.h"

enum class Reachability { None, Carrier, LocalNetwork };

// The heading under which a device lets the player allow or silence some of an app's reminders.
struct NotificationChannel {
    std::string id, name, description;
    std::string groupId, groupName;
    int importance = 3;  // From 0 to 4.
};

ENUM(NotificationPermission, NotRequested, Allowed, Denied, RequestPending);

// A reminder that the device shows by itself, also while the app is closed.
struct Notification {
    int id = 0;
    int minutesFromNow = 0;
    std::string title, text;  // The text is shown whole, however long.
    std::string channelId = "";
};

// What the machine around the app can do. This one, for tests and servers, is connected and does nothing.
class Device {
public:
    virtual ~Device() = default;

    // The same after every start, and another one on every device.
    virtual std::string Id() { return "no device"; }

    // The language that the device is set to, as a code of ISO 639: "en", "zh".
    virtual std::string Language() const { return "en"; }

    // The country that it is set to, as a code of ISO 3166: "US", "CN". Empty when the setting has no country.
    virtual std::string Region() const { return "US"; }

    // What it calls itself and its processor. Empty when it does not tell.
    virtual std::string Name() const { return ""; }
    virtual std::string ProcessorType() const { return ""; }

    virtual Reachability Network() const { return Reachability::LocalNetwork; }

    // Opens a web page (http or https) outside the app. Other links are refused, for they could start anything. False
    // when there is no browser, or it is refused.
    bool OpenLink(const std::string& link);

    virtual void Vibrate(int /*milliseconds*/) {}

    // How fast it is being turned about its three axes, in radians a second. Nullopt without a gyroscope.
    virtual std::optional<Vector3> RotationRate() { return {}; }

    // Replaces one of the same id that waits. One that was shown already stays, also when it is cancelled.
    virtual void ScheduleNotification(const Notification& /*notification*/) {}
    virtual void CancelNotification(int /*id*/) {}

    // For devices that ask the player first, and that sort reminders into channels.
    virtual NotificationPermission PermissionToNotify() const { return NotificationPermission::Allowed; }
    virtual void RequestPermissionToNotify() {}
    virtual bool HasNotificationChannel(const std::string& /*id*/) const { return true; }
    virtual void RegisterNotificationChannel(const NotificationChannel& /*channel*/) {}

protected:
    virtual bool OpenPage(const std::string& /*link*/) { return true; }
};
