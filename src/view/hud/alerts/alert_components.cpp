#include "view/hud/alerts/alert_components.h"

#include "engine/template/register_all.h"
#include "view/hud/alerts/alert_animations.h"
#include "view/hud/alerts/crit_view.h"
#include "view/hud/alerts/enemy_attack_hint_icon.h"
#include "view/hud/alerts/enemy_health_bars.h"
#include "view/hud/alerts/enemy_hits_view.h"
#include "view/hud/alerts/issue_node.h"
#include "view/hud/alerts/ui_red_area_panel.h"
#include "view/hud/alerts/wave_banners.h"
#include "view/view_components.h"

void RegisterAlerts(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<BuildingDisasterIndicatorPanel, CritView, EnemyAttackAlterPanelAnimation, EnemyAttackHintAnimation,
                EnemyAttackHintIcon, EnemyHitsView, IssueNode, SeriousPromoptionItemAnimation, SignalIconAnimation,
                UIRedAreaPanel>(components, handlers);
}

void ShowAlerts(Object& root) {
    Scope& scene = root.GetScope();
    root.Add<EnemyHealthBars>(scene);
    root.Add<IssueDetectSystem>(scene);
    root.Add<WaveBanners>(scene);
    CritView::ShowCrits(scene);
}
