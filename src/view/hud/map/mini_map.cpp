#include "view/hud/map/mini_map.h"

#include <algorithm>

#include "engine/draw/texture.h"
#include "engine/motion/tweens.h"
#include "engine/template/templates.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/core/ui_tweens.h"
#include "engine/ui/paint/theme.h"
#include "sim/map/map_controller.h"
#include "sim/match/match_view.h"
#include "view/guide/guide_events.h"

namespace {

// Colours of the theme, in the order of MiniMapCellType.
constexpr std::string_view CellColors[] = {"map_outer",   "map_inner",      "map_edge",  "map_obstacle",
                                           "map_aura",    "map_wall",       "map_enemy", "map_elite_enemy",
                                           "map_soldier", "map_headquarter"};

constexpr float ResizeSeconds = 0.15f;

std::vector<Rgba> PixelsByType(const Theme& theme) {
    std::vector<Rgba> pixels;
    for (const std::string_view name : CellColors) {
        const Color color = theme.ColorOf(name);
        pixels.push_back({uint8_t(color.r * 255), uint8_t(color.g * 255), uint8_t(color.b * 255), 255});
    }
    return pixels;
}

}  // namespace

void MiniMap::Created() {
    _cells.emplace(GetScope().Need<MatchView>());
    _pixels = PixelsByType(GetScope().Need<Theme>());
    _row.resize(size_t(MapWidth()));
    _miniMapTexture = std::make_shared<Texture>(MapWidth(), MapWidth());
    renderImage->texture = _miniMapTexture;
    if (!pictureHolder) return;
    pictureHolder->SetSizeDelta({pictureSize, pictureSize});
    pictureHolder->SetPivot(TownInPicture());
}

Vector2 MiniMap::TownInPicture() const {
    const TileIndex hall = GetScope().Need<MatchView>().Read<MapController>().GetMapCenter();
    return Vector2{float(hall.x), float(hall.y)} * (1 / float(MapWidth()));
}

Vector2 MiniMap::ToPicture(Vector2 place) const {
    return place * (renderImage->GetRectTransform().Size().x / float(MapWidth()));
}

Vector2 MiniMap::ToMap(Vector2 point) const {
    return point * (float(MapWidth()) / renderImage->GetRectTransform().Size().x);
}

Vector2 MiniMap::PlaceAt(Vector2 pixel) const {
    const RectTransform& picture = renderImage->GetRectTransform();
    return ToMap(picture.FromScreen(pixel) - picture.GetRect().Min());
}

void MiniMap::BecomeLarge(bool isLarge) {
    _isLarge = isLarge;
    GetScope().Need<Tweens>().Kill(*enlargeContainer);
    UiTweens::Scale(*enlargeContainer, isLarge ? scaleEnlarge : scaleShrink, ResizeSeconds).Eased(EaseKind::OutCubic);
    ResizePicture(isLarge ? SizeThatShowsAll() : pictureSize);
    backgroundContainer->SetActive(isLarge);
    const auto& events = GetScope().Need<EventBus>();
    isLarge ? events.Dispatch<ENLARGE_MINI_MAP>() : events.Dispatch<SHRINK_MINI_MAP>();
}

void MiniMap::ResizePicture(float size) {
    GetScope().Need<Tweens>().Kill(*pictureHolder);
    UiTweens::Resize(*pictureHolder, {size, size}, ResizeSeconds).Eased(EaseKind::OutCubic);
}

// Zooms out if new land or a new boss would not fit in. Never zooms in.
void MiniMap::MakeRoomForNews() {
    const float size = SizeThatShowsAll();
    if (size < pictureHolder->SizeDelta().x) ResizePicture(size);
}

// The picture's size at which all known land and bosses fit in.
float MiniMap::SizeThatShowsAll() const {
    constexpr float Rim = 10, Nearest = 1.5f;
    const int width = MapWidth();
    const Vector2 town = TownInPicture() * float(width);
    float reach = 1;
    const auto cells = _cells->MiniMapCells();
    for (int cell = 0; cell < int(cells.size()); ++cell) {
        if (cells[size_t(cell)] == MiniMapCellType::OUTER) continue;
        reach = std::max(reach, Distance(town, {float(cell % width), float(cell / width)}));
    }
    for (const Vector2 boss : _cells->BossPositionList()) reach = std::max(reach, Distance(town, boss));
    return std::min(Nearest * pictureSize, (enlargeContainer->Size().x / 2 - Rim) * float(width) / reach);
}

void MiniMap::Updated() {
    constexpr double UpdateInterval = 0.3;
    if (_updates.IsDue(GetScope().Need<FrameClock>().UnscaledTime(), UpdateInterval)) {
        _cells->Refresh();
        UpdateColorMap();
        PlaceBosses();
        if (_isLarge) MakeRoomForNews();
    }
    for (const Ref<RectTransform>& mark : _bossNodeUIList) mark->GetObject().SetRotation({});
}

// Uploads only the rows in which something has changed.
void MiniMap::UpdateColorMap() {
    const auto cells = _cells->MiniMapCells();
    const bool isNew = _shown.empty();
    _shown.resize(cells.size());
    for (size_t start = 0; start < cells.size(); start += _row.size()) {
        const auto row = cells.subspan(start, _row.size());
        if (!isNew && std::ranges::equal(row, std::span(_shown).subspan(start, row.size()))) continue;
        std::ranges::copy(row, _shown.begin() + ptrdiff_t(start));
        std::ranges::transform(row, _row.begin(), [this](MiniMapCellType type) { return _pixels[size_t(type)]; });
        _miniMapTexture->SetPatch(0, int(start / _row.size()), int(_row.size()), _row);
    }
}

void MiniMap::PlaceBosses() {
    const auto bosses = _cells->BossPositionList();
    while (_bossNodeUIList.size() < bosses.size()) {
        _bossNodeUIList.push_back(RectTransform::Of(
            *GetScope().Need<Templates>().Instantiate("minimap_node_boss", renderImage->GetObject())));
    }
    for (size_t place = 0; place < _bossNodeUIList.size(); ++place) {
        RectTransform& mark = *_bossNodeUIList[place];
        mark.GetObject().SetActive(place < bosses.size());
        if (place < bosses.size()) mark.SetAnchoredPosition(ToPicture(bosses[place]));
    }
}
