#pragma once

#include <unordered_map>

#include "engine/object/component.h"
#include "view/building/building.h"

// The town on the screen. Ten times a second it looks at the match's records; what has changed there shows.
class Buildings : public Component {
private:
    void Started() override;
    void Updated() override;
    void FollowRecords(bool wereThere);
    void FollowClearings();
    void FollowStart();
    void Draw(DrawList& list);

    struct Shown {
        Building building;
        int64_t lastLook;
    };
    std::unordered_map<TileIndex, Shown> _buildings;
    int64_t _looks = 0;
    double _lastLook = 0;
    bool _wasFrozen = false;

    ModelCrowd _crowd, _fields;
    Material _material{"model"}, _fieldMaterial{"model"};
};
