#pragma once

#include <unordered_map>

#include "engine/object/component.h"
#include "view/building/building.h"

// The town on the screen. Ten times a second it looks at the match's records; what has changed there shows.
class Buildings : public Component {
public:
    // The one whose middle is on the tile, and the first that a ray meets. Null for none; not to be kept.
    Building* Find(TileIndex tile);
    Building* FindAlong(const Ray& ray);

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

    // The player's own, and all the others'.
    struct Side {
        ModelCrowd buildings, fields;
        Material material{"model"}, fieldMaterial{"model"};
    };
    Side _own, _others;
};
