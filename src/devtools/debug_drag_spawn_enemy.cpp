/*
 * Turns a drag from a shelf of cards into enemies in the hosted match. The shelf makes a card for
 * each configured enemy and writes into it what to create. From then on a card works alone: it
 * moves a ring along with the pointer, removes it when the drag ends, and asks the simulation's
 * trial functions for the enemies.
 */
#include "devtools/debug_drag_spawn_enemy.h"

#include <fmt/format.h>

#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "engine/ui/core/image.h"
#include "engine/ui/core/pointers.h"
#include "engine/ui/text/label.h"
#include "sim/map/map_grid.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/enemies/enemy_trials.h"
#include "view/render/meshes/ring_effect.h"
#include "view/resources/prefab_manager.h"
#include "view/scenes/match_runner.h"
#include "view/ui/framework/camera/camera_util.h"

// Takes only horizontal drags. Vertical ones scroll the shelf.
bool DebugDragSpawnEnemy::Takes(PointerEvent event, const PointerData& pointer) const {
    using enum PointerEvent;
    // The direction counts only at the start. Once the drag is taken, it may turn any way and
    // still belongs to the card.
    if (event == BeginDrag) return Pointers::IsDragFor(GetObject(), Axis::Horizontal, pointer);
    return event == Drag || event == EndDrag;
}

void DebugDragSpawnEnemy::OnPointer(PointerEvent event, const PointerData& pointer) {
    const Vector3 place = GetScope().Get<CameraUtil>().GetScreenWorldPosition(pointer.position, 1);
    if (event == PointerEvent::Drag) Drag(place);
    if (event != PointerEvent::EndDrag) return;
    // Comes before the check for the interface, so the ring also goes when the drop is ignored.
    RemoveMark();
    if (!pointer.hit) Drop(place);  // Ignores an enemy that was dropped on the interface.
}

void DebugDragSpawnEnemy::Drag(Vector3 place) {
    constexpr float Radius = 1;
    // The first Drag event creates the ring and later ones only move it, until RemoveMark clears
    // the reference.
    if (!buffPointSelectionArea) {
        Object& scene = GetScope().Need<Scenes>().Root();
        buffPointSelectionArea = GetScope().Need<Templates>().Instantiate("ring_effect", scene);
        buffPointSelectionArea->Get<RingEffect>()->SetRadius(Radius);
    }
    buffPointSelectionArea->SetPosition(place);
}

void DebugDragSpawnEnemy::RemoveMark() {
    if (buffPointSelectionArea) buffPointSelectionArea->Destroy();
    // Lets Disabled call this again after a finished drag without destroying twice, and makes the
    // next drag create a new ring.
    buffPointSelectionArea = {};
}

void DebugDragSpawnEnemy::Drop(Vector3 place) {
    Match& match = GetScope().Need<HostedMatch>().match;
    const TileIndex tile = MapAlgorithms::GetTileIndexByPosition(place);
    if (!match.Need<MapGrid>().terrain.Contains(tile)) return;
    SpawnMonoEnemy ? EnemyTrials::TestGenerateMonoEnemyAt(match, tile, BossKey, EnemyId)
                   : EnemyTrials::TestGenerateEnemyAt(match, tile, generateNum, EnemyId);
}

void EnemyShelf::Created() {
    const auto& enemies = GetScope().Need<HostedMatch>().match.Need<EnemyModel>();
    for (const EnemyConfig& enemy : enemies.GetEnemyConfigList()) {
        Object& card = *GetScope().Need<Templates>().Instantiate("tool_part_enemy", *shelf);
        // An enemy without a group keeps the icon that the template has.
        if (!enemy.enemy_group.empty())
            card.FindWithin("icon")->Get<Image>()->SetSprite(
                GetScope().Need<PrefabManager>().GetEnemyIcon(enemy.enemy_group));
        card.FindWithin("label")->Get<Label>()->SetText(enemy.key);
        auto& spawner = *card.Get<DebugDragSpawnEnemy>();
        spawner.EnemyId = enemy.id;
        spawner.BossKey = enemy.key;
        // A key found in either table marks a large enemy. Drop then passes this key on and leaves
        // generateNum out.
        spawner.SpawnMonoEnemy =
            enemies.GetMonoEnemyConfigByKey(enemy.key) || enemies.GetEnemyBossConfigByKey(enemy.key);
    }
}

void EnemyShelf::OnCountChanged(float count) {
    // Each card keeps its own number, so all of them are told. The fraction is cut, both here and
    // in the text: 12.9 gives 12.
    for (const auto& enemy : shelf->GetAllWithin<DebugDragSpawnEnemy>()) enemy->generateNum = int(count);
    countText->SetText(fmt::format("{}", int(count)));
}
