/*
 * Stores two flags per soldier id, selected and motivated, in one map whose entries also hold the
 * soldier's entity. Selection is set by soldier id, but encouragement by entity.
 * IsSoldierSelectedById reads through Of, so both give the same answer.
 */
#pragma once

#include <unordered_map>

#include "engine/ecs/entity.h"
#include "engine/object/component.h"

class ParticleSystemManager;
class SoldierBehaviourSystem;
class SoldierModel;
class World;
struct SoldierDao;

struct SelectableComponentData {
    bool Motivated = false, Selected = false;
};

// Which soldiers are selected, and which are encouraged: scene.Need<SoldierSelection>().
class SoldierSelection : public Component {
public:
    explicit SoldierSelection(Scope& scene);

    void SetSoldierSelectableById(int soldierId, bool selected);
    bool IsSoldierSelectedById(int soldierId) const { return Of(soldierId).Selected; }
    void SetSoldierEmbraved(Entity soldier, bool embraved);

    // Returns a copy of both flags, so a change to the result does not change the selection.
    SelectableComponentData Of(int soldierId) const;

private:
    struct Entry {
        Entity entity;
        SelectableComponentData flags;
    };

    void Updated() override;

    void Follow(const SoldierDao& soldier);
    Entry* FindLiving(int soldierId);
    bool IsGroupSelected(const SoldierDao& newcomer) const;

    const World& _world;
    const SoldierModel& _army;
    const SoldierBehaviourSystem& _soldiers;
    ParticleSystemManager& _particles;
    std::unordered_map<int, Entry> _entries;  // By soldier id.
};
