#pragma once

#include "engine/ui/core/pointer_handler.h"

struct BuildingConfig;

// A building that the player drags out of the interface onto the land.
class DraggedBuilding : public Component {
public:
    static Ref<DraggedBuilding> Take(Scope& scene, const BuildingConfig& building, const PointerData& finger);

    Vector2 FingerPosition() const { return _finger.position; }
    void PutBack();

private:
    enum class State { Held, Dropped, PutBack };

    void Created() override;
    void Updated() override;
    bool FollowFinger();
    void MoveToFinger();
    void Drop();
    void StartPlacing();

    State _state = State::Held;
    PointerData _finger;
};
