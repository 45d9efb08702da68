#include "view/hud/army/defence_tower_group_btn.h"

#include "sim/building/building_model.h"
#include "sim/core/game_timer.h"
#include "sim/data/localization.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/army_events.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/hud/army/battle_group_detail_view.h"
#include "view/hud/army/own_towers.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/framework/screens/player_hands.h"
#include "view/ui/widgets/hints/hint_view.h"

void DefenceTowerGroupBtn::Created() {
    EventTrigger& trigger = *GetObject().Add<EventTrigger>();
    trigger.onDrag.Listen(*this, [this](const PointerData& pointer) { OnPointerDrag(pointer); });
    trigger.onUp.Listen(*this, [this](const PointerData& pointer) { OnPointerUp(pointer.position); });
    trigger.onClick.Listen(*this, [this](const PointerData&) { OnPointerClick(); });
    LetBackKeyCallOffDrags();
    GetScope().Need<EventBus>().Listen<ON_DEFENCE_TOWER_LEVEL_CHANGED>(
        *this, [this](const DefenceTowerLevelChangedArg&) { ShowLevel(); });
}

void DefenceTowerGroupBtn::Init(const DefenceTowerDao& tower, Ref<Image> detailImage) {
    _towerId = tower.id;
    _detailImage = detailImage;
    NameText->SetText(GetScope().Need<Localization>().GetBuildingNameByKey(tower.key));
    ShowLevel();
}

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

void DefenceTowerGroupBtn::OnPointerDrag(const PointerData& pointer) {
    if (_wasTaken) return;
    ShowExit(*_detailImage, pointer.position);
    if (pointer.hit) return;
    _dragged = DraggedBuilding::Take(GetScope(), *Tower().building, pointer);
    _wasTaken = true;
}

// While a building is being dragged, colours the details image red if the finger is over it. Hides the image
// afterwards.
void DefenceTowerGroupBtn::Updated() {
    if (_dragged && _detailImage->GetObject().IsActive()) ShowExit(*_detailImage, _dragged->FingerPosition());
    if (_wasTaken && !_dragged) _detailImage->GetObject().SetActive(false);
}

void DefenceTowerGroupBtn::OnPointerUp(Vector2 pixel) {
    _wasTaken = false;
    if (!HidesExit(*_detailImage, pixel)) return;
    if (_dragged) _dragged->PutBack();
    ShowBattleGroupDetailView(GetScope(), Tower());
}

void DefenceTowerGroupBtn::OnPointerClick() {
    GetScope().Need<PlayerHands>().ExpectBuilding();
    std::vector<Vector3> places;
    for (const BuildingDao* building : OwnTowers(GetScope().Need<MatchView>(), Tower()))
        places.push_back(MapAlgorithms::GetTilePositionByTileIndex(building->index));
    if (!places.empty()) return FocusOnNext(places);
    if (IsPlayBack()) return HintView::ShowHint(GetScope(), "playback_only_watch");
    const auto& texts = GetScope().Need<Localization>();
    HintView::ShowHintText(GetScope(), texts.Translate("请拖动建造") + texts.GetBuildingNameByKey(Tower().key));
}
