#pragma once

#include <vector>

#include "engine/base/scope.h"
#include "engine/math/vector.h"
#include "engine/object/ref.h"

class SignalIcon;

// Shows what the players of a room do to each other: where one points, and which request he refuses.
class RoomNews : public Owner {
public:
    explicit RoomNews(Scope& scene);

private:
    void ShowSignal(int signalId, int64_t playerId, Vector3 place);

    Scope& _scene;
    std::vector<Ref<SignalIcon>> _signals;  // On the land.
};
