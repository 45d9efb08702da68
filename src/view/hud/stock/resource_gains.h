#pragma once

#include <vector>

#include "engine/base/scope.h"
#include "sim/core/resource_pair.h"
#include "sim/math/vectord.h"
#include "view/ui/widgets/followers/scene_icon_system.h"

class MatchView;

// Lets gains fly from where they were made into the stock, and shows over a building what it gives and takes. Nothing
// of this while missed frames are caught up, nor for what happens far away.
class ResourceGains : public Owner {
public:
    explicit ResourceGains(Scope& scene);

    using Resources = std::vector<ResourceKeyPair>;

    // One icon after the other.
    void GenerateFlyingResourceIconListOnPosition(const Resources& gains, Vector3 position, float height);
    void GenerateFlyingResourceIconListOnBuilding(const Resources& gains, TileIndex building);
    void GenerateFlyingResourceIconListOnScreenCenter(const Resources& gains);

    // All at once.
    void GenerateProductionIconListOnBuilding(const Resources& gains, TileIndex building);

    // Numbers that rise and fade.
    void ShowBuildingResourceModifiedIconByIndex(TileIndex building, const Resources& changes);
    void ShowResourceModifiedIconByIndex(TileIndex tile, const ResourceKeyPair& change, float height);
    void ShowResourceModifiedIconOnScreenCenter(const ResourceKeyPair& change, float height);

    // The root of a quarter: a hundred are five icons.
    static int CalculateIconCount(float count);

private:
    void ListenToMatch();
    void Fly(const ResourceKeyPair& gain, Vector3 position, Vector3 startOffset, Vector3 endOffset);
    void PopUp(const ResourceKeyPair& change, const IconAnchor& anchor, float height, float delay, size_t line = 0);
    bool IsNear(Vector3 position) const;
    Vector3 ViewCenter() const;

    Scope& _scene;
    const MatchView& _match;
};
