#include "view/battle/shots/soldier_selection.h"

#include <utility>

#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/effects/particle_system_manager.h"

SoldierSelection::SoldierSelection(Scope& scene)
    : _world(scene.Need<MatchView>().Read<World>()),
      _army(scene.Need<MatchView>().Read<SoldierModel>()),
      _soldiers(scene.Need<MatchView>().Read<SoldierBehaviourSystem>()),
      _particles(scene.Need<ParticleSystemManager>()) {}

void SoldierSelection::SetSoldierSelectableById(int soldierId, bool selected) {
    constexpr int MostAtOnce = 24;
    Entry* entry = FindLiving(soldierId);
    if (!entry || std::exchange(entry->flags.Selected, selected) == selected || !selected) return;
    const float width = float(_world.Get<SoldierComponentData>(entry->entity).Config->width);
    const Vector3 position = _soldiers.GetSoldierPositionById(soldierId).ToVector3();
    _particles.PlayFromFreeGun("vfx_soldier_select", MostAtOnce, Matrix4::Placed(position, {}, {width, width, width}));
}

void SoldierSelection::SetSoldierEmbraved(Entity soldier, bool embraved) {
    const auto* data = _world.TryGet<SoldierComponentData>(soldier);
    Entry* entry = data ? FindLiving(data->SoldierId) : nullptr;
    if (entry && entry->entity == soldier) entry->flags.Motivated = embraved;
}

SelectableComponentData SoldierSelection::Of(int soldierId) const {
    const auto entry = _entries.find(soldierId);
    return entry == _entries.end() ? SelectableComponentData() : entry->second.flags;
}

void SoldierSelection::Updated() {
    for (const auto& [id, soldier] : _army.GetAllSoldierList()) Follow(soldier);
    std::erase_if(_entries, [this](const auto& entry) { return !_army.GetSoldierById(entry.first); });
}

// Keeps the soldier's flags if a new level has replaced his entity. Resets them if he has died.
void SoldierSelection::Follow(const SoldierDao& soldier) {
    const Entity entity = _soldiers.GetSoldierEntityById(soldier.soldier_id);
    Entry& entry = _entries[soldier.soldier_id];
    const Entity before = std::exchange(entry.entity, entity);
    if (before == entity) return;
    const bool hasChangedLevel = before != Entity() && !_world.Exists(before) && _world.Exists(entity);
    if (hasChangedLevel) return;
    entry.flags = {};
    if (_world.Exists(entity) && IsGroupSelected(soldier)) SetSoldierSelectableById(soldier.soldier_id, true);
}

SoldierSelection::Entry* SoldierSelection::FindLiving(int soldierId) {
    const SoldierDao* soldier = _army.GetSoldierById(soldierId);
    if (!soldier) return nullptr;
    Follow(*soldier);
    Entry& entry = _entries[soldierId];
    return _world.Exists(entry.entity) ? &entry : nullptr;
}

// Whether the newcomer's group is selected. Its first other living soldier decides.
bool SoldierSelection::IsGroupSelected(const SoldierDao& newcomer) const {
    for (const auto& [id, soldier] : _army.GetAllSoldierList()) {
        if (soldier.group_id == newcomer.group_id && &soldier != &newcomer && !soldier.IsDead())
            return IsSoldierSelectedById(id);
    }
    return false;
}
