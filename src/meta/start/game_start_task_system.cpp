#include "meta/start/game_start_task_system.h"

#include <algorithm>
#include <exception>
#include <string>
#include <utility>

#include "engine/app/app.h"
#include "engine/base/guarded.h"
#include "engine/base/log.h"
#include "engine/task/main_thread.h"
#include "engine/time/frame_clock.h"
#include "meta/start/start_failure.h"
#include "online/platform/kit/common_ui_util.h"
#include "sim/data/localization.h"
#include "view/ui/framework/screens/eui_view_manager.h"

const GameStartTask* GameStartTaskSystem::GetCurrentRunningTask() const {
    return _running && !IsTaskAllFinished() ? &gameStartTaskList[_currentTaskIndex] : nullptr;
}

void GameStartTaskSystem::ResumeToTask(std::string_view key) {
    const auto task = std::ranges::find(gameStartTaskList, key, &GameStartTask::key);
    if (task != gameStartTaskList.end()) _currentTaskIndex = size_t(task - gameStartTaskList.begin());
    Forget();
    _running = true;
}

void GameStartTaskSystem::Updated() {
    if (!_running || gameStartTaskList.empty()) return;
    if (!_updates.IsDue(GetScope().Need<FrameClock>().RealTime(), checkDuration)) return;
    while (GoOn() && checkDuration <= 0) continue;
    if (checkDuration <= 0) AwaitQuickAnswer();
}

// Draws nothing for the first moment of a request, because most answers arrive within milliseconds.
void GameStartTaskSystem::AwaitQuickAnswer() {
    constexpr double LongestPause = 0.03;  // In seconds.
    const double now = GetScope().Need<FrameClock>().RealTime();
    if (!_skipsPicture) _shownAt = now;
    _skipsPicture = _running && now - std::min(_askedAt, _shownAt) < LongestPause;
    if (_skipsPicture) GetScope().Need<App>().SkipPicture();
}

// Starts the current step or checks on it. True if the next step can begin at once.
bool GameStartTaskSystem::GoOn() {
    if (IsTaskAllFinished()) {
        _running = false;
        _currentTaskIndex = 0;
        if (onAllTaskFinished) onAllTaskFinished();
        return false;
    }
    if (!std::exchange(_currentTaskStarted, true)) RequestOperation();
    const bool hasFinished = HasFinished(gameStartTaskList[_currentTaskIndex]);
    hasFinished ? EndTask() : TellFailure();
    return hasFinished;
}

void GameStartTaskSystem::EndTask() {
    const GameStartTask& task = gameStartTaskList[_currentTaskIndex++];
    Forget();
    if (task.atEnd) Guarded(task.key, task.atEnd);
}

Task<> GameStartTaskSystem::RequestOperation() {
    const int request = ++_requests;
    _askedAt = GetScope().Need<FrameClock>().RealTime();
    const GameStartTask& task = gameStartTaskList[_currentTaskIndex];
    RequestOutcome outcome;
    std::exception_ptr failure;
    _outcome.reset();
    try {
        outcome = co_await task.request();
    } catch (const std::exception& error) {
        LogWarning("{}: {}", task.key, error.what());
        failure = std::current_exception();
    }
    // Waits a frame. If the account has ended, the start scene is loaded again and the failure is not shown.
    if (failure) co_await GetScope().Need<MainThread>().Delay(0);
    if (request != _requests) co_return;
    if (failure) outcome.errorInfo = StartFailureText(GetScope(), failure);
    _outcome = std::move(outcome);
}

bool GameStartTaskSystem::HasFinished(const GameStartTask& task) const {
    return task.isFinished ? task.isFinished() : _outcome && _outcome->result == RequestResult::Succeed;
}

void GameStartTaskSystem::Forget() {
    ++_requests;
    _outcome.reset();
    _currentTaskStarted = false;
    if (_dialog) _dialog->Close();
}

// Shows the failure in a dialog. If the dialog closes without an answer, shows it again.
void GameStartTaskSystem::TellFailure() {
    if (!_outcome || (_dialog && !_dialog->IsClosed())) return;
    switch (_outcome->result) {
        case RequestResult::NeedRetry:
            return ShowDialog([this] { RequestOperation(); }, "重试");
        case RequestResult::Failed:
            return ShowDialog([this] { GetScope().Need<CommonUiUtil>().OnApplicationQuit(); });
        case RequestResult::Pass:
            return ShowDialog([this] { _outcome->result = RequestResult::Succeed; });
        case RequestResult::Succeed:
        case RequestResult::Hold:
            return;
    }
}

void GameStartTaskSystem::ShowDialog(std::function<void()> confirmed, std::string_view confirmText) {
    constexpr int NoGuide = -1;
    const auto& texts = GetScope().Need<Localization>();
    const std::string key(gameStartTaskList[_currentTaskIndex].key);
    _dialog = GetScope().Need<EUIViewManager>().ShowConfirmView(
        {.content = '[' + key + "]\n" + texts.Translate(_outcome->errorInfo),
         .hideCancel = true,
         .confirmCall = std::move(confirmed),
         .confirmText = texts.Translate(confirmText)},
        NoGuide);
}
