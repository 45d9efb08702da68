#pragma once

#include <string>

#include "engine/base/owner.h"
#include "engine/task/task.h"

class Device;
class Scope;

// The game's reminders: that a treasure box can be opened, and that the player's division has changed. A new one takes
// the place of one that waits; one that is shown stays.
class NotificationHelper : public Owner {
public:
    explicit NotificationHelper(Scope& app);

    // For a box that is ready in less than 50 seconds it only cancels.
    void GenerateOpenboxNotification(int slotIndex, int leftSec);
    void RemoveOpenboxNotification(int slotIndex) { RemoveNotification(FirstBoxId + slotIndex); }

    void GenerateDivisionChangedNotification(int leftSec);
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
