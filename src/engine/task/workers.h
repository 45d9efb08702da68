#pragma once

#include <condition_variable>
#include <deque>
#include <future>
#include <mutex>
#include <thread>

#include "engine/task/main_thread.h"

// Threads for work that would delay a frame: files and long calculations.
//
//     const std::optional<std::string> text = co_await _workers.Run(ReadFile, _file);
//
// Work is a function with copies of its arguments. It must not touch objects of the main thread.
// When the app ends, even queued work is still finished, but the code after `co_await` no longer runs.
class Workers {
public:
    explicit Workers(MainThread& mainThread) : _mainThread(mainThread) {}

    template <typename Function, typename... Arguments>
    Task<std::invoke_result_t<Function, Arguments...>> Run(Function function, Arguments... arguments) {
        return RunBy(_crew, function, std::move(arguments)...);
    }

    // Like Run, but a single thread runs this work, in the order of the calls.
    template <typename Function, typename... Arguments>
    Task<std::invoke_result_t<Function, Arguments...>> RunLong(Function function, Arguments... arguments) {
        return RunBy(_longCrew, function, std::move(arguments)...);
    }

private:
    // Threads that share a queue of coroutines.
    class Crew {
    public:
        explicit Crew(int size);
        ~Crew();
        HandOver Take();  // `co_await` on it continues the coroutine on one of the threads.

    private:
        void Work();

        std::mutex _mutex;  // Guards _queue and _closing.
        std::condition_variable _changed;
        std::deque<std::coroutine_handle<>> _queue;
        bool _closing = false;
        std::vector<std::thread> _threads;
    };

    template <typename Function, typename... Arguments>
    Task<std::invoke_result_t<Function, Arguments...>> RunBy(Crew& crew, Function function, Arguments... arguments) {
        static_assert(std::is_empty_v<Function> || std::is_pointer_v<Function> || std::is_member_pointer_v<Function>,
                      "work captures nothing: give it copies of what it needs");
        using Answer = std::invoke_result_t<Function, Arguments...>;
        std::packaged_task<Answer()> work([&] { return std::invoke(function, std::move(arguments)...); });
        co_await crew.Take();
        work();
        co_await _mainThread.Return();
        co_return work.get_future().get();
    }

    MainThread& _mainThread;
    Crew _crew{8};  // Eight threads, because they mostly wait for the disk.
    Crew _longCrew{1};
};
