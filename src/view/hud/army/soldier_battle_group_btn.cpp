#include "view/hud/army/soldier_battle_group_btn.h"

#include <numeric>
#include <utility>

#include "sim/core/consts.h"
#include "sim/core/game_timer.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/army_events.h"
#include "sim/units/soldiers/soldier_groups.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/battle/shots/soldier_selection.h"
#include "view/hud/army/battle_group_detail_view.h"
#include "view/resources/prefab_manager.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/timers/match_timers.h"
#include "view/ui/widgets/hints/hint_view.h"

void SoldierBattleGroupBtn::Created() {
    _march.emplace(GetScope());
    EventTrigger& trigger = *GetObject().Add<EventTrigger>();
    Answer(trigger.onDown, &SoldierBattleGroupBtn::OnPointerDown);
    Answer(trigger.onDrag, &SoldierBattleGroupBtn::OnPointerDrag);
    Answer(trigger.onUp, &SoldierBattleGroupBtn::OnPointerUp);
    Answer(trigger.onClick, &SoldierBattleGroupBtn::OnPointerClick);
    LetBackKeyCallOffDrags();
    GetScope().Need<EventBus>().Listen<ON_SOLDIER_GROUP_LEVEL_CHANGED>(*this, [this] { ShowLevel(); });
}

void SoldierBattleGroupBtn::Answer(Event<PointerData>& event, void (SoldierBattleGroupBtn::*action)()) {
    event.Listen(*this, [this, action](const PointerData& pointer) {
        const Vector2 finger = pointer.position;
        const std::optional<TileIndex> tile = SoldierMarch::TileUnderDrag(GetScope(), finger);
        GetScope().Need<MatchTimers>().RegisterDelayAction(*this, [=, this] {
            _finger = finger;
            _tileUnderFinger = tile;
            (this->*action)();
        });
    });
}

void SoldierBattleGroupBtn::SetOperationImage(Ref<Image> cancelImage, Ref<Image> detailImage) {
    _cancelImage = cancelImage;
    _detailImage = detailImage;
}

void SoldierBattleGroupBtn::InitWithGroupId(int groupId) {
    _groupId = groupId;
    const SoldierGroupDao* group = Group();
    if (!group) return;
    name_text->SetKey("soldier_name_" + group->Key());
    _teamColor = Consts::GetTeamSpriteColorByTeamId(group->teamId);
    ShowLevel();
}

const SoldierGroupDao* SoldierBattleGroupBtn::Group() const {
    return GetScope().Need<MatchView>().Read<SoldierModel>().GetSoldierGroupById(_groupId);
}

SoldierBattleGroupBtn::Soldiers SoldierBattleGroupBtn::LivingSoldiers() const {
    const auto& army = GetScope().Need<MatchView>().Read<SoldierModel>();
    return _groupId == AllSoldiers ? army.GetPlayerSoldierList() : army.GetSoldierListByGroupId(_groupId);
}

void SoldierBattleGroupBtn::ShowLevel() {
    const SoldierGroupDao* group = Group();
    if (!group) return;
    auto& pictures = GetScope().Need<PrefabManager>();
    level_text->SetText(LevelText(group->level));
    icon->SetSprite(pictures.GetSoldierIconSprite(group->Key(), group->IsMaxLevel()));
    teamColorImg->SetSprite(pictures.GetSoldierIconSprite(group->Key() + "_teamcolor", group->IsMaxLevel()));
}

void SoldierBattleGroupBtn::OnUpdate() {
    const auto& army = GetScope().Need<MatchView>().Read<SoldierModel>();
    const SoldierGroupDao* group = Group();
    const Soldiers living = LivingSoldiers();
    const int most = group ? army.GetHealthMax(*group) : army.GetSoldierTotalHealth();
    const int health = std::accumulate(living.begin(), living.end(), 0,
                                       [](int sum, const SoldierDao* soldier) { return sum + soldier->health; });
    const float fill = most > 0 ? float(health) / float(most) : 1;
    hpBar->DoFillAmount(fill, FillSeconds);
    icon->SetColor(TintForHealth(fill));
    if (teamColorImg) teamColorImg->SetColor(Tinted(_teamColor, TintForHealth(fill)));
    if (group) ShowReborn(*group, int(living.size()));
}

