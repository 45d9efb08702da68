#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/screens/players/change_views.h"
#include "meta/screens/players/naming_view.h"

void RegisterPlayersScreens(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<ChangeIconView, ChangeNameView, ChangeSignatureView, NamingView, PlayerIconSelectTab>(components,
                                                                                                      handlers);
}
