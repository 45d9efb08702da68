#pragma once

#include <condition_variable>
#include <deque>
#include <future>
#include <mutex>
#include <thread>

#include "engine/task/main_thread.h"

// Threads for all that would hold up a frame: files, calls over the network, long calculations. Their end waits for all
// that was started, so that no save is cut off.
//
// Work touches nothing that belongs to the main thread: give it copies, and apply its answer after the wait.
class Workers {
public:
    explicit Workers(MainThread& mainThread) : _mainThread(mainThread) {}

    template <typename Work>
    Task<std::invoke_result_t<Work&>> Run(Work work) {
        return RunBy(_crew, std::move(work));
    }

    // One after another on a thread of its own: for work of seconds, which others must not wait for.
    template <typename Work>
    Task<std::invoke_result_t<Work&>> RunLong(Work work) {
        return RunBy(_longCrew, std::move(work));
    }

private:
    // Threads that share a queue of coroutines.
    class Crew {
    public:
        explicit Crew(int size);
        ~Crew();
        void Take(std::coroutine_handle<> coroutine);

    private:
        void Work();

        std::mutex _mutex;  // Guards _queue and _closing.
        std::condition_variable _changed;
        std::deque<std::coroutine_handle<>> _queue;
        bool _closing = false;
        std::vector<std::thread> _threads;
    };

    template <typename Work>
    Task<std::invoke_result_t<Work&>> RunBy(Crew& crew, Work work) {
        std::packaged_task<std::invoke_result_t<Work&>()> task(std::move(work));  // Carries the answer or the error.
        co_await HandOver{[&crew](std::coroutine_handle<> coroutine) { crew.Take(coroutine); }};
        task();
        co_await _mainThread.Return();
        co_return task.get_future().get();
    }

    MainThread& _mainThread;
    Crew _crew{8};  // Most of the time they only wait, for a disk or a server.
    Crew _longCrew{1};
};
