#include "engine/base/owner.h"

void Owner::EndLife() {
    const std::shared_ptr<Life> life = std::move(_life);
    life->ended = true;
    // The oldest first, so that a task ends before those that it has started and awaits: their end would resume it.
    while (!life->watches.empty()) {  // Each may end others.
        OwnerWatch* oldest = life->watches.front();
        life->watches.erase(life->watches.begin());
        oldest->OwnerEnded();
    }
}

OwnerWatch::~OwnerWatch() {
    if (_life) std::erase(_life->watches, this);
}

void OwnerWatch::Watch(const Owner& owner) {
    _life = owner.CurrentLife();
    _life->watches.push_back(this);
}
