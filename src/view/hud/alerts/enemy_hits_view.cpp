#include "view/hud/alerts/enemy_hits_view.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>

#include "engine/app/app.h"
#include "engine/template/templates.h"
#include "engine/ui/core/canvas.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/ecs/base/enemy_grid.h"
#include "sim/map/map_grid.h"
#include "sim/match/match_view.h"
#include "view/guide/guide_mark.h"
#include "view/ui/framework/camera/camera_util.h"

using MapAlgorithms::GetTilePositionByTileIndex;

namespace {

constexpr float ArrivedWithin = 10;
constexpr float IconReach = 100;  // Of two icons this near to each other, at most one is shown. In units of the canvas.
constexpr int FightRadius = 6;
// Larger than ArrivedWithin, so that an enemy who raises an alarm also counts as near.
constexpr int NearRadius = 12;
constexpr int QuietReports = 10;  // After so many reports without a near enemy, the attack is over.
constexpr Color MarkColor = {0.85f, 0.16f, 0.12f, 0.4f};
constexpr float MarkHeight = 1.015f;

// If this many reports of enemies come without a new announcement, the hints of announced waves start to expire.
constexpr int ReportsBetweenAnnouncements = 10;

}  // namespace

void EnemyHitsView::Created() {
    _map = &GetScope().Need<MatchView>().Read<MapGrid>();
    auto& events = GetScope().Need<EventBus>();
    events.Listen<ENEMY_HINT>(*this, [this](const EnemyHintArg& hint) { _reported.push_back(hint); });
    events.Listen<ENEMY_HINT_LIST_END>(*this, [this](const EnemyHintListArg& list) {
        SetPositionList(_reported, list.generatedEnemy);
        _reported.clear();
    });
    events.Listen<ON_DRAW>(*this, [this](DrawList& list) { _marks.Draw(list, {0, MarkHeight, 0}); });
}

void EnemyHitsView::SetPositionList(std::span<const EnemyHintArg> hints, bool generated) {
    if (GetScope().Need<MatchView>().Read<FrameSyncService>().IsCatchingFrame()) return;
    _announced = generated ? std::max(_announced - 1, 0) : ReportsBetweenAnnouncements;
    for (const EnemyHintArg& hint : hints) Add(hint, generated);
    std::erase_if(_hints, [&](Hint& hint) {
        const bool isNew = hint.life == Life;
        const bool ages = (hint.alarm != Alarm::None) == generated || (generated && _announced == 0);
        const bool isOver = (!isNew && LiesDeepInTown({2 * hint.cell.x, 2 * hint.cell.y})) || (ages && --hint.life < 1);
        if (isOver && hint.icon) hint.icon->GetObject().Destroy();
        return isOver;
    });
    std::erase_if(_alertTiles, [](AlertTile& alert) { return --alert.life < 1; });
    for (Hint& hint : _hints) UpdateAlarm(hint);
    ShowHints();
}

void EnemyHitsView::Add(const EnemyHintArg& hint, bool generated) {
    Alert(hint.tile, Life);
    const TileIndex cell = {hint.tile.x / 2, hint.tile.y / 2};
    auto known = std::ranges::find(_hints, cell, &Hint::cell);
    if (!generated && known != _hints.end() && known->alarm != Alarm::None) return;
    const float distance = Distance(hint.start.ToVector3(), GetTilePositionByTileIndex(hint.tile));
    if (known == _hints.end()) known = _hints.insert(known, {.cell = cell, .distance = distance});
    known->distance = std::min(known->distance, distance);
    known->life = Life;
    if (generated) known->alarm = std::max(known->alarm, Alarm::Approaching);
}

// An attack begins when an enemy is near, and ends when none has been near for a while.
void EnemyHitsView::UpdateAlarm(Hint& hint) const {
    if (hint.alarm == Alarm::Approaching && hint.distance < ArrivedWithin) {
        hint.alarm = Alarm::Attacking;
    } else if (hint.alarm == Alarm::Attacking) {
        hint.quietReports = HasEnemiesAround(EdgeTile(hint.cell), NearRadius, true) ? 0 : hint.quietReports + 1;
        if (hint.quietReports < QuietReports) return;
        hint.alarm = Alarm::Approaching;
        hint.quietReports = 0;
        hint.distance = std::numeric_limits<float>::max();
    }
}

void EnemyHitsView::Alert(TileIndex tile, int life) {
    const auto known = std::ranges::find(_alertTiles, tile, &AlertTile::tile);
    if (known == _alertTiles.end()) {
        _alertTiles.push_back({tile, life});
    } else {
        known->life = std::max(known->life, life);
    }
}

bool EnemyHitsView::LiesDeepInTown(TileIndex corner) const {
    for (int x = -2; x <= 2; ++x) {
        for (int y = -2; y <= 2; ++y) {
            if (!_map->IsTileUnlocked(corner + TileIndex{x, y})) return false;
        }
    }
    return true;
}

// Returns the cell's first tile at the fog, or its corner if there is none. A cell has 2 by 2 tiles.
TileIndex EnemyHitsView::EdgeTile(TileIndex cell) const {
    const TileIndex corner = {2 * cell.x, 2 * cell.y};
    for (const TileIndex step : {TileIndex{0, 0}, {0, 1}, {1, 0}, {1, 1}}) {
        if (IsAtFog(corner + step)) return corner + step;
    }
    return corner;
}

