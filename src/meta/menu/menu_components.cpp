#include "engine/template/register_all.h"
#include "meta/menu/box_opener.h"
#include "meta/menu/external_settings_panel.h"
#include "meta/menu/main_page_panel.h"
#include "meta/menu/menu_guide.h"
#include "meta/menu/menu_hall.h"
#include "meta/menu/menu_pages.h"
#include "meta/menu/menu_visit.h"
#include "meta/menu/red_point.h"
#include "meta/meta_components.h"

void RegisterMenu(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<BattlePassPlate, BoxOpener, EndlessSign, ExternalSettingsPanel, LevelPlate, MainPagePanel, MenuGuide,
                MenuHall, MenuPages, MenuVisit, PageButton, RedPoint, StartSign>(components, handlers);
}
