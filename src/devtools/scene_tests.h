#pragma once

#include <vector>

#include "engine/object/object.h"
#include "engine/record/math_json.h"
#include "engine/record/record.h"

class Label;

// Small components that try one thing each, in whatever template names them.

// The stock, as the numbers that the tables have: a resource's id and how much there is.
class UITestPanel : public Component {
public:
    Ref<Object> lines;
    float updateInterval = 0.1f;

    RECORD(UITestPanel, lines, updateInterval)

private:
    void Created() override;
    void Updated() override;

    std::vector<Ref<Label>> _textList;
    double _lastUpdateTime = 0;
};

// Fires one weapon after the other, drawn by lot, from one place to somewhere around it.
class WeaponTest : public Component {
public:
    Vector3 startPos;  // The hall, unless the template names a place.
    float spawnInterval = 0.5f;
    Ref<Label> shown;  // Names the last one.

    RECORD(WeaponTest, startPos, spawnInterval, shown)

private:
    void Started() override;
    void Updated() override;
    void Fire();

    double _lastSpawnTime = 0;
};

// Not used by the game yet.
// Logs once a second how many children its object has, to find what is never destroyed.
class LogChildCount : public Component {
public:
    float interval = 1;

    RECORD(LogChildCount, interval)

private:
    void Updated() override;

    double _lastUpdateTime = 0;
};

// Not used by the game yet.
// How much grass a scene is to show. Nothing reads it yet.
class GrassTestScene : public Component {
public:
    int testGrassCount = 0;

    RECORD(GrassTestScene, testGrassCount)
};
