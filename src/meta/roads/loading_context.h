#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/owner.h"
#include "engine/task/task.h"

// A task to finish before a match can begin. `weight` is its share in LoadingPercent.
struct LoadingStep {
    std::string name;
    int weight;
    std::function<Task<>()> execute;
    std::function<void()> onFinish = {};
};

// Runs one step after the other.
class LoadingContext : public Owner {
public:
    explicit LoadingContext(std::vector<LoadingStep> steps);

    Task<> Start();  // Throws if a step throws.
    bool IsDone() const { return _isDone; }
    float LoadingPercent() const;  // From 0 to 1.

private:
    std::vector<LoadingStep> _loadingSteps;
    int _totalWeight = 0, _currentWeight = 0;
    bool _isDone = false;
};
