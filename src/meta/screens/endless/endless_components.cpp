#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/screens/endless/endless_panel.h"
#include "meta/screens/endless/endless_reward_detail_view.h"
#include "meta/screens/endless/endless_view.h"

void RegisterEndlessScreens(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<EndlessPanel, EndlessRewardDetailView, EndlessView>(components, handlers);
}
