#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/roads/random_buff_node.h"
#include "meta/roads/random_buff_panel.h"
#include "meta/screens/levels/difficulty_info_view.h"
#include "meta/screens/levels/game_mode_selection_panel.h"
#include "meta/screens/levels/level_selection.h"
#include "meta/screens/levels/level_selection_panel.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/menu_events.h"

void RegisterLevelsScreens(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<DifficultyInfoComponent, DifficultyInfoView, GameModeSelectionPanel, LevelSelection,
                LevelSelectionPanel, RandomBuffNode, RandomBuffPanel>(components, handlers);
}

void OpenLevelsScreens(Scope& app) {
    MenuBus(app).Listen<SHOW_DIFFICULTY>(app, [&app](DifficultyArg& asked) {
        const auto* difficulty = app.Need<Configurator>().Get<DifficultyConfig>().At(asked.difficulty);
        if (!difficulty) return;
        app.Need<EUIViewManager>().Show<DifficultyInfoView>("difficulty_info_view", *difficulty);
        asked.isShown = true;
    });
}
