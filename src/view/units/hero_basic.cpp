#include "view/units/hero_basic.h"

#include "engine/app/scene_world.h"
#include "engine/geometry/colliders.h"
#include "engine/model/models.h"
#include "sim/match/match_view.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/input/touch_events_listener.h"
#include "view/units/walker.h"

void HeroBasic::Created() {
    _defaultScale = explaination->LocalScale();
    Select(false);
    OnAwake();
}

void HeroBasic::Started() {
    Scope& scene = GetScope();
    _camera = &scene.Get<CameraUtil>();
    _colliders = &scene.Need<Colliders>();
    _grid = &scene.Need<MatchView>().Read<MapGrid>();
    _world = &scene.Need<SceneWorld>().entities;
    _walking = &scene.Need<WalkerSystem>();
    _heroLayer = scene.Need<Layers>().Of("Hero");
    _walker = _world->Create(
        Walker{.model = &scene.Need<Models>().Get(model), .position = GetObject().Position(), .speed = walk_speed});
    scene.Need<TouchEventsListener>().ListenClickGesture(*this, [this](Vector2 pixel) {
        OnClick(pixel);
        return false;  // Other listeners get the click, too.
    });
    OnStart();
}

void HeroBasic::LateUpdated() { GetObject().SetPosition(_world->Get<Walker>(_walker).position); }

void HeroBasic::Destroyed() {
    if (_world) _world->DestroyLater(_walker);
}

void HeroBasic::OnClick(Vector2 pixel) {
    const std::optional<RayHit> hit = _colliders->Cast(_camera->ScreenPointToRay(pixel), _heroLayer);
    if (hit) return Select(hit->object.TryGet() == &GetObject() && !_selected);

    const TileIndex tile = MapAlgorithms::GetTileIndexByPosition(_camera->GetScreenWorldPosition(pixel, 1));
    const int weight = _grid->GetTileWeight(tile, NavMap::Labor, true);
    if (!_selected || weight == BlockedWeight) return;
    if (weight > DefaultWeight) return Select(false);
    _walking->WalkTo(_world->Get<Walker>(_walker), tile);
}

void HeroBasic::Select(bool selected) {
    _selected = selected;
    explaination->SetLocalScale(selected ? _defaultScale : Vector3());
}
