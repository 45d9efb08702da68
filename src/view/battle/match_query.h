#pragma once

#include "engine/ecs/query.h"
#include "sim/match/match_view.h"

// Walks over entities of the match between two ticks, and can only read them:
//
//     MatchQuery<Entity, FixedPosition> units(scene.Need<MatchView>());
//     units.ForEach([](Entity entity, const FixedPosition& place) { ... });
template <typename... Components>
class MatchQuery : public Query<const Components...> {
public:
    // A query needs a mutable World for its own bookkeeping, which is not state of the match.
    explicit MatchQuery(const MatchView& match, std::vector<uint32_t> without = {})
        : Query<const Components...>(const_cast<World&>(match.Read<World>()), std::move(without)) {}
};
