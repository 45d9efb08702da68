#include "engine/base/owner.h"

void Owner::EndLife() {
    const std::shared_ptr<Life> life = std::move(_life);
    life->ended = true;
    while (!life->watches.empty()) {  // Each may end others.
        OwnerWatch* newest = life->watches.back();
        life->watches.pop_back();
        newest->OwnerEnded();
    }
}

OwnerWatch::~OwnerWatch() {
    if (_life) std::erase(_life->watches, this);
}

void OwnerWatch::Watch(const Owner& owner) {
    _life = owner.CurrentLife();
    _life->watches.push_back(this);
}
