#include "view/ui/framework/input/ui_raycast_blocker.h"

#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "view/ui/framework/input/touch_events_listener.h"

void UIRaycastBlocker::Created() {
    GetScope().Need<App>().Need<EventBus>().Listen<IS_POINTER_OVER_UI>(
        *this, [this](PointerOverUiArg& pointer) { pointer.result |= IsEnabled() && GetObject().IsActive(); });
}

void Miscs::CreateUIRaycastBlocker(Scope& scene) {
    const auto& scenes = scene.Need<Scenes>();
    if (!scenes.Find<UIRaycastBlocker>()) scene.Need<Templates>().Instantiate("ui_raycast_blocker", scenes.Root());
}
