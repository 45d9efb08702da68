#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "devtools/map_editor_render_image.h"
#include "engine/draw/texture.h"
#include "sim/core/tile_type.h"

class Label;

struct RemoveOrAddResourceCommand {
    bool IsAdd = false;
    TileIndex Position;
    TileType Terrain = TileType::LAND;
};

// Changes one tile per frame, so that a wide brush does not block the game.
class MapEditorResourceRemoveSystem : public Component {
public:
    void AddRemoveTask(TileIndex tile) { _operationQueue.push_back({false, tile}); }
    void AddResourceTask(TileIndex tile, TileType terrain) { _operationQueue.push_back({true, tile, terrain}); }

private:
    void Updated() override;

    std::deque<RemoveOrAddResourceCommand> _operationQueue;
};

enum class MapEditorMode { Tree, Stone, Aura, Land };

// A brush that adds and removes the natural resources of the match's map.
class MapEditor : public Component {
public:
    Ref<MapEditorRenderImage> RenderImage;
    Ref<MapEditorResourceRemoveSystem> removeSystem;
    Ref<Label> TitleText;  // The tile under the pointer, on the picture or on the map.
    Ref<Label> widthText;

    void OnModeChosen(int mode) { _currentEditMode = MapEditorMode(mode); }
    void OnWidthChanged(float width);
    void OpenLand();  // Uncovers the whole map.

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
    std::vector<Rgba> _terrain;  // The texture's pixels, kept to reuse their memory.
};
