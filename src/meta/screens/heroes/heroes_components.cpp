#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/screens/heroes/change_hero_view.h"
#include "meta/screens/heroes/hero_info_view.h"
#include "meta/screens/heroes/hero_skill_item.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/menu_events.h"

void RegisterHeroesScreens(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<ChangeHeroView, HeroInfoView, HeroSkillItem>(components, handlers);
}

void OpenHeroesScreens(Scope& app) {
    auto& views = app.Need<EUIViewManager>();
    MenuBus(app).Listen<CHOOSE_HERO>(views, [&views](ChooseHeroArg& asked) {
        views.Show<ChangeHeroView>("change_hero_view", asked.onConfirm);
        asked.isShown = true;
    });
    MenuBus(app).Listen<SHOW_HERO>(views, [&views](HeroIdArg& asked) {
        views.Show<HeroInfoView>("hero_info_view", asked.heroId);
        asked.isShown = true;
    });
}
