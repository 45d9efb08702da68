/*
 * Reacts to hits on buildings and answers from the stored times whether there is a fight. A hit on
 * any building renews `_lastHit`, but only hits on the local player's hall add to the loss of the
 * current attack. When that loss is large enough, a sped-up match returns to normal speed.
 */
#include "view/battle/siege.h"

#include <algorithm>
#include <utility>

#include "engine/base/scope.h"
#include "sim/building/building_events.h"
#include "sim/building/building_model.h"
#include "sim/core/game_timer.h"
#include "sim/data/localization.h"
#include "sim/ecs/base/enemy_grid.h"
#include "sim/match/match_view.h"
#include "view/guide/guide_system.h"
#include "view/ui/widgets/hints/message_view.h"

Siege::Siege(Scope& scene) : _scene(scene), _match(scene.Need<MatchView>()) {
    scene.Need<EventBus>().Listen<ON_BUILDING_HURT>(*this, [this](const OnBuildingHurtArg& hit) { OnHit(hit); });
}

void Siege::OnHit(const OnBuildingHurtArg& hit) {
    constexpr int NewAttack = 30;      // Seconds without a hit on the hall that end an attack.
    constexpr int DangerousPart = 20;  // The hall is in danger once an attack costs a twentieth of the health left.
    _lastHit = _match.Read<GameTimer>().CurrentTime();
    const BuildingDao* hall = _match.Read<BuildingModel>().GetHeadquarter(LocalPlayer);
    if (!hall || hall->index != hit.index) return;
    // The pause is measured from the previous hit on the hall, so each hit prolongs the attack.
    // After a hit at 100, one at 125 continues the attack, but one at 160 starts a new one.
    if (_lastHit - std::exchange(_lastHallHit, _lastHit) > Fix(NewAttack)) {
        _hallsLoss = 0;
        _isHallInDanger = false;
    }
    _hallsLoss += hit.value;
    if (_isHallInDanger || _hallsLoss < hall->health / DangerousPart) return;
    // Set whether or not EndHaste changes the speed, so it is tried only once per attack.
    _isHallInDanger = true;
    EndHaste();
}

bool Siege::IsFighting() const {
    return IsUnderAttack() || std::ranges::any_of(_match.Read<EnemyGrid>().All(), &QuadrantData::InsideMap);
}

bool Siege::IsUnderAttack() const {
    constexpr int Lull = 5;
    return _match.Read<GameTimer>().CurrentTime() - _lastHit < Fix(Lull);
}

void Siege::EndHaste() {
    const bool isFast = _match.Read<GameTimer>().TimeScale() > 1;
    if (!isFast || _match.IsScripted() || _scene.Get<GuideSystem>().IsInGuideScene()) return;
    _match.SetTimeScale(1);
    MessageView::ShowMessage(_scene, _scene.Need<Localization>().Translate("城镇中心遭到攻击，游戏恢复正常速度"));
}
