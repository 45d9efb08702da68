/*
 * Lets a brush change the terrain of the running match and draws the result as a picture. The
 * picture raises OnEditMapInfo with a tile; Paint widens it to the brush, drops the closed tiles
 * and queues a command for each of the others. MapEditorResourceRemoveSystem works through that
 * queue in its own updates, so the map follows the brush with a delay. The picture is drawn from
 * the match and not from the commands, so it shows what has really changed.
 */
#include "devtools/map_editor.h"

#include <fmt/format.h>

#include "engine/ui/core/pointers.h"
#include "engine/ui/text/label.h"
#include "sim/building/building_model.h"
#include "sim/map/map_controller.h"
#include "sim/map/map_model.h"
#include "sim/match/match_trials.h"
#include "view/scenes/match_runner.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/input/touch_events_listener.h"

// Runs the waiting commands until one of them has changed a tile.
void MapEditorResourceRemoveSystem::Updated() {
    Match& match = GetScope().Need<HostedMatch>().match;
    // Commands without effect do not use up the frame: if two change nothing and the third does,
    // all three leave the queue in this update. The pop comes after the body, which still refers
    // to the front element.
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
    // One pixel for each tile. The map's width also serves as its height, here and in ShowLand.
    _terrainTexture = std::make_shared<Texture>(land.Width(), land.Width());
    RenderImage->GetObject().Get<RawImage>()->texture = _terrainTexture;
}

void MapEditor::OnWidthChanged(float width) {
    _painterWidth = int(width);
    // The picture keeps a copy of the width for its mark, so both must change together.
    RenderImage->SetPainterWidth(_painterWidth);
    widthText->SetText(fmt::format("{}", _painterWidth));
}

void MapEditor::Updated() {
    ShowLand();
    NameTile();
}

// Draws buildings in white, and other tiles in the colour of their terrain.
void MapEditor::ShowLand() {
    const Match& match = GetScope().Need<HostedMatch>().match;
    const auto& land = match.Need<MapGrid>();
    const auto& kinds = match.Need<MapModel>();
    const auto rgbaOf = [](Color color) {
        // Takes colour parts from 0 to 1 and cuts the fraction, so 0.5 becomes 127. Alpha is fixed
        // at opaque.
        return Rgba{uint8_t(color.r * 255), uint8_t(color.g * 255), uint8_t(color.b * 255), 255};
    };
    _terrain.clear();
    for (TileIndex tile; tile.y < land.Width(); ++tile.y) {
        for (tile.x = 0; tile.x < land.Width(); ++tile.x)
            _terrain.push_back(rgbaOf(kinds.GetTerrainInfo(land.terrain[tile]).color));
    }
    // Comes after the terrain, because it overwrites pixels by index. The rows were added in the
    // order of y, so on a map 100 wide the tile {3, 2} is pixel 203.
    for (const BuildingDao* building : match.Need<BuildingModel>().GetBuildingList()) {
        for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(building->index, building->config->width))
            _terrain[size_t(tile.y) * size_t(land.Width()) + size_t(tile.x)] = rgbaOf(Color());
    }
    _terrainTexture->SetPatch(0, 0, land.Width(), _terrain);
}

// Shows where the tile under the pointer is, on the map and relative to the headquarters.
void MapEditor::NameTile() {
    Scope& scene = GetScope();
    const Vector2 pointer = scene.Need<Pointers>().Position();
    // Over any part of the interface, the pointer is measured against the picture. Outside the
    // picture this can give a tile off the map, and the check below then leaves the title as it
    // was.
    const TileIndex tile =
        scene.Need<TouchEventsListener>().IsPointerOverUi()
            ? RenderImage->TileAt(RenderImage->ScreenPointToLocalPoint(pointer))
            : MapAlgorithms::GetTileIndexByPosition(scene.Get<CameraUtil>().GetScreenWorldPosition(pointer, 1));
    const Match& match = scene.Need<HostedMatch>().match;
    if (!match.Need<MapGrid>().terrain.Contains(tile)) return;
    const TileIndex hall = match.Need<MapController>().GetMapCenter();
    // With the centre at {50, 50}, the tile {52, 47} reads "52, 47   (+2, -3)".
    TitleText->SetText(fmt::format("{}, {}   ({:+}, {:+})", tile.x, tile.y, tile.x - hall.x, tile.y - hall.y));
}

void MapEditor::Paint(TileIndex tile) {
    // In the order of MapEditorMode, whose value is the index. Land has no entry, so Paint must
    // handle it before the lookup.
    constexpr TileType Terrains[] = {TileType::TREE, TileType::STONE, TileType::AURA};
    for (const TileIndex covered : MapAlgorithms::GetItemCoveredIndexByIndex(tile, _painterWidth)) {
        // Checked for each covered tile, so a wide brush at a closed area still paints the part
        // that lies outside it.
        if (!RenderImage->IsOpenToBrush(covered)) continue;
        _currentEditMode == MapEditorMode::Land
            ? removeSystem->AddRemoveTask(covered)
            : removeSystem->AddResourceTask(covered, Terrains[size_t(_currentEditMode)]);
    }
}

void MapEditor::OpenLand() { GetScope().Need<HostedMatch>().match.Need<MapController>().TestUnlockAll(); }
