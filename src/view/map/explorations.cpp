#include "view/map/explorations.h"

#include <algorithm>
#include <cmath>

#include "engine/app/app.h"
#include "engine/model/models.h"
#include "sim/match/match_view.h"

Explorations::Explorations(Scope& scene)
    : _scene(scene),
      _clock(scene.Need<FrameClock>()),
      _land(scene.Need<MatchView>().Read<MapController>()),
      _figure(scene.Need<Models>().Get("TestFogSearcher")) {
    scene.Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) { Draw(list); });
}

// The scout stands where the exploration began and looks to where it ends.
Explorations::Searcher::Searcher(Scope& scene, const PackSearchPoints& pack) : line(scene) {
    line.DrawLine(pack.points);
    const Vector3 start = MapAlgorithms::GetTilePositionByTileIndex(pack.points.front());
    const Vector3 way = MapAlgorithms::GetTilePositionByTileIndex(pack.points.back()) - start;
    place = Matrix4::Placed(start, Quaternion::FromEuler({0, Degrees(std::atan2(way.x, way.z)), 0}));
}

void Explorations::FollowPacks() {
    const std::vector<PackSearchPoints>& packs = _land.GetSearchPacks();
    std::erase_if(_searchers, [&](const auto& searcher) {
        return std::ranges::none_of(packs, [&](const auto& pack) { return pack.points.front() == searcher.first; });
    });
    for (const PackSearchPoints& pack : packs) _searchers.try_emplace(pack.points.front(), _scene, pack);
}

void Explorations::Draw(DrawList& list) {
    FollowPacks();
    _crowd.Clear();
    for (const auto& [tile, searcher] : _searchers) _crowd.Add(_figure, searcher.place, "idle", _clock.Time());
    _crowd.Draw(list, _material);
}
