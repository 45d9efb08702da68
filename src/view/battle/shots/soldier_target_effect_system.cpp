/*
 * Draws flat marks on the ground at the cells that soldiers are heading for, along with
 * placeholders and range rings that callers ask for. Updated looks for new soldiers and refreshes
 * the markers' cells on a slow beat, while the ON_DRAW listener draws whatever is stored at that
 * moment. Markers are keyed by soldier id and stay until they are removed by id. Placeholders are
 * a plain list that is replaced by width.
 */
#include "view/battle/shots/soldier_target_effect_system.h"

#include <algorithm>
#include <cmath>

#include "engine/app/app.h"
#include "engine/model/models.h"
#include "engine/template/templates.h"
#include "sim/core/consts.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/render/meshes/ring_effect.h"

namespace {

constexpr double MarkerInterval = 0.1;  // Real seconds.
constexpr float StandsOnMarkWithin = 0.3f, MarkLift = 0.01f;
constexpr float MarkPaleness = 0.3f, MarkOpacity = 0.8f;

// Converts a team's colour from linear light, and makes it paler, like chalk on the ground.
Color ChalkOf(Color team) {
    // The square root approximates the step from linear light to display colour. A channel of 0.25
    // becomes 0.5 here, and 0.65 after the mix with 30% white.
    const Color cloth = {std::sqrt(team.r), std::sqrt(team.g), std::sqrt(team.b)};
    const Color chalk = Lerp(cloth, {1, 1, 1}, MarkPaleness);
    return {chalk.r, chalk.g, chalk.b, MarkOpacity};
}

}  // namespace

SoldierTargetEffectSystem::SoldierTargetEffectSystem(Scope& scene)
    : _clock(scene.Need<FrameClock>()),
      _match(scene.Need<MatchView>()),
      _markerModel(scene.Need<Models>().Get("mark_soldier_target")),
      _placeHolderModel(scene.Need<Models>().Get("mark_soldier_placeholder")) {}

void SoldierTargetEffectSystem::SpawnTargetEffectBySoldierId(int soldierId, int width, Color teamColor) {
    // The cell stays empty, so Draw skips the mark until Updated has found a cell for it.
    _markers.try_emplace(soldierId, Mark{.width = width, .color = teamColor});
}

void SoldierTargetEffectSystem::ShowMovingPlaceHolderEffectByIndexList(std::span<const SoldierCell> cells,
                                                                       std::span<const int> widths,
                                                                       std::span<const Color> colors) {
    // This must come before the new marks are added, or it would remove them too. A call with only
    // width 1 leaves the placeholders of width 2 alone.
    std::erase_if(_placeHolders, [&](const Mark& mark) { return std::ranges::count(widths, mark.width) > 0; });
    // The shortest list sets the count, so no list is read past its end.
    const size_t count = std::min({cells.size(), widths.size(), colors.size()});
    for (size_t i = 0; i < count; ++i) _placeHolders.push_back({cells[i], widths[i], colors[i]});
}

void SoldierTargetEffectSystem::ShowReach(std::span<const SoldierReach> groups) {
    while (_rings.size() < groups.size())
        _rings.push_back(GetScope().Need<Templates>().Instantiate("ring_effect", GetObject()));
    for (size_t i = 0; i < _rings.size(); ++i) {
        // With three rings and one group, the first ring is placed and the other two are switched
        // off. An empty list switches off all of them.
        _rings[i]->SetActive(i < groups.size());
        if (i >= groups.size()) continue;
        _rings[i]->SetPosition(groups[i].middle);
        _rings[i]->Get<RingEffect>()->SetRadius(groups[i].radius);
    }
}

void SoldierTargetEffectSystem::HideAllMovingPlaceHolderEffect() {
    _placeHolders.clear();
    ShowReach({});
}

void SoldierTargetEffectSystem::Started() {
    GetScope().Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) {
        for (const auto& [id, marker] : _markers) Draw(list, _markerModel, marker);
        for (const Mark& placeHolder : _placeHolders) Draw(list, _placeHolderModel, placeHolder);
    });
}

void SoldierTargetEffectSystem::Updated() {
    if (!_updates.IsDue(_clock.FixedUnscaledTime(), MarkerInterval)) return;
    // New soldiers come first, so that their marks get a cell in this same pass.
    MarkNewSoldiers();
    for (auto& [id, marker] : _markers) marker.cell = CellAheadOf(id);
}

void SoldierTargetEffectSystem::MarkNewSoldiers() {
    const std::map<int, SoldierDao>& soldiers = _match.Read<SoldierModel>().GetAllSoldierList();
    // The map is sorted by id, so the search can start behind the last id that was handled. After
    // ids up to 7, it starts at 8. A mark that was removed is therefore not made again.
    for (auto next = soldiers.lower_bound(_firstNewSoldierId); next != soldiers.end(); ++next) {
        const auto& [id, soldier] = *next;
        const Color color = Consts::GetTeamColorByTeamId(soldier.team_id, soldier.player_id, _match.Read<MatchSetup>());
        SpawnTargetEffectBySoldierId(id, soldier.config->width, color);
        _firstNewSoldierId = id + 1;
    }
}

std::optional<SoldierCell> SoldierTargetEffectSystem::CellAheadOf(int soldierId) const {
    const auto& soldiers = _match.Read<SoldierBehaviourSystem>();
    const SoldierCell cell = soldiers.GetSoldierTargetById(soldierId);
    if (cell == SoldierBehaviourSystem::NoTarget) return {};
    const Vector3d way = Standing(cell.Middle()) - soldiers.GetSoldierPositionById(soldierId);
    // Hides the mark once the soldier is less than 0.3 from the middle of its cell.
    if (Length(way.ToVector3()) < StandsOnMarkWithin) return {};
    return cell;
}

void SoldierTargetEffectSystem::Draw(DrawList& list, const Model& model, const Mark& mark) const {
    if (!mark.cell) return;
    // There are only two sizes: a soldier of width 3 gets the same mark as one of width 2.
    const float size = mark.width > 1 ? 2 : 1;
    // The small lift keeps the flat mark from flickering against ground at the same height.
    const Vector3 middle = Standing(mark.cell->Middle()).ToVector3() + Vector3{0, MarkLift, 0};
    const Matrix4 place = Matrix4::Placed(middle, {}, {size, 1, size});
    const Color chalk = ChalkOf(mark.color);
    list.DrawInstances(model.parts[0].mesh, _material, {&place, 1}, {{"_BaseColor", std::span(&chalk, 1)}});
}
