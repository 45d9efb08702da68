#pragma once

#include <vector>

#include "engine/base/scope.h"
#include "engine/math/vector.h"
#include "engine/object/ref.h"

class SignalIcon;

// Tells the player about signals, refused resource requests and new opponents.
class RoomNews : public Owner {
public:
    explicit RoomNews(Scope& scene);

private:
    void ShowSignal(int signalId, int64_t playerId, Vector3 place);

    Scope& _scene;
    std::vector<Ref<SignalIcon>> _signals;
};
