#include "sim/units/soldiers/economy_rule.h"

#include <cstdlib>

#include "sim/building/resource_controller.h"
#include "sim/units/enemies/enemy_controller.h"
#include "sim/units/soldiers/soldier_model.h"

EconomyRule::EconomyRule(Scope& match)
    : ControllerBasic(match),
      _tables(match.Need<MatchTables>().Of(LocalPlayer)),
      _stock(match.Need<ResourceModel>()),
      _economy(match.Need<ResourceController>()),
      _buffs(match.Need<GameBuffController>()),
      _model(match.Need<SoldierModel>()),
      _isOn(match.Need<EnemyController>().EnemyEconomySystem()) {}

// Changes the buffs without a command, because this rule is only on if the player plays alone.
void EconomyRule::OnFixedUpdate(Fix, Fix) {
    if (!_isOn) return;
    _level = GetGameEconomySystemBuff(_tables.GetParameters(), CalculateDeficit());
    int& current = _model.Change().currentEconomyBuffId;
    if (_level.buff == current) return;
    if (current != -1) _buffs.RemoveBuff(current);
    current = _level.buff;
    if (current >= 0) _buffs.AddBuff(current);
}

int EconomyRule::CalculateDeficit() const {
    int sum = 0;
    for (const ResourcePair& held : _stock.GetResourceList()) {
        const ResourceConfig* resource = _tables.Get<ResourceConfig>().At(held.resource_id);
        if (!resource) continue;
        const int balance = resource->is_static ? held.count : _economy.GetResProductionSpeed(resource->key);
        if (balance < 0) sum += balance * resource->score;
    }
    return std::abs(sum);
}
