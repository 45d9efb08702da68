#include "meta/roads/loading_scene.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/base/log.h"
#include "engine/draw/camera.h"
#include "engine/files/preferences.h"
#include "engine/object/scenes.h"
#include "engine/random/random.h"
#include "engine/template/templates.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/core/ui_tweens.h"
#include "meta/roads/game_scene_born_anim.h"
#include "meta/roads/kept_run.h"
#include "meta/roads/loading_steps.h"
#include "meta/roads/random_buff_panel.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/row_lookups.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/summary_model.h"
#include "view/ui/framework/screens/eui_view_manager.h"

namespace {

constexpr float FadeSeconds = 0.2f, TipFadeSeconds = 0.1f;

constexpr std::array WaitingTexts = {"奋力加载中，请稍后…",   "全速前进中，请稍后…",   "快马加鞭中，请稍后…",
                                     "打扫战场中，请稍后…",   "走马上任中，请稍后…",   "布置场景中，请稍后…",
                                     "等待女娲造人，请稍后…", "等待夸父逐日，请稍后…", "等待盘古苏醒，请稍后…",
                                     "等待精卫填海，请稍后…"};

std::string MapNameKey(const Configurator& tables, int map) {
    for (const StoryMapConfig& lesson : tables.Get<StoryMapConfig>()) {
        if (lesson.map_id == map) return "map_name_" + lesson.desc_key;
    }
    const MapConfig* row = tables.Get<MapConfig>().At(map);
    return fmt::format("map_name_{}", GetEnvironmentKeyById(tables, row ? row->environment : 0));
}

}  // namespace

void LoadingScene::Created() {
    ContinueCanvas->alpha = 0;
    ContinueCanvas->blocksRaycasts = false;
    WaitingText->SetText("");
    RefreshTips();
}

void LoadingScene::Started() {
    _startLoadingTime = Now();
    GetScope().Need<Preferences>().SetFloat(GameSceneBornAnim::DelayKey, 0);
    GetScope().Need<Scenes>().Prepare(MatchSceneName);
    Load();
}

Task<> LoadingScene::Load() {
    std::vector<LoadingStep> steps = MatchLoadingSteps(*this, *GetScope().Parent(), _match);
    steps.end()[-2].onFinish = [this] { ShowTown(); };  // Shows the map's name before the last step moves _match away.
    _loadingContext.emplace(std::move(steps));
    try {
        co_await _loadingContext->Start();
    } catch (const std::exception&) {
        LogFailure("The match cannot begin", std::current_exception());
        GiveUp();
    }
}

void LoadingScene::GiveUp() {
    auto& scenes = GetScope().Need<Scenes>();
    GetScope().Need<EUIViewManager>().ShowConfirmView(
        {.content = GetScope().Need<Localization>().Translate("这局存档暂时无法打开，已返回主菜单。"),
         .hideCancel = true,
         .confirmCall = [&scenes] { scenes.Load(MenuSceneName); }});
}

void LoadingScene::ShowTown() {
    const auto& texts = GetScope().Need<Localization>();
    std::string town = texts.GetLocalizedStr(MapNameKey(GetScope().Need<Configurator>(), _match.setup.mapId));
    if (const auto run = ReadSummary(_match.save))
        town += " · " + texts.Translate("第{0}天", {std::to_string(DayOf(*run))});
    townText->SetText(town);
    townText->SetAlpha(0);
    UiTweens::Fade(*townText, 1, FadeSeconds);
}

void LoadingScene::Updated() {
    if (Now() >= _lastRefreshTipTime + TipsRefreshTime) RefreshTips();
    ShowProgress();
    const bool isReady =
        _loadingContext && _loadingContext->IsDone() && GetScope().Need<Scenes>().LoadProgress() >= 0.9f;
    if (!_showLoadingFinished && isReady && Now() - _startLoadingTime > MinLoadingTime) ShowContinue();
}

// Shows how much of MinLoadingTime has passed, not the real progress.
void LoadingScene::ShowProgress() {
    const auto& texts = GetScope().Need<Localization>();
    const float part = std::clamp(float(Now() - _startLoadingTime) / MinLoadingTime, 0.0f, 1.0f);
    progressBar->SetProgress(part);
    loadingText->SetText(part < 1 ? texts.Translate("加载中：{0}%", {fmt::format("{}", std::lround(part * 100))})
                                  : texts.Translate("加载完毕，请稍后…"));
}

void LoadingScene::ShowContinue() {
    _showLoadingFinished = true;
    LoadingCanvas->blocksRaycasts = false;
    ContinueCanvas->blocksRaycasts = true;
    UiTweens::Fade(*LoadingCanvas, 0, FadeSeconds);
    UiTweens::Fade(*ContinueCanvas, 1, FadeSeconds);
}

void LoadingScene::RefreshTips() {
    _lastRefreshTipTime = Now();
    const int count = GetScope().Need<Configurator>().GetParameters().LOADING_TIPS_COUNT;
    if (count > 1) {
        const int next = GetScope().Need<Random>().Int(0, count - 1);
        _currentTipIndex = next + (_currentTipIndex >= 0 && next >= _currentTipIndex);
    } else {
        _currentTipIndex = 0;
    }
    GetScope().Need<Tweens>().Complete(*TipsText);
    UiTweens::Fade(*TipsText, 0, TipFadeSeconds).OnComplete([this] {
        TipsText->SetKey(fmt::format("loading_tips_{}", _currentTipIndex));
        UiTweens::Fade(*TipsText, 1, TipFadeSeconds);
    });
}

void LoadingScene::OnContinueBtnClicked() {
    ContinueCanvas->blocksRaycasts = false;
    GetScope().Need<EUIViewManager>().HideUI<RandomBuffPanel>();
    for (const Ref<CanvasGroup>& page : {LoadingCanvas, ContinueCanvas}) {
        GetScope().Need<Tweens>().Complete(*page);
        page->alpha = 0;
    }
    const char* text = WaitingTexts[size_t(GetScope().Need<Random>().Int(0, int(WaitingTexts.size())))];
    WaitingText->SetKey(text);
    GetScope().Need<Scenes>().Activate();
}

double LoadingScene::Now() const { return GetScope().Need<FrameClock>().RealTime(); }

void DescribeLoadingScene(Scenes& scenes) {
    scenes.Describe(LoadingSceneName, [](Object& root) {
        root.GetScope().Make<Camera>().background = {0, 0, 0, 1};  // The picture fades in from black.
        root.GetScope().Need<Templates>().Instantiate("LoadingCanvas", root);
    });
}
