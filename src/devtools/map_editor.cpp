#include "devtools/map_editor.h"

#include <fmt/format.h>

#include "engine/ui/core/pointers.h"
#include "engine/ui/text/label.h"
#include "sim/map/map_controller.h"
#include "sim/match/match_trials.h"
#include "view/scenes/match_runner.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/input/touch_events_listener.h"

// What changes nothing takes no frame.
void MapEditorResourceRemoveSystem::Updated() {
    Match& match = GetScope().Need<HostedMatch>().match;
    for (bool hasChanged = false; !hasChanged && !_operationQueue.empty(); _operationQueue.pop_front()) {
        const auto& [isAdd, tile, terrain] = _operationQueue.front();
        hasChanged = isAdd ? MatchTrials::AddResource(match, tile, terrain) : MatchTrials::RemoveResource(match, tile);
    }
}

void MapEditor::Started() {
    const auto& land = GetScope().Need<HostedMatch>().match.Need<MapGrid>();
    RenderImage->SetMapWidth(land.Width(), land.extendWidth);
    RenderImage->SetPainterWidth(_painterWidth);
    RenderImage->OnEditMapInfo.Listen(*this, [this](TileIndex tile) { Paint(tile); });
}

void MapEditor::OnWidthChanged(float width) {
    _painterWidth = int(width);
    RenderImage->SetPainterWidth(_painterWidth);
}

// Towns name a tile by its place on the map, scripts by its way from the hall.
void MapEditor::Updated() {
    Scope& scene = GetScope();
    const Vector2 pointer = scene.Need<Pointers>().Position();
    const TileIndex tile =
        scene.Need<TouchEventsListener>().IsPointerOverUi()
            ? RenderImage->TileAt(RenderImage->ScreenPointToLocalPoint(pointer))
            : MapAlgorithms::GetTileIndexByPosition(scene.Get<CameraUtil>().GetScreenWorldPosition(pointer, 1));
    const Match& match = scene.Need<HostedMatch>().match;
    if (!match.Need<MapGrid>().terrain.Contains(tile)) return;
    const TileIndex hall = match.Need<MapController>().GetMapCenter();
    TitleText->SetText(fmt::format("{}, {}   ({:+}, {:+})", tile.x, tile.y, tile.x - hall.x, tile.y - hall.y));
}

void MapEditor::Paint(TileIndex tile) {
    constexpr TileType Terrains[] = {TileType::TREE, TileType::STONE, TileType::AURA};
    for (const TileIndex covered : MapAlgorithms::GetItemCoveredIndexByIndex(tile, _painterWidth)) {
        if (!RenderImage->IsOpenToBrush(covered)) continue;
        _currentEditMode == MapEditorMode::Land
            ? removeSystem->AddRemoveTask(covered)
            : removeSystem->AddResourceTask(covered, Terrains[size_t(_currentEditMode)]);
    }
}

void MapEditor::OpenLand() { GetScope().Need<HostedMatch>().match.Need<MapController>().TestUnlockAll(); }
