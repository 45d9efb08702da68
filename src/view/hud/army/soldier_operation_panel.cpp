#include "view/hud/army/soldier_operation_panel.h"

#include "engine/ui/core/event_trigger.h"
#include "sim/data/localization.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/army_events.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/battle/shots/soldier_selection.h"
#include "view/battle/shots/soldier_target_effect_system.h"
#include "view/hud/army/group_btn.h"
#include "view/hud/army/soldier_march.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/timers/match_timers.h"

void ShowSoldierGroupOperationPanel(Scope& scene, int groupId) {
    const auto panel = scene.Need<PanelSystem>().Show<SoldierOperationPanel>("soldier_operation_panel");
    if (panel) panel->InitWithGroupId(groupId);
}

void SoldierOperationPanel::OnAwake() {
    for (const Ref<Graphic>& button : {moveBtn, forceMoveBtn}) {
        EventTrigger& trigger = *button->GetObject().Add<EventTrigger>();
        trigger.onDrag.Listen(*this, [this](const PointerData& pointer) { OnPointerDrag(pointer.position); });
        trigger.onUp.Listen(*this, [this](const PointerData&) {
            GetScope().Need<SoldierTargetEffectSystem>().HideAllMovingPlaceHolderEffect();
        });
    }
    hpBar->SetProgress(Health());
    ShowHealth();
    ListenEvent<ON_SOLDIER_GROUP_LEVEL_CHANGED>([this] { ShowLevel(); });
}

void SoldierOperationPanel::InitWithGroupId(int groupId) {
    _groupId = groupId;
    const SoldierGroupDao* group = Group();
    levelHolder->SetActive(group);
    if (!group) return;
    const auto& army = GetScope().Need<MatchView>().Read<SoldierModel>();
    if (const LeaderNameConfig* leader = army.GetSoldierLeaderNameConfigById(group->nameId))
        groupInfoText->SetKey("text_soldier_group_name", {leader->chinese});
    ShowLevel();
}

void SoldierOperationPanel::OnStart() {
    SetSoldiersSelected(true);
    GetScope().Need<MatchTimers>().StartTimer(*this, Fix::One, [this] { ShowHealth(); });
}

const SoldierGroupDao* SoldierOperationPanel::Group() const {
    return GetScope().Need<MatchView>().Read<SoldierModel>().GetSoldierGroupById(_groupId);
}

std::vector<const SoldierDao*> SoldierOperationPanel::LivingSoldiers() const {
    const auto& army = GetScope().Need<MatchView>().Read<SoldierModel>();
    return _groupId == AllSoldiers ? army.GetPlayerSoldierList() : army.GetSoldierListByGroupId(_groupId);
}

void SoldierOperationPanel::ShowLevel() {
    const SoldierGroupDao* group = Group();
    if (!group) return;
    levelText->SetText(GroupBtn::LevelText(group->level));
    soldierIcon->SetSprite(GetScope().Need<PrefabManager>().GetSoldierIconSprite(group->Key(), group->IsMaxLevel()));
}

float SoldierOperationPanel::Health() const {
    const auto& army = GetScope().Need<MatchView>().Read<SoldierModel>();
    const int most = Group() ? army.GetHealthMax(*Group()) : army.GetSoldierTotalHealth();
    int health = 0;
    for (const SoldierDao* soldier : LivingSoldiers()) health += soldier->health;
    return most > 0 ? float(health) / float(most) : 0;
}

void SoldierOperationPanel::ShowHealth() {
    constexpr float LowHealth = 0.33f;
    const float health = Health();
    hpBar->DoFillAmount(health, GroupBtn::FillSeconds);
    soldierIcon->SetColor(GroupBtn::TintForHealth(health > LowHealth ? 1 : health));
}

void SoldierOperationPanel::SetSoldiersSelected(bool selected) {
    auto& selection = GetScope().Need<SoldierSelection>();
    for (const SoldierDao* soldier : LivingSoldiers())
        selection.SetSoldierSelectableById(soldier->soldier_id, selected);
}

void SoldierOperationPanel::OnPointerDrag(Vector2 pixel) {
    if (const auto tile = SoldierMarch::TileUnderDrag(GetScope(), pixel)) _lastDragIndex = tile;
}
