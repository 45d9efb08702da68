// A saved run continues with tables that lack some of its rows, and the player can still open panels.

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <functional>
#include <set>

#include "engine/ui/core/pointers.h"
#include "sim/building/building_controller.h"
#include "sim/building/building_model.h"
#include "sim/building/resource_model.h"
#include "sim/commands/commands.h"
#include "sim/data/tables/all_rows.h"
#include "sim/data/tables/column_ranges.h"
#include "sim/match/match_view.h"
#include "sim/match/test_match.h"
#include "sim/script/script.h"
#include "sim/units/progress/level_up_controller.h"
#include "sim/units/progress/level_up_requests.h"
#include "sim/units/soldiers/soldier_model.h"
#include "support/expected_log.h"
#include "view/building/building_selection.h"
#include "view/hud/army/battle_group_detail_view.h"
#include "view/hud/building/building_operation_view.h"
#include "view/hud/placing/building_select_panel.h"
#include "view/panels/bonds/bond_tips_view.h"
#include "view/test_game.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/ui_view_system.h"

namespace shortened_tables_test {

Configurator LoadTables() {
    Configurator tables;
    tables.Load(PackedDataFolder() / "Common.json");
    return tables;
}

// Returns the save of a town at war, with an army and buff cards. The lab and the army both offer a choice of cards.
RunSave PlayHalfAMatch(const MatchSetup& setup, const Configurator& tables) {
    constexpr int HalfAMatch = 6000;
    TestMatch match(setup, {}, tables);
    match.Start();
    Script script(PackedDataFolder() / "scripts/match.txt");
    for (int tick = 0; tick < HalfAMatch; ++tick) {
        script.Run(tick, match);
        match.Run(1);
    }
    auto& commands = match.Need<Commands>();
    auto& requests = match.Need<LevelUpRequests>();
    const auto& army = match.Need<SoldierModel>();
    for (const InGameBuffConfig& card : tables.Get<InGameBuffConfig>()) {
        commands.Send(AddHeroBuff{.id = card.id, .target = army.GetSoldierGroupList().front().Key(), .tag = "flame"});
    }
    for (const char* key : {"food", "wood", "stone", "iron"}) match.Need<ResourceModel>().DebugAddResource(key, 500);
    match.Need<LevelUpController>().AddExp(1000);
    EXPECT_TRUE(requests.OpenLabLevelUpPanel());
    EXPECT_TRUE(requests.OpenSoldierLevelUpPanel());
    match.Run(1);
    requests.PayForTrainSoldier();
    const auto& buildings = match.Need<BuildingController>();
    const auto& terrain = match.Need<MapGrid>().terrain;
    for (int place = 0; place < int(terrain.Values().size()); ++place) {
        if (buildings.GetRemovableNrResource(terrain.TileAt(place)))
            commands.Send(RemoveNaturalResource{.index = terrain.TileAt(place)});
    }
    match.Run(1);
    return match.Save();
}

class ResumedGame : public TestGame {
public:
    ResumedGame(const Configurator& tables, const MatchSetup& setup, const RunSave& save) {
        StartView(app);
        app.Need<Configurator>() = tables;
        app.Need<LoadingManager>().SetPreparedMatch({setup, save});
        app.Need<Scenes>().Load(MatchSceneName);
        Frames(2);
    }

    void OpenEverything() {
        auto& requests = Scene().Need<MatchView>().LevelUps();
        requests.OpenLabLevelUpPanel();
        LookAndClose();
        requests.OpenSoldierLevelUpPanel();
        LookAndClose();
        LookAtBuildingMenu();
        LookAtBuildings();
        LookAtArmy();
        for (const char* button : {"info_btn", "settings_btn"}) {
            Pointers::Execute(PointerEvent::Click, app.Need<Scenes>().Find(button), {});
            LookAndClose();
        }
    }

private:
    Scope& Scene() { return app.Need<Scenes>().Root().GetScope(); }
    Match& GetMatch() { return Scene().Need<HostedMatch>().match; }

