#pragma once

#include <string>

#include "engine/ecs/entity.h"
#include "engine/object/object.h"
#include "engine/record/record.h"

class CameraUtil;
class Colliders;
class WalkerSystem;
class World;
struct MapGrid;

// Not used by the game yet. A figure that the player selects and moves with taps.
// It needs a collider in the layer "Hero".
class HeroBasic : public Component {
public:
    std::string model;
    float walk_speed = 10;     // Tiles a second.
    Ref<Object> explaination;  // A label, shown while the hero is selected.
    RECORD(HeroBasic, model, walk_speed, explaination)
    HANDLERS(HeroBasic, OnSelectBtnClicked)

    bool IsSelected() const { return _selected; }
    void OnSelectBtnClicked() { Select(true); }

protected:
    virtual void OnAwake() {}
    virtual void OnStart() {}

private:
    void Created() final;
    void Started() final;
    void LateUpdated() final;
    void Destroyed() final;

    void OnClick(Vector2 pixel);
    void Select(bool selected);

    const CameraUtil* _camera = nullptr;
    const Colliders* _colliders = nullptr;
    const MapGrid* _grid = nullptr;
    World* _world = nullptr;
    WalkerSystem* _walking = nullptr;
    LayerMask _heroLayer = 0;

    Entity _walker;
    Vector3 _defaultScale;  // Of the label.
    bool _selected = false;
};
