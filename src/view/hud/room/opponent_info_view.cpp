#include "view/hud/room/opponent_info_view.h"

#include <algorithm>
#include <cmath>

#include "engine/random/random.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/paint/theme.h"
#include "sim/core/player_names.h"
#include "sim/map/map_algorithms.h"
#include "sim/map/map_controller.h"
#include "sim/map/map_grid.h"
#include "sim/match/match_view.h"
#include "sim/match/room/battle_manager.h"
#include "sim/match/room/online_player_info_manager.h"

void OpponentInfoView::Created() {
    _colorMap.resize(size_t(MiniMapWidth) * size_t(MiniMapWidth), Color{0, 0, 0, 0});
    _miniMapTexture = std::make_shared<Texture>(MiniMapWidth, MiniMapWidth, _colorMap);
    picture->texture = _miniMapTexture;
}

void OpponentInfoView::Started() {
    const auto& match = GetScope().Need<MatchView>();
    if (match.Read<MatchSetup>().IsBattleMode()) _battle = &match.Read<BattleManager>();
    ChangePlayerId(_battle ? _battle->Opponent() : -1);
}

void OpponentInfoView::ChangePlayerId(int64_t playerId) {
    if (playerId == _playerId) return;
    _playerId = playerId;
    if (playerId < 0) return NameText->SetKey("battle_card_panel_opponent_empty");
    const auto& setup = GetScope().Need<MatchView>().Read<MatchSetup>();
    NameText->SetKey("battle_card_panel_opponent_mini_map", {ColoredNameOfPlayer(setup, playerId)});
    LookAtTownOf(playerId);
}

// Shows only the land around the town, which would be a speck in the whole picture.
void OpponentInfoView::LookAtTownOf(int64_t playerId) const {
    constexpr float SeenShare = 0.3f;
    const auto& match = GetScope().Need<MatchView>();
    const TileIndex hall = match.Read<MapController>().GetMapCenter(playerId);
    const auto edgeAt = [width = float(match.Read<MapGrid>().Width())](int tile) {
        return std::clamp(float(tile) / width - SeenShare / 2, 0.0f, 1 - SeenShare);
    };
    picture->uv = {edgeAt(hall.x), edgeAt(hall.y), SeenShare, SeenShare};
}

void OpponentInfoView::Updated() {
    if (!_battle || !_updates.IsDue(GetScope().Need<FrameClock>().RealTime(), UpdateInterval)) return;
    ChangePlayerId(_battle->Opponent());
    RenderTotalAtOnce();
}

void OpponentInfoView::RenderTotalAtOnce() {
    std::ranges::fill(_colorMap, Color{0, 0, 0, 0});
    DrawBuildings();
    DrawEnemies();
    _miniMapTexture->SetPixels(_colorMap);
    const auto& infos = GetScope().Need<MatchView>().Read<OnlinePlayerInfoManager>();
    const bool isIn = _playerId >= 0 && !_battle->IsPlayerLost(_playerId);  // A defeated opponent is not shown as away.
    away->SetActive(isIn && infos.IsPlayerTempLostConnection(_playerId));
}

void OpponentInfoView::DrawBuildings() {
    const BattleManager::Buildings* town = _battle->GetBuildingDicByPlayerId(_playerId);
    if (!town) return;
    const auto& theme = GetScope().Need<Theme>();
    const Color headquarter = theme.ColorOf(HeadquarterColor), healthy = theme.ColorOf(HealthBuildingColor),
                damaged = theme.ColorOf(DamageBuildingColor);
    const float scale = float(MiniMapWidth) / float(GetScope().Need<MatchView>().Read<MapGrid>().Width());
    for (const auto& [tile, building] : *town) {
        const bool isHall = building.config->building_type == BuildingTypeType::HEADQUARTER;
        const Color color = building.damaged ? damaged : isHall ? headquarter : healthy;
        const int width = ScaleInt(building.config->width, scale);
        for (const TileIndex cell : MapAlgorithms::GetItemCoveredIndexByIndex(ScaleIndex(tile, scale), width))
            SetCell(cell, color);
    }
}

// Draws random dots in each block of the map. Their number is the square root of the number of enemies there.
void OpponentInfoView::DrawEnemies() {
    constexpr int BlocksAcross = 10;
    const std::string* enemies = _battle->GetEnemyMapByPlayerId(_playerId);
    if (!enemies || enemies->size() != size_t(BlocksAcross * BlocksAcross)) return;
    auto& random = GetScope().Need<Random>();
    const Color color = GetScope().Need<Theme>().ColorOf(EnemyColor);
    const int width = MiniMapWidth / BlocksAcross;
    for (int block = 0; block < BlocksAcross * BlocksAcross; ++block) {
        const TileIndex corner{block % BlocksAcross * width, block / BlocksAcross * width};
        for (int left = uint8_t((*enemies)[size_t(block)]); left > 0; --left)
            SetCell(corner + TileIndex{random.Int(0, width), random.Int(0, width)}, color);
    }
}

void OpponentInfoView::SetCell(TileIndex cell, Color color) {
    if (std::min(cell.x, cell.y) < 0 || std::max(cell.x, cell.y) >= MiniMapWidth) return;
    _colorMap[size_t(cell.y * MiniMapWidth + cell.x)] = color;
}

TileIndex OpponentInfoView::ScaleIndex(TileIndex index, float scale) {
    return {int(std::floor(float(index.x) * scale)), int(std::floor(float(index.y) * scale))};
}

int OpponentInfoView::ScaleInt(int value, float scale) { return int(std::ceil(float(value) * scale)); }
