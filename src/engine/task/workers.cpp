/*
 * Runs queued coroutines on a fixed set of threads, each up to its next suspension or its end.
 */
#include "engine/task/workers.h"

Workers::Crew::Crew(int size) {
    while (size-- > 0) _threads.emplace_back(&Crew::Work, this);
}

Workers::Crew::~Crew() {
    {
        std::lock_guard lock(_mutex);
        _closing = true;
    }
    _changed.notify_all();
    for (std::thread& thread : _threads) thread.join();
}

HandOver Workers::Crew::Take() {
    return HandOver([this](std::coroutine_handle<> coroutine) {
        std::lock_guard lock(_mutex);
        _queue.push_back(coroutine);
        _changed.notify_one();
    });
}

void Workers::Crew::Work() {
    std::unique_lock lock(_mutex);
    for (;;) {
        _changed.wait(lock, [this] { return _closing || !_queue.empty(); });
        // An empty queue here means _closing, so threads end only after the queued work is taken.
        if (_queue.empty()) return;
        const std::coroutine_handle<> next = _queue.front();
        _queue.pop_front();
        // Unlocked while the coroutine runs, so that other threads can take work and Take can add
        // more.
        lock.unlock();
        next.resume();
        lock.lock();
    }
}
