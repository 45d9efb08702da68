#pragma once

#include <vector>

#include "view/hud/map/mini_map.h"

// Shows players' signals on the small map, and sends those that are dropped on it.
class MiniMapSignals : public Component {
public:
    Ref<MiniMap> map;

    RECORD(MiniMapSignals, map)

private:
    void Created() override;
    void LateUpdated() override;

    void Show(int signalId, int64_t playerId, Vector2 place);

    std::vector<Ref<Object>> _marks;
};
