#include "view/hud/army/defence_tower_group_btn.h"

#include <cmath>

#include "engine/template/templates.h"
#include "sim/building/building_model.h"
#include "sim/core/game_timer.h"
#include "sim/data/localization.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/army_events.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/guide/guide_system.h"
#include "view/hud/army/battle_group_detail_view.h"
#include "view/hud/army/own_towers.h"
#include "view/hud/placing/building_placement.h"
#include "view/resources/prefab_manager.h"
#include "view/settings/settings_util.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/input/touch_events_listener.h"
#include "view/ui/widgets/hints/hint_view.h"

void DefenceTowerGroupBtn::Created() {
    EventTrigger& trigger = *GetObject().Add<EventTrigger>();
    trigger.onDrag.Listen(*this, [this](const PointerData&) { OnPointerDrag(); });
    trigger.onUp.Listen(*this, [this](const PointerData&) { OnPointerUp(); });
    trigger.onClick.Listen(*this, [this](const PointerData&) { OnPointerClick(); });
    GetScope().Need<EventBus>().Listen<ON_DEFENCE_TOWER_LEVEL_CHANGED>(
        *this, [this](const DefenceTowerLevelChangedArg&) { ShowLevel(); });
}

void DefenceTowerGroupBtn::Init(const DefenceTowerDao& tower, Ref<Image> detailImage) {
    _towerId = tower.id;
    _detailImage = detailImage;
    NameText->SetText(GetScope().Need<Localization>().GetBuildingNameByKey(tower.key));
    ShowLevel();
}

// What it shows

const DefenceTowerDao& DefenceTowerGroupBtn::Tower() const {
    return *GetScope().Need<MatchView>().Read<SoldierModel>().GetDefenceTowerById(_towerId);
}

void DefenceTowerGroupBtn::ShowLevel() {
    const DefenceTowerDao& tower = Tower();
    LevelText->SetText(GroupBtn::LevelText(tower.level));
    Icon->SetSprite(GetScope().Need<PrefabManager>().GetBuildingIconSprite(tower.key, tower.IsMaxLevel()));
}

void DefenceTowerGroupBtn::OnUpdate() {
    const DefenceTowerDao& tower = Tower();
    const float fill = HealthOf(OwnTowers(GetScope().Need<MatchView>(), tower));
    HpBar->DoFillAmount(fill, FillSeconds);
    Icon->SetColor(TintForHealth(fill));

    const Fix waited = GetScope().Need<MatchView>().Read<GameTimer>().CurrentTime() - tower.chargeStartTime;
    const bool isFull = tower.chargeCount >= tower.MaxChargeCount() || tower.config->charge_duration <= 0;
    ChargeBar->SetProgress(isFull ? 1 : float(waited / tower.config->charge_duration));
    ChargeCountText->SetText(std::to_string(tower.chargeCount));
}

// What the player does with it

void DefenceTowerGroupBtn::OnPointerDrag() {
    ShowExit(*_detailImage);
    if (GetScope().Need<TouchEventsListener>().IsPointerOverUi()) return;
    if (!_tempBuildingPlaceHolder) {
        const Ref<Object> root = GetScope().Need<BuildingPlacement>().GetObject();
        _tempBuildingPlaceHolder =
            GetScope().Need<Templates>().Instantiate("building_placeholder", *root)->Get<BuildingPlaceHolder>();
        _tempBuildingPlaceHolder->config = Tower().building;
        _tempBuildingPlaceHolder->InitByWidth(Tower().building->width, 0, 0, false);
    }
    MoveToPointer();
}

void DefenceTowerGroupBtn::MoveToPointer() {
    if (!_tempBuildingPlaceHolder || GetScope().Need<TouchEventsListener>().IsPointerOverUi()) return;
    const Vector3 point = GetScope().Get<CameraUtil>().GetScreenWorldPosition(Pointer(), 1);
    _tempBuildingPlaceHolder->MoveTo({int(std::nearbyint(point.x)), int(std::nearbyint(point.z))});
}

void DefenceTowerGroupBtn::OnPointerUp() {
    MoveToPointer();  // In a slow frame the last drag and the release are one.
    if (HidesExit(*_detailImage)) {
        EndPlaceHolder();
        ShowBattleGroupDetailView(GetScope(), Tower());
    } else if (_tempBuildingPlaceHolder && Tower().chargeCount < 1) {
        EndPlaceHolder();
        HintView::ShowHint(GetScope(), "暂无可用的建造点数");
    } else if (_tempBuildingPlaceHolder) {
        StartPlacing();
    }
}

// At once, or when the view has arrived there: then the building stands in its middle.
void DefenceTowerGroupBtn::StartPlacing() {
    auto& placement = GetScope().Need<BuildingPlacement>();
    const TileIndex tile = _tempBuildingPlaceHolder->Index();
    const BuildingConfig& config = *Tower().building;
    if (!GetScope().Need<MatchView>().Read<MapGrid>().IsTileUnlocked(tile)) {
        EndPlaceHolder();
        return HintView::ShowHint(GetScope(), "tower_dropped_on_fog");
    }
    using enum SettingsUtil::BuildingOperationMode;
    if (GetScope().Need<SettingsUtil>().GetUserSettings().BuildingMode == DragMove) {
        placement.InitBuildingPlaceHolder(config, tile);
        return EndPlaceHolder();
    }
    const auto begin = [self = Ref(*this), &placement, &config] {
        placement.InitBuildingPlaceHolder(config);
        if (self) self->EndPlaceHolder();
    };
    const CameraFocusOnPositionArg focus = {.Position = MapAlgorithms::GetTilePositionByTileIndex(tile),
                                            .FinishedCall = begin};
    GetScope().Need<EventBus>().Dispatch<CAMERA_FOCUS_ON_POSITION>(focus);
}

void DefenceTowerGroupBtn::EndPlaceHolder() {
    if (_tempBuildingPlaceHolder) _tempBuildingPlaceHolder->GetObject().Destroy();
    _tempBuildingPlaceHolder = {};
}

void DefenceTowerGroupBtn::OnPointerClick() {
    if (IsViewLocked()) return;
    std::vector<Vector3> places;
    for (const BuildingDao* building : OwnTowers(GetScope().Need<MatchView>(), Tower()))
        places.push_back(MapAlgorithms::GetTilePositionByTileIndex(building->index));
    if (!places.empty()) return FocusOnNext(places);
    const auto& texts = GetScope().Need<Localization>();
    const std::string left = texts.Translate(" [剩余：{0}]", {std::to_string(Tower().chargeCount)});
    HintView::ShowHintText(GetScope(), texts.Translate("请拖动建造") + texts.GetBuildingNameByKey(Tower().key) + left);
}