bool EnemyHitsView::IsAtFog(TileIndex tile) const {
    const auto isHidden = [&](TileIndex step) { return !_map->IsTileUnlocked(tile + step); };
    return !isHidden({}) && IsTerrainForBuilding(_map->GetTerrainByIndex(tile)) &&
           std::ranges::any_of(MapAlgorithms::NeighborOffsetList4, isHidden);
}

// Returns the tile under the sign: `edge`, or a tile farther out if a building is at `edge`.
TileIndex EnemyHitsView::SignTile(TileIndex edge) const {
    constexpr int OutOfTown = 3;  // In tiles. Nearer, the sign would hang over the building's roof.
    if (_map->building.Get(edge, -1) < 0) return edge;
    for (const TileIndex step : MapAlgorithms::NeighborOffsetList4) {
        if (!_map->IsTileUnlocked(edge + step)) return edge + TileIndex{step.x * OutOfTown, step.y * OutOfTown};
    }
    return edge;
}

void EnemyHitsView::Updated() {
    SortByUrgency();
    MergeHints();
    ShareRoomForWords();
    ShowHints();
}

void EnemyHitsView::ShowHints() {
    for (Hint& hint : _hints) Show(hint);
    _marks.Clear();
    for (const AlertTile& alert : _alertTiles) _marks.Paint(alert.tile, MarkColor);
}

void EnemyHitsView::Show(Hint& hint) {
    if (!hint.icon) {
        const Ref<Object> icon = GetScope().Need<Templates>().Instantiate("enemyAttackHints", GetObject());
        hint.icon = icon->Get<EnemyAttackHintIcon>();
        GuideMarkUtil::AddGuideMarkByKey(*hint.icon->iconHolder, "enemy_hint");
    }
    EnemyAttackHintIcon& icon = *hint.icon;
    const TileIndex edge = EdgeTile(hint.cell);
    UISceneFollower& follower = *icon.GetObject().Get<UISceneFollower>();
    follower.hide = false;
    follower.followConstantPos = true;
    follower.constantPos = GetTilePositionByTileIndex(SignTile(edge));
    icon.SetDistance(hint.distance);
    using enum EnemyAttackHintIcon::Size;
    icon.Resize(hint.isMerged ? Hidden : IsFightInView(edge) ? Dot : Sign);
    icon.SetAlarm(hint.alarm);
    Alert(edge, 1);
}

void EnemyHitsView::SortByUrgency() {
    if (!std::ranges::is_sorted(_hints, std::greater(), &Hint::alarm))
        std::ranges::stable_sort(_hints, std::greater(), &Hint::alarm);
}

void EnemyHitsView::MergeHints() {
    for (size_t i = 0; i < _hints.size(); ++i) {
        const bool hasPlace = std::exchange(_hints[i].hasPlace, true);  // False in an icon's first frame.
        _hints[i].isMerged = !hasPlace || IsBesideAnother(i);
    }
}

bool EnemyHitsView::IsBesideAnother(size_t hint) const {
    const Vector3 place = _hints[hint].icon->GetObject().Position();
    const float reach = IconReach * Canvas::RootOf(GetObject())->ScaleFactor();
    return std::any_of(_hints.begin(), _hints.begin() + ptrdiff_t(hint), [&](const Hint& other) {
        const Vector3 way = other.icon->GetObject().Position() - place;
        return !other.isMerged && std::abs(way.x) < reach && std::abs(way.y) < reach;
    });
}

void EnemyHitsView::ShareRoomForWords() {
    for (auto hint = _hints.begin(); hint != _hints.end(); ++hint) {
        std::vector<Rect>& taken = hint->icon->taken;
        taken.clear();
        for (auto other = _hints.begin(); other != _hints.end(); ++other) {
            if (other == hint || other->isMerged) continue;
            taken.push_back(RectTransform::Of(other->icon->GetObject()).WorldRect());
            const std::optional<Rect> words = other->icon->SpokenWords();
            if (words && other < hint) taken.push_back(*words);
        }
    }
}

// True if the place is on the screen, and enemies have come out of the fog near it.
bool EnemyHitsView::IsFightInView(TileIndex place) const {
    const auto& camera = GetScope().Get<CameraUtil>();
    const Vector3 pixel = camera.WorldToScreenPoint(GetTilePositionByTileIndex(place));
    if (pixel.z < 0 || camera.AdjustInsideScreenPosition({pixel.x, pixel.y})) return false;
    return HasEnemiesAround(place, FightRadius, false);
}

bool EnemyHitsView::HasEnemiesAround(TileIndex place, int radius, bool alsoInFog) const {
    const auto& enemies = GetScope().Need<MatchView>().Read<EnemyGrid>();
    const auto counts = [alsoInFog](const QuadrantData& enemy) { return alsoInFog || enemy.InsideMap; };
    for (int x = place.x - radius; x <= place.x + radius; ++x) {
        if (std::ranges::any_of(enemies.Cells(x, place.y - radius, place.y + radius), counts)) return true;
    }
    return false;
}
