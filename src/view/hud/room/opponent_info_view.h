#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/draw/texture.h"
#include "engine/time/beat.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "sim/map/tile_map.h"

class BattleManager;

// A small picture of the opponent's town, as his device reports it.
class OpponentInfoView : public Component {
public:
    Ref<Label> NameText;
    Ref<RawImage> picture;
    Ref<Object> away;          // Shown while the opponent is disconnected, unless he is defeated.
    float UpdateInterval = 1;  // Real seconds.
    int MiniMapWidth = 50;     // The width and height of the picture, in pixels.

    // Colours of the theme.
    std::string HeadquarterColor, HealthBuildingColor, DamageBuildingColor, EnemyColor;

    void ChangePlayerId(int64_t playerId);  // -1 without an opponent.
    void RenderTotalAtOnce();

    static TileIndex ScaleIndex(TileIndex index, float scale);
    static int ScaleInt(int value, float scale);

    RECORD(OpponentInfoView, NameText, picture, away, UpdateInterval, MiniMapWidth, HeadquarterColor,
           HealthBuildingColor, DamageBuildingColor, EnemyColor)

private:
    void Created() override;
    void Started() override;
    void Updated() override;

    void LookAtTownOf(int64_t playerId) const;
    void DrawBuildings();
    void DrawEnemies();
    void SetCell(TileIndex cell, Color color);

    const BattleManager* _battle = nullptr;
    std::shared_ptr<Texture> _miniMapTexture;
    std::vector<Color> _colorMap;  // Row by row from the lower left corner.
    int64_t _playerId = 0;
    Beat _updates;
};
