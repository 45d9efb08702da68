#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/screens/letters/announcement_tab.h"
#include "meta/screens/letters/announcement_view.h"

void RegisterLettersScreens(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<AnnouncementTab, AnnouncementView>(components, handlers);
}
