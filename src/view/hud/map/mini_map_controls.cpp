#include "view/hud/map/mini_map_controls.h"

#include "engine/event/event_bus.h"
#include "view/guide/guide_events.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/camera/camera_util.h"

void MapButton::Created() {
    GetObject().Get<Button>()->onClick.Listen(*this, [this] { OnButtonClick(); });
    GetScope().Need<EventBus>().Listen<GRAB_MINIMAP_STATE>(
        *this, [this](MiniMapStateArg& state) { state.isEnlarged = _isEnlarging; });
    ShowIcon();
}

void MapButton::OnButtonClick() {
    _isEnlarging = !_isEnlarging;
    _isEnlarging ? map->Enlarge() : map->Shrink();
    ShowIcon();
}

void MapButton::ShowIcon() const {
    enlargeIconHolder->SetActive(!_isEnlarging);
    resetIconHolder->SetActive(_isEnlarging);
}

bool MapDragHandler::Takes(PointerEvent event, const PointerData&) const {
    using enum PointerEvent;
    return event == Down || event == BeginDrag || event == Drag || event == EndDrag;
}

void MapDragHandler::OnPointer(PointerEvent event, const PointerData& pointer) {
    if (event == PointerEvent::Up) return;
    const auto& events = GetScope().Need<EventBus>();
    if (!GetScope().Need<CameraHolder>().IsHeld()) {
        MoveCamera(pointer.position);
    } else if (event == PointerEvent::Down) {
        events.Dispatch<ON_HELD_VIEW_PULLED>();
    }
    if (event == PointerEvent::Down) events.Dispatch<ON_CLICK_MINI_MAP>();
    if (event == PointerEvent::EndDrag) events.Dispatch<ON_DRAG_MINI_MAP>();
}

void MapDragHandler::MoveCamera(Vector2 pixel) const {
    const Vector2 place = map->PlaceAt(pixel);
    GetScope().Need<EventBus>().Ask<CAMERA_FOCUS_ON_POSITION>({.Position = {place.x, 1, place.y}, .Animate = false});
}

void MiniMapCameraUI::LateUpdated() {
    const auto& camera = GetScope().Get<CameraUtil>();
    const Vector2 screen = camera.ScreenSize();
    const float far = Distance(camera.GetScreenWorldPosition({screen.x / 2, screen.y}, 1),
                               camera.GetScreenWorldPosition({screen.x / 2, 0}, 1));
    const Vector3 middle = GetScope().Need<CameraHolder>().GetObject().Position();
    RectTransform& frame = RectTransform::Of(GetObject());
    frame.SetSizeDelta(map->ToPicture({far * camera.Aspect(), far}));
    frame.SetAnchoredPosition(map->ToPicture({middle.x, middle.z}));
    GetObject().SetRotation({});
}

void MiniMapRotationHandler::LateUpdated() {
    const float turn = GetScope().Need<CameraHolder>().GetObject().Rotation().Euler().y;
    GetObject().SetRotation(Quaternion::FromEuler({0, 0, turn}));
}
