#pragma once

#include "engine/ui/controls/button.h"
#include "view/hud/map/mini_map.h"

class MapButton : public Component {
public:
    Ref<MiniMap> map;
    Ref<Object> enlargeIconHolder, resetIconHolder;

    void OnButtonClick();

    RECORD(MapButton, map, enlargeIconHolder, resetIconHolder)

private:
    void Created() override;
    void ShowIcon() const;

    bool _isEnlarging = false;
};

// Moves the view to the place that the player touches on the small map.
class MapDragHandler : public Component, public PointerHandler {
public:
    Ref<MiniMap> map;

    bool Takes(PointerEvent event, const PointerData& pointer) const override;
    void OnPointer(PointerEvent event, const PointerData& pointer) override;

    RECORD(MapDragHandler, map)

private:
    void MoveCamera(Vector2 pixel) const;
};

// A frame on the small map around the land in view.
class MiniMapCameraUI : public Component {
public:
    Ref<MiniMap> map;

    RECORD(MiniMapCameraUI, map)

private:
    void LateUpdated() override;
};

// Turns its element with the view, so that the view's direction is up.
class MiniMapRotationHandler : public Component {
    void LateUpdated() override;
};
