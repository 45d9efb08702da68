#pragma once

#include <vector>

#include "engine/object/object.h"
#include "engine/record/math_json.h"
#include "engine/record/record.h"

class Label;

// Lists the first ten resources of the stock: id, name and amount.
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

// Fires random weapons from one place to random places around it.
class WeaponTest : public Component {
public:
    Vector3 startPos;  // The headquarters, unless the template sets a position.
    float spawnInterval = 0.5f;
    Ref<Label> shown;

    RECORD(WeaponTest, startPos, spawnInterval, shown)

private:
    void Started() override;
    void Updated() override;
    void Fire();

    double _lastSpawnTime = 0;
};

// Logs its object's number of children every `interval` seconds. Not used by the game yet.
class LogChildCount : public Component {
public:
    float interval = 1;

    RECORD(LogChildCount, interval)

private:
    void Updated() override;

    double _lastUpdateTime = 0;
};

// How much grass a scene should show. Not used by the game yet.
class GrassTestScene : public Component {
public:
    int testGrassCount = 0;

    RECORD(GrassTestScene, testGrassCount)
};
