#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/screens/mall/box_ratio_view.h"
#include "meta/screens/mall/gift_code_view.h"
#include "meta/screens/mall/help_view_animation.h"
#include "meta/screens/mall/mall_item_info_view.h"
#include "meta/screens/mall/mall_panel.h"
#include "meta/screens/mall/questionnaire_view.h"
#include "meta/screens/mall/recharge_item.h"
#include "meta/screens/mall/user_help_view.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/menu_news.h"

void RegisterMallScreens(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<BoxRatioView, CardPackInfoView, GiftCodeView, HelpViewAnimation, MallItem, MallItemInfoView, MallPanel,
                QuestionnaireView, RechargeItem, UIUserHelpView>(components, handlers);
}

void OpenMallScreens(Scope& app) {
    auto& views = app.Need<EUIViewManager>();
    MenuBus(app).Listen<SHOW_QUESTIONNAIRE>(views, [&views](QuestionnaireArg& asked) {
        views.Show<QuestionnaireView>("questionnaire_view", asked.url);
        asked.isShown = true;
    });
}
