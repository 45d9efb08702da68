#include "view/hud/placing/building_place_holder.h"

#include "engine/app/app.h"
#include "engine/geometry/colliders.h"
#include "engine/model/models.h"
#include "engine/object/get_or_add.h"
#include "engine/template/templates.h"
#include "sim/ecs/enemies/enemy_space_division_system.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/building/building_shape.h"
#include "view/guide/guide_mark.h"
#include "view/hud/placing/building_confirm_static_view.h"
#include "view/hud/placing/building_confirm_view.h"
#include "view/render/meshes/ring_effect.h"
#include "view/ui/framework/screens/double_tap_shield.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/widgets/flying/flying_icon_holder.h"
#include "view/ui/widgets/followers/scene_icon_system.h"
#include "view/units/town_places.h"

namespace {

// Heights above the ground.
constexpr float OuterHeight = 0.04f, InnerHeight = 0.05f, EdgeLineHeight = 0.06f, InfluenceHeight = 0.1f;

template <typename Visitor>
void ForEachTileOf(int width, Visitor&& visit) {
    const int back = (width - 1) / 2;
    for (TileIndex tile = {-back, -back}; tile.y < width - back; ++tile.y) {
        for (tile.x = -back; tile.x < width - back; ++tile.x) visit(tile);
    }
}

void AddGroundLine(MeshData& lines, Vector3 from, Vector3 to, Color color) {
    const Vector3 ends[] = {from, to};
    lines.Append(LineAlong(ends, false, color));
}

}  // namespace

void BuildingPlaceHolder::Created() {
    _match = &GetScope().Need<MatchView>();
    _lineMaterial.Set("_Width", 0.05f);
    _influenceMaterial.Set("_Width", 0.14f);
    _influenceMaterial.alwaysOnTop = true;  // Visible over the roofs.
    GetScope().Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) { Draw(list); });
}

void BuildingPlaceHolder::Enabled() {
    const bool isPeace = _match->Read<EnemySpaceDivisionSystem>().EnemyCount() < 1;
    _match->LockPause(isPeace);
}

void BuildingPlaceHolder::Disabled() { _match->UnlockPause(); }

void BuildingPlaceHolder::Destroyed() {
    if (_head) _head->DestroySelf();
    if (_staticConfirmView) _staticConfirmView->Destroy();
}

void BuildingPlaceHolder::InitByWidth(int innerWidth, int outerWidth, Fix buffWidth, bool showConfirm) {
    if (showConfirm) AddConfirmViews();
    const float middle = innerWidth % 2 == 0 ? 0.5f : 0, half = float(innerWidth) / 2;
    const Ref<BoxCollider> collider = GetOrAddComponent<BoxCollider>(GetObject());
    collider->center = {middle, 0, middle};
    collider->size = {float(innerWidth), 0.01f, float(innerWidth)};

    _innerTiles.Clear();
    _outerTiles.Clear();
    ForEachTileOf(innerWidth, [this](TileIndex tile) { _innerTiles.Paint(tile, inner_enable_color); });
    if (outerWidth > innerWidth) {
        ForEachTileOf(outerWidth, [this](TileIndex tile) {
            if (!_innerTiles.Contains(tile)) _outerTiles.Paint(tile, outer_enable_color);
        });
    }

    constexpr float Far = 100;
    MeshData lines;
    for (const float edge : {middle - half, middle + half}) {
        AddGroundLine(lines, {middle - Far, 0, edge}, {middle + Far, 0, edge}, lineColor);
        AddGroundLine(lines, {edge, 0, middle - Far}, {edge, 0, middle + Far}, lineColor);
    }
    _lines.Replace(std::move(lines));

    const float reach = float(buffWidth) / 2;
    const Vector3 corners[] = {{-reach, 0, -reach}, {-reach, 0, reach}, {reach, 0, reach}, {reach, 0, -reach}};
    _buffReach.Replace(reach > 0 ? LineAlong(corners, true, positiveColor) : MeshData());
    ShowRange({middle, 0, middle});
}

void BuildingPlaceHolder::ShowRange(Vector3 middle) {
    const auto& army = _match->Read<SoldierModel>();
    const DefenceTowerDao* tower = config ? army.GetDefenceTowerDaoByKey(config->key) : nullptr;
    const BuildingWeaponConfig* weapon = tower ? army.GetBuildingWeaponConfig(*tower, tower->level) : nullptr;
    if (!weapon) return;
    const Ref<Object> ring = GetScope().Need<Templates>().Instantiate("ring_effect", GetObject());
    ring->SetLocalPosition(middle);
    ring->Get<RingEffect>()->SetRadius(
        float(weapon->atk_radius * army.CreateFakeBuffContainer(*tower).AttackDistanceRate()));
}

