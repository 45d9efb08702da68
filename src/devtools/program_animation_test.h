#pragma once

#include <optional>

#include "engine/object/object.h"
#include "engine/record/record.h"

// Marks a tile on which an animation will play.
class ProgramAnimationTestAuthoring : public Component {
public:
    int key = 0;  // An AnimationKey.
    RECORD(ProgramAnimationTestAuthoring, key)
};

// The W key plays the animations of all marked tiles. A tap on the map marks a tile.
class ProgramAnimationTestSystem : public Component {
public:
    void OnKeyChosen(int key) { _chosenKey = key; }
    void Play();
    void Clear();

    HANDLERS(ProgramAnimationTestSystem, OnKeyChosen, Play, Clear)

private:
    void Started() override;
    void Updated() override;
    void AddTest(Vector3 place);

    int _chosenKey = 0;
};
