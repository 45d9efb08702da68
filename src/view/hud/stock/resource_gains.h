#pragma once

#include <vector>

#include "engine/base/scope.h"
#include "sim/core/resource_pair.h"
#include "sim/math/vectord.h"
#include "view/ui/widgets/followers/scene_icon_system.h"

class MatchView;
struct BuildingDao;

// Shows gains as flying icons, and changes as numbers that rise and fade.
class ResourceGains : public Owner {
public:
    explicit ResourceGains(Scope& scene);

    using Resources = std::vector<ResourceKeyPair>;

    // The icons of each resource fly one after the other.
    void GenerateFlyingResourceIconListOnPosition(const Resources& gains, Vector3 position, float height);
    void GenerateFlyingResourceIconListOnBuilding(const Resources& gains, TileIndex building);
    void GenerateFlyingResourceIconListOnScreenCenter(const Resources& gains);

    // The icons fly all at once.
    void GenerateProductionIconListOnBuilding(const Resources& gains, TileIndex building);

    // Show numbers that rise and fade.
    void ShowBuildingResourceModifiedIconByIndex(TileIndex building, const Resources& changes);
    void ShowResourceModifiedIconByIndex(TileIndex tile, const ResourceKeyPair& change, float height);
    void ShowResourceModifiedIconOnScreenCenter(const ResourceKeyPair& change, float height);

    // The square root of a quarter of `count`, rounded up: five icons for a hundred.
    static int CalculateIconCount(float count);

private:
    void ListenToMatch();
    const BuildingDao* FindOwnBuilding(TileIndex tile) const;
    void ShowYield(const BuildingDao& building);
    void Fly(const ResourceKeyPair& gain, Vector3 position, Vector3 startOffset, Vector3 endOffset);
    void PopUp(const ResourceKeyPair& change, const IconAnchor& anchor, float height, float delay, size_t line = 0);
    bool IsNear(Vector3 position) const;
    Vector3 ViewCenter() const;

    Scope& _scene;
    const MatchView& _match;
};