void BuildingPlaceHolder::AddConfirmViews() {
    if (_staticConfirmView) return;
    Object& panels = *GetScope().Need<PanelSystem>().panelHolder;
    _staticConfirmView = GetScope().Need<Templates>().Instantiate("building_confirm_static_view", panels);
    GetOrAddComponent<BuildingConfirmStaticView>(*_staticConfirmView);
    GetScope().Get<SceneIconSystem>().Show<BuildingConfirmView>("building_confirm_view", GetObject(), {});
}

void BuildingPlaceHolder::ShieldButtons() const {
    constexpr float BuildSeconds = 0.8f;  // Short, because the shield also covers the button of the building list.
    if (!_staticConfirmView) return;
    DoubleTapShield::RaiseOver(RectTransform::Of(*_staticConfirmView->FindWithin("btn_square_cancle")));
    DoubleTapShield::RaiseOver(RectTransform::Of(*_staticConfirmView->FindWithin("btn_Confirm")), BuildSeconds);
}

void BuildingPlaceHolder::MoveTo(TileIndex index) {
    _index = index;
    GetObject().SetPosition(MapAlgorithms::GetTilePositionByTileIndex(index));
}

void BuildingPlaceHolder::SetTileEnabledByIndex(TileIndex tile, bool enabled) {
    SetInnerTileColor(tile, enabled ? inner_enable_color : inner_disable_color);
    SetOuterEnabledByIndex(tile, enabled);
}

void BuildingPlaceHolder::SetInnerTileColor(TileIndex tile, Color color) {
    if (_innerTiles.Contains(tile)) _innerTiles.Paint(tile, color);
}

void BuildingPlaceHolder::SetOuterEffectByIndex(TileIndex tile, Color color) {
    if (_outerTiles.Contains(tile)) _outerTiles.Paint(tile, color);
}

BuildingHeadHolder& BuildingPlaceHolder::Head() {
    if (!_head) {
        Object& holder = FlyingIconHolder::In(GetScope())->GetObject();
        _head = GetScope().Need<Templates>().Instantiate("building_head", holder)->Get<BuildingHeadHolder>();
        _head->FollowTarget(GetObject(), {0, 2, 0});
        GuideMark& mark = *_head->GetObject().Add<GuideMark>();
        mark.markType = GuideMarkType::BuildingHeadContent;
        mark.ground = BuildingHeadHolder::GroundInLessons;
    }
    return *_head;
}

// Hides the text above the building if it cannot be built here. Does not create a text just to hide it.
void BuildingPlaceHolder::SetCanBuildState(bool canBuild) {
    _canBuild = canBuild;
    if (canBuild || _head) Head().SetCanBuildState(canBuild);
}

void BuildingPlaceHolder::DrawDisasterLine(std::span<const ProductionInfluence> influences) {
    const auto above = [](TileIndex tile) {
        return MapAlgorithms::GetTilePositionByTileIndex(tile) + Vector3{0, InfluenceHeight, 0};
    };
    MeshData lines;
    for (const ProductionInfluence& influence : influences) {
        const Color color = influence.ratio > Fix::One ? positiveColor : negativeColor;
        AddGroundLine(lines, above(influence.building), above(_index), color);
    }
    _influences.Replace(std::move(lines));
}

void BuildingPlaceHolder::Draw(DrawList& list) {
    const Vector3 ground = GetObject().Position();
    _outerTiles.Draw(list, ground + Vector3{0, OuterHeight, 0});
    _innerTiles.Draw(list, ground + Vector3{0, InnerHeight, 0});
    const Matrix4 place = Matrix4::Placed(ground + Vector3{0, EdgeLineHeight, 0});
    list.Draw(_lines, _lineMaterial, place);
    list.Draw(_buffReach, _lineMaterial, place);
    list.Draw(_influences, _influenceMaterial, {});
    if (config) DrawShadow(list);
}

void BuildingPlaceHolder::DrawShadow(DrawList& list) {
    constexpr float Opacity = 0.8f;
    const BuildingShape shape = GetScope().Get<BuildingShapes>().Of({.index = _index, .config = config});
    ObjectLook look = {.surface = ObjectLook::Surface::Transparent};
    look.tint = {{inner_disable_color.r, inner_disable_color.g, inner_disable_color.b, _canBuild ? 0 : 0.5f}, Opacity};
    const float scale = shape.Scale();
    _shadow.Clear();
    _shadow.Add(GetScope().Need<Models>().Get(shape.ModelName()),
                Matrix4::Placed(MiddleOfBuilding(_index, config->width), shape.Rotation(), {scale, scale, scale}),
                look);
    _shadow.Draw(list);
}