    // Long frames, so that every opening or closing panel has finished.
    void Frames(int count) {
        for (int frame = 0; frame < count; ++frame) Frame({}, 0.5);
    }
    void LookAndClose() {
        Frames(2);
        Scene().Need<PanelSystem>().PopPanel();
        Frames(1);
    }

    void LookAtBuildingMenu() {
        const auto panel = Scene().Need<PanelSystem>().Show<BuildingSelectPanel>("building_select_panel");
        if (!panel) return;
        for (const char* category : {"food", "pop", "res", "battle", "business"}) {
            panel->OnCategoryButtonClicked(category);
            for (const BuildingConfig& building :
                 GetMatch().Need<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>()) {
                if (building.category_key != category) continue;
                panel->OnBuildingBtnClicked(nullptr);  // A second tap on the same building would begin to place it.
                panel->OnBuildingBtnClicked(&building);
            }
            Frames(1);
        }
        LookAndClose();
    }

    void LookAtBuildings() {
        std::set<int> seen;
        for (const auto& building : GetMatch().Need<BuildingModel>().GetBuildingList()) {
            if (!seen.insert(building->config_id).second) continue;
            Scene().Get<BuildingSelection>().SelectAt(building->index);
            Frames(1);
            if (const auto view = app.Need<Scenes>().Find<BuildingOperationView>()) view->OnInfoBtnClicked();
            LookAndClose();
        }
    }

    void LookAtArmy() {
        auto& army = GetMatch().Need<SoldierModel>();
        for (const SoldierGroupDao& group : army.GetSoldierGroupList()) ShowBattleGroupDetailView(Scene(), group);
        for (const DefenceTowerDao& tower : army.GetDefenceTowerList()) ShowBattleGroupDetailView(Scene(), tower);
        const auto bond = Scene().Need<UIViewSystem>().ShowUIView<BondTipsView>("bond_tips_view", true);
        if (bond) bond->Init("watch", 3);
        Frames(1);
    }
};

struct Cut {
    std::string name;
    std::function<void(Configurator& tables)> apply;
};

// Shortens each table in up to three ways. Leaves out shortened tables that the game would refuse.
std::vector<Cut> ListCuts(const Configurator& whole) {
    std::vector<Cut> cuts;
    AllRows::ForEach([&]<typename Row>() {
        const size_t count = whole.Get<Row>().Rows().size();
        for (const size_t left : std::set<size_t>{0, count / 2, std::max<size_t>(count, 1) - 1}) {
            const auto apply = [left](Configurator& tables) {
                std::vector<Row> rows = tables.Get<Row>().Rows();
                rows.resize(left);
                tables.Set(std::move(rows));
            };
            Configurator shortened = whole;
            apply(shortened);
            std::vector<WrongCell> refused;
            CheckColumnRelations(shortened, refused);
            if (refused.empty()) cuts.push_back({fmt::format("{} of {} rows in {}", left, count, Row::Table), apply});
        }
    });
    return cuts;
}

TEST(ShortenedTables, APausedRunGoesOnAndEveryPanelOpens) {
    const Configurator whole = LoadTables();
    const MatchSetup setup = NewSetupOnMap(whole, 0);
    const RunSave save = PlayHalfAMatch(setup, whole);
    ResumedGame(whole, setup, save).OpenEverything();

    // Each game gets several shortened tables at once, because a game for every cut would take too long.
    constexpr size_t CutsAtOnce = 6;
    const std::vector<Cut> cuts = ListCuts(whole);
    const size_t games = (cuts.size() + CutsAtOnce - 1) / CutsAtOnce;
    ASSERT_GT(games, 20u);
    for (size_t game = 0; game < games; ++game) {
        Configurator tables = whole;
        std::string names;
        for (size_t place = game; place < cuts.size(); place += games) {
            cuts[place].apply(tables);
            names += cuts[place].name + "\n";
        }
        SCOPED_TRACE(names);
        const ExpectedLog log("");  // The log may report missing rows, but nothing may fail because of them.
        ResumedGame(tables, setup, save).OpenEverything();
        EXPECT_THAT(log.Lines(), testing::Not(testing::Contains(testing::ContainsRegex("failed|absent"))));
    }
}

}  // namespace shortened_tables_test
