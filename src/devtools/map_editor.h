#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "devtools/map_editor_render_image.h"
#include "engine/draw/texture.h"
#include "sim/core/tile_type.h"

class Label;

// Plants something on a tile, or clears it.
struct RemoveOrAddResourceCommand {
    bool IsAdd = false;
    TileIndex Position;
    TileType Terrain = TileType::LAND;
};

// Changes the land one tile a frame, so that a broad brush holds nothing up.
class MapEditorResourceRemoveSystem : public Component {
public:
    void AddRemoveTask(TileIndex tile) { _operationQueue.push_back({false, tile}); }
    void AddResourceTask(TileIndex tile, TileType terrain) { _operationQueue.push_back({true, tile, terrain}); }

private:
    void Updated() override;

    std::deque<RemoveOrAddResourceCommand> _operationQueue;
};

// What the brush leaves behind.
enum class MapEditorMode { Tree, Stone, Aura, Land };

// A brush for what grows on the land of the match.
class MapEditor : public Component {
public:
    Ref<MapEditorRenderImage> RenderImage;
    Ref<MapEditorResourceRemoveSystem> removeSystem;
    Ref<Label> TitleText;  // The tile under the pointer, in the picture or on the land.
    Ref<Label> widthText;

    void OnModeChosen(int mode) { _currentEditMode = MapEditorMode(mode); }
    void OnWidthChanged(float width);
    void OpenLand();  // All of it, out of the fog.

    RECORD(MapEditor, RenderImage, removeSystem, TitleText, widthText)
    HANDLERS(MapEditor, OnModeChosen, OnWidthChanged, OpenLand)

private:
    void Started() override;
    void Updated() override;
    void Paint(TileIndex tile);
    void ShowLand();
    void NameTile();

    MapEditorMode _currentEditMode = MapEditorMode::Tree;
    int _painterWidth = 1;
    std::shared_ptr<Texture> _terrainTexture;
    std::vector<Rgba> _terrain;  // Of the texture, kept for its memory.
};
