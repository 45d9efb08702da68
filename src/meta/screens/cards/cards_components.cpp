/*
 * Registers the components of the card screens, and opens the right view when SHOW_CARD is asked
 * on the menu bus. A request with a cell gets the select view, and one without a cell gets the
 * detail view. A tap in the select view asks again without a cell, and so leads to the details.
 */
#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/screens/cards/card_upgrade_result_view.h"
#include "meta/screens/cards/preset_card_detail_view.h"
#include "meta/screens/cards/preset_card_select_view.h"
#include "meta/screens/cards/preset_card_upgrade_view_animation.h"
#include "meta/screens/cards/preset_edit_panel.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/menu_events.h"

void RegisterCardsScreens(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<CardUpgradeResultView, PresetCardDetailView, PresetCardSelectView, PresetCardUpgradeViewAnimation,
                PresetDockerBtn, PresetEditPanel, UpgradableCardView>(components, handlers);
}

void OpenCardsScreens(Scope& app) {
    auto& views = app.Need<EUIViewManager>();
    MenuBus(app).Listen<SHOW_CARD>(views, [&views](ShowCardArg& asked) {
        // Written to the shared argument, where the asker can read that the request was answered.
        asked.isShown = true;
        if (asked.cell)
            views.ShowUIView<PresetCardSelectView>("preset_card_selected_view")->Init(asked.cell, asked.card);
        else
            views.ShowUIView<PresetCardDetailView>("preset_card_detail_view")->Init(asked.card);
    });
}
