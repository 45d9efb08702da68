#include "sim/units/towers/tower_rewards.h"

#include "sim/math/random_helper.h"
#include "sim/units/towers/tower_weapons.h"

namespace {

void Heal(BuildingDao& tower, int value, Fix partOfWhole) {
    tower.SetHealth(tower.health + value + int(partOfWhole * tower.MaxHealth()));
}

// Whether the tower fired the weapon itself. Weapons from rewards earn no further weapons.
bool IsOwnShot(const BuildingHurtEnemyInfo& hit) { return hit.Generation == 0; }

}  // namespace

TowerRewards::TowerRewards(Scope& match)
    : ControllerBasic(match),
      _timer(match.Need<GameTimer>()),
      _buildings(match.Need<BuildingModel>()),
      _weapons(match.Need<TowerWeapons>()) {
    ListenEvent<ON_BUILDING_HURT_ENEMY>([this](const auto& hit) { OnBuildingHurtEnemy(hit); });
    ListenEvent<ON_BUILDING_KILL_ENEMY>([this](const auto& kill) { OnBuildingKillEnemy(kill); });
}

BuildingDao* TowerRewards::TowerOf(const BuildingHurtEnemyInfo& hit) const {
    return _buildings.GetBuildingDaoByIndex(MapAlgorithms::GetTileIndexById(hit.BuildingId));
}

void TowerRewards::OnBuildingHurtEnemy(const BuildingHurtEnemyInfo& hit) {
    BuildingDao* tower = TowerOf(hit);
    if (!tower) return;
    Heal(*tower, tower->buffs.RecoverValueWhenHit(), tower->buffs.RecoverRateWhenHit());
    if (hit.Crit) Heal(*tower, 0, tower->buffs.CritRecoverHpRate());
    if (!IsOwnShot(hit)) return;
    for (const GameBuffBase& buff : tower->buffs.Buffs()) AddWeaponsWhenHit(buff, hit);
}

void TowerRewards::AddWeaponsWhenHit(const GameBuffBase& buff, const BuildingHurtEnemyInfo& hit) {
    const Fix now = _timer.CurrentTime();
    const Vector3d& place = hit.Position;
    if (buff.Type() == GameBuffType::NEW_WEAPON_WHEN_HIT) {
        const int seed = Mathd::FloorToInt(place.x + place.y + now * 100);
        for (int number = 0; number < buff.Integer(2); ++number) {
            const Fix angle = RandomHelper::RandomFix(0, 360, number + seed) * Mathd::Deg2Rad;
            AddWeapon(buff, hit, Vector3d::RotateAround({0, 0, 1}, {0, 1, 0}, angle) * buff.Number(3));
        }
    } else if (buff.Type() == GameBuffType::NEW_WEAPON_RATE_WHEN_HIT) {
        const int seed = Mathd::FloorToInt(place.x + place.z * now + buff.Number(1));
        if (RandomHelper::RandomFix01(seed) < buff.Number(2)) AddWeapon(buff, hit);
    }
}

void TowerRewards::OnBuildingKillEnemy(const BuildingHurtEnemyInfo& kill) {
    BuildingDao* tower = TowerOf(kill);
    if (!tower) return;
    Heal(*tower, tower->buffs.RecoverValueWhenKill(), tower->buffs.RecoverRateWhenKill());
    if (!IsOwnShot(kill)) return;
    const Fix now = _timer.CurrentTime();
    for (GameBuffBase& buff : tower->buffs.Buffs()) {
        if (buff.Type() != GameBuffType::NEW_WEAPON_WHEN_KILL || buff.UpdateTime + buff.Number(3) > now) continue;
        buff.UpdateTime = now;
        const Fix side = RandomHelper::RandomFix01(Mathd::FloorToInt(now + kill.Position.x + kill.Position.z));
        AddWeapon(buff, kill, Vector3d(side, 0, 1 - side * side) * buff.Number(2));
    }
}

void TowerRewards::AddWeapon(const GameBuffBase& buff, const BuildingHurtEnemyInfo& hit, const Vector3d& way) {
    _weapons.AddWeaponById(buff.Integer(1), *TowerOf(hit), hit.Position, hit.Position + way, 1);
}
