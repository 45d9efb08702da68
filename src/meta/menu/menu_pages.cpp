#include "meta/menu/menu_pages.h"

#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/menu_events.h"

namespace {

struct Page {
    DockerBtnActionType action;
    const char* key;
};
constexpr Page Pages[] = {{DockerBtnActionType::Achievement, "achievement_panel"}};

}  // namespace

MenuPages::MenuPages(Scope& app) {
    MenuBus(app).Listen<OPEN_MENU_PAGE>(*this, [&app](MenuPageArg& asked) {
        for (const Page& page : Pages) {
            if (page.action != asked.page) continue;
            app.Need<EUIViewManager>().Show<EUIBasePanel>(page.key);
            asked.isShown = true;
        }
    });
}
