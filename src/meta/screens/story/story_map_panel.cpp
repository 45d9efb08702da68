#include "meta/screens/story/story_map_panel.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/task/main_thread.h"
#include "engine/template/templates.h"
#include "meta/lessons/lesson_roads.h"
#include "online/player/calls/account_calls.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

using Key = UserRemoteDataUtils::Key;

constexpr float ColumnSpacing = 190;

const Table<StoryMapConfig>& StoryMaps(Scope& scope) { return scope.Need<Configurator>().Get<StoryMapConfig>(); }

// Shows the reward of a map that was just passed. Waits until the map's stamp animation has ended.
Task<> PresentStoryReward(Scope& player, EUIViewManager& views, StoryMapConfig passed) {
    constexpr double StampSeconds = 1;
    co_await player.Need<MainThread>().Delay(StampSeconds);
    co_await player.Need<AccountCalls>().Settled();
    views.ShowGeneralReward(passed.item_list, passed.item_count_list);
}

}  // namespace

void StoryMapPanel::OnAwake() {
    for (const StoryMapConfig& row : StoryMaps(GetScope())) AddNode(row);
    for (const StoryMapConfig& row : StoryMaps(GetScope())) {
        for (int next : row.next_list) DrawNodeConnection(*_nodes[size_t(row.id)], *_nodes[size_t(next)]);
    }
    LayOutChart();
    MapNodeScrollRect->onValueChanged.Listen(*this, [this](Vector2) { LayOutChart(); });
    ReturnToLastMap();
    if (auto* story = PlayerScope(GetScope()).Find<GameMapManager>())
        story->OnStatesChanged.Listen(*this, [this] { Refresh(); });
}

void StoryMapPanel::Init(const StoryMapArg& lesson) {
    const StoryMapConfig* row = StoryMaps(GetScope()).At(lesson.storyMap);
    if (!row) return;
    OnClickMapNode(row->id);
    if (!lesson.hasPassed) return;
    PlayPassOnMapNode(row->id);
    Scope& player = PlayerScope(GetScope());
    if (player.Find<GameMapManager>()) PresentStoryReward(player, GetScope().Need<EUIViewManager>(), *row);
}

void StoryMapPanel::AddNode(const StoryMapConfig& row) {
    _nodes.push_back(GetScope().Need<Templates>().Instantiate("story_map_node", *ContentHolder)->Get<StoryMapNode>());
    _nodes.back()->Init(row);
    _nodes.back()->OnClickedAction.Listen(*this, [this, id = row.id] { OnClickMapNode(id); });
}

// Places the maps on the chart. A tall screen enlarges the chart.
void StoryMapPanel::LayOutChart() {
    constexpr float ChartMargin = 50, RowSpacing = 90, UsualHeight = 322, LargestScale = 1.4f;
    const float scale = std::clamp(MapNodeScrollRect->Viewport().Size().y / UsualHeight, 1.0f, LargestScale);
    if (std::exchange(_scale, scale) == scale) return;
    float end = 0;
    for (const StoryMapConfig& row : StoryMaps(GetScope())) {
        RectTransform& node = RectTransform::Of(_nodes[size_t(row.id)]->GetObject());
        const float start = ChartMargin + ColumnSpacing * float(row.node_offset[0]), width = node.Size().x;
        node.SetAnchoredPosition(Vector2{start + width / 2, RowSpacing * float(row.node_offset[1])} * scale);
        node.GetObject().SetLocalScale({scale, scale, 1});
        end = std::max(end, start + width + ChartMargin);
    }
    RectTransform& content = RectTransform::Of(*ContentHolder);
    content.SetSizeDelta({end * scale, content.SizeDelta().y});
    for (const Ref<StoryMapArrow>& arrow : _arrows) arrow->DrawLine();
}

void StoryMapPanel::DrawNodeConnection(StoryMapNode& from, StoryMapNode& to) {
    const Ref<Object> arrow = GetScope().Need<Templates>().Instantiate("story_map_arrow", *ContentHolder);
    arrow->SetSiblingIndex(0);
    _arrows.push_back(arrow->Get<StoryMapArrow>());
    _arrows.back()->Draw(from, to);
}

void StoryMapPanel::ReturnToLastMap() {
    const auto& remote = PlayerScope(GetScope()).Need<UserRemoteDataUtils>();
    MapNodeScrollRect->SetNormalizedPosition({float(remote.GetInt(Key::LAST_SELECTED_STORY_MAP_HOR_VAL)) / 100, 0});
    const StoryMapConfig* last = StoryMaps(GetScope()).At(remote.GetInt(Key::LAST_SELECTED_STORY_MAP_ID));
    Select(last ? last->id : 0);
}

