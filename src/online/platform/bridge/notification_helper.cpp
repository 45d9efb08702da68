#include "online/platform/bridge/notification_helper.h"

#include <cmath>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/device/device.h"
#include "engine/random/random.h"
#include "engine/task/main_thread.h"
#include "online/platform/bridge/native_bridge.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "sim/data/tables/parameters.h"

NotificationHelper::NotificationHelper(Scope& app) : _app(app), _device(app.Get<Device>()) {}

void NotificationHelper::GenerateOpenboxNotification(int slotIndex, int leftSec) {
    constexpr int LeastSeconds = 50;
    if (leftSec < LeastSeconds) return RemoveOpenboxNotification(slotIndex);
    const int variants = _app.Need<Configurator>().GetParameters().OPEN_BOX_NOTIFICATION_COUNT;
    Remind(FirstBoxId + slotIndex, leftSec, "open_box", variants);
}

void NotificationHelper::GenerateDivisionChangedNotification(int leftSec) {
    const auto* bridge = _app.Find<NativeBridge>();
    if (!bridge || !bridge->IsAndroid()) return;
    const int variants = _app.Need<Configurator>().GetParameters().DIVISION_CHANGED_NOTIFICATION_COUNT;
    Remind(DivisionId, leftSec, "division_changed", variants);
}

void NotificationHelper::GenerateNotification(int notifyId, int delayMin, std::string title, std::string content) {
    const NotificationChannel channel{"Ardentide", "Default Channel",    "Generic notifications",
                                      "Main",      "Main notifications", 4};
    if (_device.PermissionToNotify() != NotificationPermission::Allowed) RequestPermission();
    if (!_device.HasNotificationChannel(channel.id)) _device.RegisterNotificationChannel(channel);
    RemoveNotification(notifyId);
    _device.ScheduleNotification({notifyId, delayMin, std::move(title), std::move(content), channel.id});
}

void NotificationHelper::RemoveNotification(int id) { _device.CancelNotification(id); }

void NotificationHelper::Remind(int id, int leftSec, const std::string& subject, int variants) {
    const auto& texts = _app.Need<Localization>();
    const int variant = variants > 0 ? Random().Int(0, variants) : 0;
    GenerateNotification(id, int(std::ceil(leftSec / 60.0)), texts.GetLocalizedStr(subject + "_notify_title"),
                         texts.GetLocalizedStr(fmt::format("{}_msg_{}", subject, variant)));
}

Task<> NotificationHelper::RequestPermission() {
    _device.RequestPermissionToNotify();
    while (_device.PermissionToNotify() == NotificationPermission::RequestPending) {
        co_await _app.Need<MainThread>().Delay(0);
    }
    LogInfo("request.Status:{}", EnumName(_device.PermissionToNotify()));
}
