#include "engine/base/owner.h"

void Owner::EndLife() {
    const std::shared_ptr<Life> life = std::move(_life);
    life->ended = true;
    // Ends the oldest first, because the end of a newer task could resume an older one that awaits it.
    while (!life->watches.empty()) {  // OwnerEnded may remove further watches.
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
