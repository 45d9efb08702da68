#pragma once

#include <string>

#include "engine/base/owner.h"
#include "engine/task/task.h"

class Device;
class Scope;

// Notifies the player when a treasure box can be opened and when the ranking of his division is settled.
class NotificationHelper : public Owner {
public:
    explicit NotificationHelper(Scope& app);

    // If the box is ready in less than 50 seconds, this only cancels its notification.
    void GenerateOpenboxNotification(int slotIndex, int leftSec);
    void RemoveOpenboxNotification(int slotIndex) { RemoveNotification(FirstBoxId + slotIndex); }

    void GenerateDivisionChangedNotification(int leftSec);  // Only on Android.
    void RemoveDivisionChangedNotification() { RemoveNotification(DivisionId); }

private:
    static constexpr int FirstBoxId = 1001, DivisionId = 2001;

    void GenerateNotification(int notifyId, int delayMin, std::string title, std::string content);
    void RemoveNotification(int id);
    void Remind(int id, int leftSec, const std::string& subject, int variants);
    Task<> RequestPermission();

    Scope& _app;
    Device& _device;
};
