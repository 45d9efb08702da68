#include "server/store/caller_turns.h"

#include <algorithm>
#include <utility>

void CallerTurns::Begin(const std::string& caller) {
    std::unique_lock lock(_mutex);
    if (!std::exchange(_isTaken, true)) return;
    auto queue = std::ranges::find(_queues, caller, &Queue::caller);
    if (queue == _queues.end()) queue = _queues.insert(queue, {caller, {}});
    Waiting self;
    queue->threads.push_back(&self);
    self.called.wait(lock, [&] { return self.isCalled; });
}

void CallerTurns::End() {
    const std::lock_guard lock(_mutex);
    _isTaken = !_queues.empty();
    if (!_isTaken) return;

    std::deque<Waiting*>& threads = _queues.front().threads;
    threads.front()->isCalled = true;
    threads.front()->called.notify_one();
    threads.pop_front();
    threads.empty() ? _queues.pop_front() : _queues.splice(_queues.end(), _queues, _queues.begin());
}
