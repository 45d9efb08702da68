#pragma once

#include "engine/object/object.h"

struct BuildingConfig;

// A building that the player drags out of the interface onto the land. It follows the finger, and begins to be placed
// where he drops it.
class DraggedBuilding : public Component {
public:
    static Ref<DraggedBuilding> Take(Scope& scene, const BuildingConfig& building);

    void PutBack();

private:
    void Updated() override;
    void MoveToPointer();
    void Drop();
    void StartPlacing();

    bool _isOver = false;  // The drag. It may still wait for the view.
};
