#include "meta/roads/loading_context.h"

#include "engine/base/log.h"

LoadingContext::LoadingContext(std::vector<LoadingStep> steps) : _loadingSteps(std::move(steps)) {
    for (const LoadingStep& step : _loadingSteps) _totalWeight += step.weight;
}

Task<> LoadingContext::Start() {
    for (const LoadingStep& step : _loadingSteps) {
        co_await step.execute();
        if (step.onFinish) step.onFinish();
        LogInfo("{}", step.name);
        _currentWeight += step.weight;
    }
    _isDone = true;
}

float LoadingContext::LoadingPercent() const {
    return _totalWeight == 0 ? 1 : float(_currentWeight) / float(_totalWeight);
}
