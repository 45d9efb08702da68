#pragma once

#include <condition_variable>
#include <deque>
#include <list>
#include <mutex>
#include <string>

// A lock that callers get in turn. A caller with many waiting threads does not get it more often.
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
    std::list<Queue> _queues;  // Only callers that wait, the next one first.
};
