#include "view/lessons/steps/enemy_steps.h"

#include <limits>

#include "engine/object/scenes.h"
#include "sim/building/resource_model.h"
#include "sim/map/map_grid.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/guide/guide_events.h"
#include "view/guide/guide_finger.h"
#include "view/guide/guide_moving_finger.h"
#include "view/hud/army/soldier_march.h"
#include "view/hud/map/fog_searcher_confirm_view.h"
#include "view/map/known_land.h"
#include "view/render/meshes/ring_effect.h"

void SpawnStep::Act() {
    for (const auto& [start, end] : _ways) {
        SpawnEnemies wave = _wave;
        wave.start = start;
        wave.end = end;
        Stage().match.Send(std::move(wave));
    }
}

GuideStepSpawnIdleEnemy::GuideStepSpawnIdleEnemy(TileIndex startIndex, int id, int count)
    : SpawnStep({{startIndex, startIndex}},
                {.enemies = {{id, count}}, .countPerTroop = 200, .intervalMs = 500, .idle = true}) {}

GuideStepSpawnEnemy::GuideStepSpawnEnemy(TileIndex startIndex, int id, int count)
    : SpawnStep({{startIndex, startIndex}}, {.enemies = {{id, count}}, .countPerTroop = 40, .intervalMs = 500}) {}

GuideStepSpawnManyEnemy::GuideStepSpawnManyEnemy(std::vector<Way> indexes, std::vector<int> ids,
                                                 std::vector<int> counts)
    : SpawnStep(std::move(indexes), [&] {
          SpawnEnemies wave{.countPerTroop = 500, .intervalMs = 300};
          for (size_t kind = 0; kind < ids.size(); ++kind) wave.enemies.push_back({ids[kind], counts[kind]});
          return wave;
      }()) {}

void GuideStepMoveSoldier::OnEnter() {
    const Vector3 target = GuideStage::PositionOf(_targetIndex);
    Object& ring = Show("ring_effect", Stage().Town());
    ring.SetPosition(target);
    ring.Get<RingEffect>()->SetRadius(RingRadius);

    const Ref<GuideMark> button =
        FindMark(_moveAllSoldier ? GuideMarkType::AllSoldierMoveButton : GuideMarkType::SoldierMoveButton);
    if (!button) {
        breaked = true;
        return;
    }
    auto& finger = *Show("guide_moving_finger", Stage().hud.PanelHolder).Get<GuideMovingFinger>();
    finger.startTarget = {button->GetObject()};
    finger.endTarget = {target, SoldierMarch::HeightOverPointer(Stage().scene)};
    finger.moveTime = 1.5f;
    AnswerTaps("guide_drag_the_card");
}

void GuideStepMoveSoldier::OnUpdate() {
    const auto& army = Stage().match.Read<SoldierModel>().GetAllSoldierList();
    const Vector2 goal = {float(_targetIndex.x), float(_targetIndex.y)};
    finished = std::ranges::none_of(army, [&](const auto& entry) {
        const SoldierDao& soldier = entry.second;
        const Vector2 ordered = {float(soldier.target.x), float(soldier.target.y)};
        return soldier.group_id == _groupId && Distance(ordered, goal) > RingRadius;
    });
}

void GuideStepUpgradeSoldierGroupToBeforeMax::Act() {
    const SoldierGroupDao* group = Stage().match.Read<SoldierModel>().GetSoldierGroupById(_groupId);
    if (group)
        Stage().match.Send(
            SetSoldierGroupLevel{.groupId = _groupId, .level = int(group->config->soldier_count_list.size()) - 2});
}

void GuideStepAddResearchResourceIfNotEnough::OnEnter() {
    const auto offer = Stage().scene.Need<Scenes>().Find<FogSearcherConfirmView>();
    if (!offer) {
        breaked = true;
        return;
    }
    const ResourceKeyPair price = offer->Price();
    if (Stage().match.Read<ResourceModel>().GetResourceLeftByKey(price.key, false) < -price.count)
        Stage().Grant({{price.key, -price.count}});
    finished = true;
}

void GuideStepUnlockTile::OnEnter() {
    Show("guide_finger", Stage().hud.IconHolder).Get<GuideFinger>()->constantPosition =
        GuideStage::PositionOf(GuideTarget);
    Stage().AskFor(_dialogKey);
    On<SHOW_FOG_SEARCH_CONFIRM_VIEW>([this] { finished = true; });
    On<HIDE_FOG_SEARCH_CONFIRM_VIEW>([this] {
        if (!finished) breaked = true;
    });
    if (!Stage().guide.IsInGuideScene()) return;
    // Taps the fog for the player after a while, because the map ignores slow taps.
    constexpr float LongestTry = 20;
    AfterRealSeconds(LongestTry, [this] { FogSearch::OnClick(Stage().scene, GuideTarget); });
}

void GuideStepUnlockTileByEnemyHint::OnEnter() {
    const std::optional<TileIndex> hint = Stage().EnemyHintTile();
    if (!hint) {
        breaked = true;
        return;
    }
    // Prefers tiles in thick fog, because thin fog still shows the land.
    constexpr int Reach = 5, OfRim = 1000;
    const auto& land = Stage().match.Read<MapGrid>();
    const auto& known = Stage().scene.Need<KnownLand>();
    int least = std::numeric_limits<int>::max();
    for (int x = -Reach; x <= Reach; ++x) {
        for (int y = -Reach; y <= Reach; ++y) {
            const TileIndex tile = *hint + TileIndex{x, y};
            const int distance = x * x + y * y + (known.IsInThinFog(tile) ? OfRim : 0);
            if (distance >= least || !land.IsInside(tile, 1) || land.IsTileUnlocked(tile)) continue;
            least = distance;
            GuideTarget = tile;
        }
    }
    Stage().FocusOn(GuideTarget);  // Moves the tile to the middle, where no text covers it.
    GuideStepUnlockTile::OnEnter();
}
