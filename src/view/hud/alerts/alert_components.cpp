#include "view/hud/alerts/alert_components.h"

#include "engine/template/component_types.h"
#include "view/hud/alerts/alert_animations.h"
#include "view/hud/alerts/crit_view.h"
#include "view/hud/alerts/enemy_attack_hint_icon.h"
#include "view/hud/alerts/enemy_health_bars.h"
#include "view/hud/alerts/enemy_hits_view.h"
#include "view/hud/alerts/issue_node.h"
#include "view/hud/alerts/ui_red_area_panel.h"

void RegisterAlerts(ComponentTypes& components, Handlers& handlers) {
    components.Register<BuildingDisasterIndicatorPanel>("BuildingDisasterIndicatorPanel");
    components.Register<CritView>("CritView");
    components.Register<EnemyAttackAlterPanelAnimation>("EnemyAttackAlterPanelAnimation");
    components.Register<EnemyAttackHintAnimation>("EnemyAttackHintAnimation");
    components.Register<EnemyAttackHintIcon>("EnemyAttackHintIcon");
    components.Register<EnemyHitsView>("EnemyHitsView");
    components.Register<IssueNode>("IssueNode");
    components.Register<SeriousPromoptionItemAnimation>("SeriousPromoptionItemAnimation");
    components.Register<SignalIconAnimation>("SignalIconAnimation");
    components.Register<UIRedAreaPanel>("UIRedAreaPanel");
    handlers.Register("OnClickNodeItem", &IssueNode::OnClickNodeItem);
}

void ShowAlerts(Object& root) {
    Scope& scene = root.GetScope();
    root.Add<EnemyHealthBars>(scene);
    root.Add<IssueDetectSystem>(scene);
    CritView::ShowCrits(scene);
}
