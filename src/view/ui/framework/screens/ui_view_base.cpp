#include "view/ui/framework/screens/ui_view_base.h"

#include "sim/building/building_events.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/screens/screen_events.h"

void UIViewBase::Created() {
    PlayBirth();
    OnAwake();
}

void UIViewBase::Started() {
    auto& events = GetScope().Need<EventBus>();
    if (cameraMoveClose) events.Listen<ON_MANUALLY_MOVE_CAMERA>(_triggers, [this] { Close(); });
    events.Listen<ON_GAME_OVER>(_triggers, [this](const GameOverArg&) { Close(); });
    if (panelMutex) events.Listen<ON_PANEL_SHOW>(_triggers, [this] { Close(); });
    if (clickClose) AddBlocker("in_game_ui_blocker", true, PassClickEvent);
    OnStart();
}
