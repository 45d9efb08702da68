#include "view/ui/framework/transitions/scene_change.h"

#include "engine/base/scope.h"
#include "engine/object/scenes.h"
#include "engine/time/frame_clock.h"

void SceneChange::Begin(const Scope& scope) {
    _state = State::Waiting;
    _startSceneName = scope.Need<Scenes>().Name();
    _secondsToSettle = 0.05f;
}

bool SceneChange::HasHappened(const Scope& scope) {
    if (_state != State::Waiting || scope.Need<Scenes>().Name() == _startSceneName) return false;
    _state = State::Settling;
    return true;
}

bool SceneChange::HasSettled(const Scope& scope) {
    if (_state != State::Settling) return false;
    _secondsToSettle -= scope.Need<FrameClock>().UnscaledDeltaTime();
    if (_secondsToSettle > 0) return false;
    _state = State::Done;
    return true;
}
