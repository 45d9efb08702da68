#include "engine/task/main_thread.h"

MainThread::~MainThread() {
    for (auto coroutines = TakeQueued(); !coroutines.empty(); coroutines = TakeQueued()) {
        for (std::coroutine_handle<> coroutine : coroutines) coroutine.destroy();
    }
    while (!_delayed.empty()) _delayed.extract(_delayed.begin()).mapped().destroy();
}

void MainThread::RunQueued() {
    std::vector<std::coroutine_handle<>> ready = TakeQueued();
    const auto notDue = _delayed.upper_bound(_time.Seconds());
    for (auto next = _delayed.begin(); next != notDue; next = _delayed.erase(next)) ready.push_back(next->second);
    for (std::coroutine_handle<> coroutine : ready) coroutine.resume();
}

void MainThread::Post(std::function<void()> action) {
    [](MainThread& mainThread, std::function<void()> posted) -> Task<> {
        co_await mainThread.Return();
        posted();
    }(*this, std::move(action));
}

Task<> MainThread::Delay(double seconds) {
    const double due = _time.Seconds() + seconds;
    const HandOver untilDue([&](std::coroutine_handle<> coroutine) { _delayed.emplace(due, coroutine); });
    co_await untilDue;
}

HandOver MainThread::Return() {
    return HandOver([this](std::coroutine_handle<> coroutine) {
        std::lock_guard lock(_mutex);
        _queued.push_back(coroutine);
    });
}

std::vector<std::coroutine_handle<>> MainThread::TakeQueued() {
    std::lock_guard lock(_mutex);
    return std::exchange(_queued, {});
}
