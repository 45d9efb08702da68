#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/screens/players/change_views.h"
#include "meta/screens/players/division_info_changed_panel.h"
#include "meta/screens/players/division_info_changed_panel_animation.h"
#include "meta/screens/players/naming_view.h"
#include "meta/screens/players/rank_help_panel.h"
#include "meta/screens/players/rank_reward_panel.h"
#include "meta/screens/players/tab_user_history.h"
#include "meta/screens/players/ui_user_rank_item.h"
#include "meta/screens/players/ui_user_rank_panel.h"
#include "meta/screens/players/user_info_view.h"

void RegisterPlayersScreens(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<ChangeIconView, ChangeNameView, ChangeSignatureView, DivisionInfoChangedPanel,
                DivisionInfoChangedPanelAnimation, DivisionUnit, NamingView, PlayerIconSelectTab, RankHelpPanel,
                RankRewardPanel, RankRewardUnit, TabUserHistory, UIUserRankItem, UIUserRankPanel, UserInfoView>(
        components, handlers);
}