void StoryMapPanel::RememberPlace() const {
    auto& remote = PlayerScope(GetScope()).Need<UserRemoteDataUtils>();
    remote.SetInt(Key::LAST_SELECTED_STORY_MAP_ID, _selected);
    const float place = MapNodeScrollRect->NormalizedPosition().x;
    remote.SetInt(Key::LAST_SELECTED_STORY_MAP_HOR_VAL, int(std::floor(place * 100)));
}

void StoryMapPanel::OnClickMapNode(int storyMap) {
    Select(storyMap);
    RememberPlace();
}

void StoryMapPanel::Select(int storyMap) {
    if (storyMap == _selected) return;
    if (_selected >= 0) _nodes[size_t(_selected)]->SetSelected(false);
    _selected = storyMap;
    _nodes[size_t(storyMap)]->SetSelected(true);
    Reveal(*_nodes[size_t(storyMap)]);
    ShowMapDescription();
    ShowMapReward();
}

// Scrolls until the node and the maps beside it are visible.
void StoryMapPanel::Reveal(const StoryMapNode& node) {
    const float x = RectTransform::Of(node.GetObject()).AnchoredPosition().x;
    const float window = MapNodeScrollRect->Viewport().Size().x, offset = MapNodeScrollRect->Offset().x;
    const float beside = ColumnSpacing * _scale;
    const float wanted = std::max(std::min(offset, x - beside), x + beside - window);
    if (wanted != offset) MapNodeScrollRect->SetOffset({wanted, 0});
}

void StoryMapPanel::PlayPassOnMapNode(int storyMap) {
    _nodes[size_t(storyMap)]->PlayPass();
    if (storyMap + 1 < std::ssize(_nodes)) OnClickMapNode(storyMap + 1);
}

void StoryMapPanel::Refresh() {
    for (const StoryMapConfig& row : StoryMaps(GetScope())) _nodes[size_t(row.id)]->Init(row);
    for (const Ref<StoryMapArrow>& arrow : _arrows) arrow->InitColor();
    ShowMapDescription();
    ShowMapReward();
}

void StoryMapPanel::ShowMapDescription() {
    const bool isPassed = _nodes[size_t(_selected)]->IsPassed();
    const auto& texts = GetScope().Need<Localization>();
    const std::string name = texts.GetLocalizedStr("map_name_" + SelectedRow().desc_key);
    TextMapTitle->SetText(isPassed ? texts.Translate("{0}（已通过）", {name}) : name);
    TextMapTitle->SetThemeColor(isPassed ? "ink_good" : "ink");
    TextMapDesc->SetKey("map_desc_" + SelectedRow().desc_key);
}

void StoryMapPanel::ShowMapReward() {
    const bool isPassed = _nodes[size_t(_selected)]->IsPassed();
    TextRewardTitle->SetKey(isPassed ? "通关奖励（已获得）" : "通关奖励");
    TextRewardTitle->SetThemeColor(isPassed ? "ink_good" : "ink");
    RewardObtainedTab->SetActive(isPassed);
    std::vector<RewardItemData> rewards;
    const StoryMapConfig& row = SelectedRow();
    for (size_t place = 0; place < row.item_list.size(); ++place)
        rewards.push_back({row.item_list[place], row.item_count_list[place]});
    RewardShowComponent->SetRewardItemList(std::move(rewards));
}

void StoryMapPanel::OnClickStart() {
    const StoryMapNode& node = *_nodes[size_t(_selected)];
    if (node.IsLocked()) return HintView::ShowHint(GetScope(), "请先完成前面的课程");
    if (!node.IsPassed()) return LoadStoryMap(SelectedRow());
    GetScope().Need<EUIViewManager>().ShowConfirmView(
        {.content = GetScope().Need<Localization>().Translate("当前关卡已通过，重复挑战将不会获得奖励，是否继续挑战？"),
         .confirmCall = [this, self = Ref(*this)] {
             if (self) LoadStoryMap(SelectedRow());
         }});
}

void StoryMapPanel::LoadStoryMap(const StoryMapConfig& row) {
    RememberPlace();
    GetScope().Need<LessonRoads>().GoToLesson(row.id);
    Close();
}

const StoryMapConfig& StoryMapPanel::SelectedRow() const { return *StoryMaps(GetScope()).At(_selected); }
