#pragma once

#include <string>

#include "engine/object/object.h"
#include "engine/record/record.h"
#include "engine/ui/core/pointer_handler.h"

class Label;

// A card that creates enemies where it is dropped on the map.
class DebugDragSpawnEnemy : public Component, public PointerHandler {
public:
    int generateNum = 10;
    bool SpawnMonoEnemy = false;  // Creates the large enemy `BossKey` instead of a group.
    int EnemyId = 0;
    std::string BossKey;
    Ref<Object> buffPointSelectionArea;

    bool Takes(PointerEvent event, const PointerData& pointer) const override;
    void OnPointer(PointerEvent event, const PointerData& pointer) override;

    RECORD(DebugDragSpawnEnemy, generateNum, SpawnMonoEnemy, EnemyId, BossKey)

private:
    void Disabled() override { RemoveMark(); }
    void Drag(Vector3 place);
    void Drop(Vector3 place);
    void RemoveMark();
};

// Shows all enemies of the tables, to drag onto the map.
class EnemyShelf : public Component {
public:
    Ref<Object> shelf;
    Ref<Label> countText;  // How many enemies a drag creates. Does not apply to large enemies.

    void OnCountChanged(float count);

    RECORD(EnemyShelf, shelf, countText)
    HANDLERS(EnemyShelf, OnCountChanged)

private:
    void Created() override;
};
