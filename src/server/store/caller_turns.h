#pragma once

#include <condition_variable>
#include <deque>
#include <list>
#include <mutex>
#include <string>

// One thread at a time has its turn. It is the callers who take turns, not their threads: whoever calls on many
// connections waits for himself, and holds up another caller by one turn at most.
class CallerTurns {
public:
    void Begin(const std::string& caller);  // Returns when it is this thread's turn.
    void End();

private:
    struct Waiting {
        std::condition_variable called;
        bool isCalled = false;
    };
    struct Queue {
        std::string caller;
        std::deque<Waiting*> threads;
    };

    std::mutex _mutex;
    bool _isTaken = false;
    std::list<Queue> _queues;  // Of the callers who wait, the next one first.
};