void SoldierBattleGroupBtn::ShowReborn(const SoldierGroupDao& group, int livingCount) {
    const auto& match = GetScope().Need<MatchView>();
    const Fix seconds = match.Read<MatchTables>().Of(LocalPlayer).GetParameters().SOLDIER_REBORN_TIME /
                        match.Read<SoldierGroups>().GetSoldierRebornSpeed(group.playerId, *group.config);
    const Fix waited = match.Read<GameTimer>().CurrentTime() - group.rebornStartTime;
    const bool isWhole = livingCount >= int(group.soldiers.size()) || seconds <= Fix::Zero;
    RebornBar->SetProgress(isWhole ? 1 : float(waited / seconds));
    CurrentCountText->SetText(std::to_string(livingCount));
}

void SoldierBattleGroupBtn::OnPointerDrag() {
    if (_isCalledOff) return;
    _wasDragged = true;
    ShowExit(*_cancelImage, _finger);
    if (_groupId != AllSoldiers) ShowExit(*_detailImage, _finger);
    if (!_tileUnderFinger || _tileUnderFinger == _lastDragIndex) return;
    _lastDragIndex = _tileUnderFinger;
    if (!IsPlayBack()) _march->ShowPlaces(LivingSoldiers(), *_lastDragIndex);
}

void SoldierBattleGroupBtn::OnPointerUp() {
    SetSoldiersSelected(false);
    _lastDragIndex.reset();
    const bool wasDragged = std::exchange(_wasDragged, false);
    if (std::exchange(_isCalledOff, false)) return;
    const bool isCancelled = HidesExit(*_cancelImage, _finger), asksForDetails = HidesExit(*_detailImage, _finger);
    if (asksForDetails) ShowDetailInfo();
    if (isCancelled || asksForDetails) return _march->Forget();
    if (wasDragged && IsPlayBack()) return HintView::ShowHint(GetScope(), "playback_only_watch");
    const Soldiers soldiers = LivingSoldiers();
    if (wasDragged && !_march->HasPlaceForAll(soldiers))
        HintView::ShowHint(GetScope(), soldiers.empty() ? "他们都倒下了，过一会儿会归队" : "他们在那里站不下");
    GroupAllSoldiers();
}

void SoldierBattleGroupBtn::CallOff() {
    _isCalledOff = true;
    _cancelImage->GetObject().SetActive(false);
    _detailImage->GetObject().SetActive(false);
    ForgetDrag();
}

void SoldierBattleGroupBtn::ForgetDrag() {
    if (!_march) return;  // The button was never shown.
    SetSoldiersSelected(false);
    _march->Forget();
}

void SoldierBattleGroupBtn::OnPointerClick() {
    const Soldiers soldiers = LivingSoldiers();
    if (soldiers.empty()) return HintView::ShowHint(GetScope(), "他们都倒下了，过一会儿会归队");
    if (!IsViewHeld() && !std::exchange(_isExplained, true) && !IsPlayBack()) {
        HintView::ShowHint(GetScope(), _groupId == AllSoldiers
                                           ? "拖到地图上，派他们过去"
                                           : "拖到地图上派他们过去；拖动时卡牌旁会出现“i”，拖上去看介绍");
    }
    const auto& entities = GetScope().Need<MatchView>().Read<SoldierBehaviourSystem>();
    std::vector<Vector3> places;
    for (const SoldierDao* soldier : soldiers)
        places.push_back(entities.GetSoldierPositionById(soldier->soldier_id).ToVector3());
    FocusOnNext(places);
}

void SoldierBattleGroupBtn::SetSoldiersSelected(bool selected) {
    auto& selection = GetScope().Need<SoldierSelection>();
    for (const SoldierDao* soldier : LivingSoldiers())
        selection.SetSoldierSelectableById(soldier->soldier_id, selected);
}

void SoldierBattleGroupBtn::GroupAllSoldiers() {
    const Soldiers soldiers = LivingSoldiers();
    const bool marches = _march->HasPlaceForAll(soldiers);
    if (marches && _groupId != AllSoldiers && !soldiers.empty()) {
        const auto& entities = GetScope().Need<MatchView>().Read<SoldierBehaviourSystem>();
        const SoldierDao& speaker = *soldiers.front();
        GetScope().Need<AudioManager>().PlayRoleDubbingBySoldierKey(
            speaker.key, entities.GetSoldierPositionById(speaker.soldier_id).ToVector3());
    }
    _isExplained |= marches;
    _march->Order(soldiers);
}

void SoldierBattleGroupBtn::ShowDetailInfo() {
    if (const SoldierGroupDao* group = Group()) ShowBattleGroupDetailView(GetScope(), *group);
}
