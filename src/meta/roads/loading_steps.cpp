/*
 * Builds the lists of steps that prepare a match; the work of a step begins when its lambda is
 * called. A normal match is built up in one PreparedMatch: PrepareMatch fills it, later steps
 * refine its setup or add a save, and HandOverMatch moves it to the LoadingManager. The order
 * matters, because a step may read what an earlier one wrote, such as the lesson's rules. In a
 * room the setup is already there, so the list is shorter and the match stays with the caller.
 */
#include "meta/roads/loading_steps.h"

#include <utility>

#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/record/json.h"
#include "meta/roads/random_buff_panel.h"
#include "online/loading/loading_manager.h"
#include "online/player/match_player.h"
#include "online/player/story/endless_data_manager.h"
#include "sim/data/guide_rules.h"
#include "sim/data/lookups/row_lookups.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/load_run.h"
#include "sim/match/summary_model.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/framework/screens/eui_view_manager.h"

namespace {

// Opens the panel without waiting until it closes.
Task<> RevealLeaderBuffs(Scope& app, std::vector<int> buffs) {
    if (!buffs.empty()) app.Need<EUIViewManager>().Show<RandomBuffPanel>("random_buff_panel", std::move(buffs));
    co_return;
}

Task<> RevealDrawnBuffs(Scope& app) {
    // Takes the argument out of the manager, so the buffs drawn for this town are not revealed
    // again before the next match.
    const std::optional<LoadSceneArg> drawn = std::exchange(app.Need<LoadingManager>().LoadSceneArg, {});
    return RevealLeaderBuffs(app, drawn ? drawn->Buffs : std::vector<int>());
}

// Takes the owner because it writes to `match` after a wait, and `match` may be gone once the
// owner is destroyed. The same holds for LoadKeptRun.
Task<> PrepareMatch(const Owner&, Scope& app, PreparedMatch& match) {
    co_await SetMatchPlayer(PlayerScope(app));
    match = app.Need<LoadingManager>().PrepareMatch();
}

// Sets the rules of the map's guide, if there is one. In a lesson, all players get the default cards.
Task<> TakeGuide(Scope& app, PreparedMatch& match) {
    const auto& tables = app.Need<Configurator>();
    const MapConfig* map = tables.Get<MapConfig>().At(match.setup.mapId);
    if (!map || match.setup.IsRemoteServer()) co_return;
    // Stored even if the guide is no lesson. LoadKeptRun reads it later.
    match.setup.lesson = RulesOfGuide(map->guide);
    if (!match.setup.lesson.inLesson) co_return;
    match.setup.selectionList.clear();
    for (LocalPlayerInfo& player : match.setup.players) {
        player.CardList = GetDefaultCards(tables);
        player.heroId = player.highestDifficulty = 0;
    }
}

Task<> LoadPredefinedTown(Scope& app, PreparedMatch& match) {
    const MapConfig* map = app.Need<Configurator>().Get<MapConfig>().At(match.setup.mapId);
    if (!map || map->predefine.empty()) co_return;
    const std::filesystem::path file = app.Need<Folders>().readOnly / "Guide" / (map->predefine + ".json");
    const std::optional<std::string> text = ReadFile(file);
    // If the file can't be read, predefinedSave stays as it was and loading goes on.
    if (text) ReadJson(*text, match.setup.predefinedSave.emplace(), file.string());
}

// Must run after TakeGuide, because a lesson does not continue a kept run.
Task<> LoadKeptRun(const Owner&, Scope& app, PreparedMatch& match) {
    auto* runs = app.Find<DataCenter>();
    if (!runs || match.setup.IsRemoteServer() || match.setup.lesson.inLesson) co_return;
    std::optional<RunSave> save = co_await LoadRun(app, *runs, match.setup);
    if (!save) co_return;
    // ContinueRun still reads the save, so it may be moved away only afterwards.
    match.setup = ContinueRun(*save, match.setup);
    match.save = std::move(*save);
}

Task<> LoadEndlessRun(Scope& app) {
    if (auto* endless = PlayerScope(app).Find<EndlessDataManager>()) co_await endless->LoadSaveAsync();
}

// Must come last, because it moves the contents of `match` away.
Task<> HandOverMatch(Scope& app, PreparedMatch& match) {
    app.Need<PrefabManager>().LoadGameResources();
    app.Need<LoadingManager>().SetPreparedMatch(std::move(match));
    co_return;
}

Task<> AddOwnOffers(Scope& app, PreparedMatch& match) {
    AddDailyCardPool(PlayerScope(app), match.setup);
    co_return;
}

Task<> LoadGameResources(Scope& app) {
    app.Need<PrefabManager>().LoadGameResources();
    co_return;
}

}  // namespace

std::vector<LoadingStep> MatchLoadingSteps(const Owner& owner, Scope& app, PreparedMatch& match) {
    // The lambdas hold references to what the caller passed in, so a step sees `match` as it is
    // when the step starts, not as it was when the list was built.
    const LoadingStep prepare = {"LoadingGameConfigStep", 16, [&] { return PrepareMatch(owner, app, match); }};
    const LoadingStep handOver = {"LoadingCommonStep", 4, [&] { return HandOverMatch(app, match); }};
    // A replay needs no other steps: its record contains the setup and the save.
    if (app.Need<LoadingManager>().IsPlayBackNext()) return {prepare, handOver};
    return {{"LoadingRandomBuffStep", 4, [&] { return RevealDrawnBuffs(app); }},
            prepare,
            {"LoadingGuideStep", 4, [&] { return TakeGuide(app, match); }},
            {"LoadingPredefineStep", 4, [&] { return LoadPredefinedTown(app, match); }},
            {"LoadingSaveStep", 16, [&] { return LoadKeptRun(owner, app, match); }},
            {"LoadingEndlessStep", 4, [&] { return LoadEndlessRun(app); }},
            handOver};
}

std::vector<LoadingStep> RoomLoadingSteps(Scope& app, PreparedMatch& match) {
    return {{"LoadingRandomBuffStep", 4, [&] { return RevealLeaderBuffs(app, match.setup.randomBuffs); }},
            {"LoadingGameConfigStep", 16, [&] { return AddOwnOffers(app, match); }},
            {"LoadingCommonStep", 4, [&] { return LoadGameResources(app); }}};
}
