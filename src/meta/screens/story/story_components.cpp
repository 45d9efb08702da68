#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/screens/story/advice_select_panel.h"
#include "meta/screens/story/story_map_panel.h"
#include "meta/screens/story/summary_panel.h"
#include "view/ui/framework/screens/eui_view_manager.h"

void RegisterStoryScreens(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<AdviceSelectPanel, StoryMapArrow, StoryMapNode, StoryMapPanel, SummaryPanel, UIAdviceSelectItem>(
        components, handlers);
}

void OpenStoryScreens(Scope& app) {
    auto& views = app.Need<EUIViewManager>();
    MenuBus(app).Listen<SHOW_STORY_MAP>(views, [&views](StoryMapArg& lesson) {
        views.Show<StoryMapPanel>("story_map_panel", lesson);
        lesson.isShown = true;
    });
}
