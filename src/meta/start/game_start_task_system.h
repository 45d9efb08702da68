#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "engine/object/component.h"
#include "engine/time/beat.h"
#include "meta/start/game_start_task.h"
#include "view/ui/framework/screens/new_confirm_view.h"

// Runs the steps of the start-up one after the other.
class GameStartTaskSystem : public Component {
public:
    // Seconds between two looks at the running step. With 0, it looks each frame.
    float checkDuration = 0.1f;

    GameStartTasks gameStartTaskList;
    std::function<void()> onAllTaskFinished;

    void StartRun() { _running = true; }

    // Restarts from this step, or from the current one if the key is unknown.
    void ResumeToTask(std::string_view key);

    bool IsTaskAllFinished() const { return _currentTaskIndex >= gameStartTaskList.size(); }
    const GameStartTask* GetCurrentRunningTask() const;  // Null when none runs.

    RECORD(GameStartTaskSystem, checkDuration)

private:
    void Updated() override;
    bool GoOn();
    void AwaitQuickAnswer();
    void EndTask();

    Task<> RequestOperation();
    bool HasFinished(const GameStartTask& task) const;
    void Forget();

    void TellFailure();
    void ShowDialog(std::function<void()> confirmed, std::string_view confirmText = "");

    Beat _updates;
    double _askedAt = 0, _shownAt = 0;
    size_t _currentTaskIndex = 0;
    bool _running = false, _currentTaskStarted = false, _skipsPicture = false;
    int _requests = 0;                       // A counter. Only the last request's answer counts.
    std::optional<RequestOutcome> _outcome;  // Null until the last request has an answer.
    Ref<NewConfirmView> _dialog;
};
