#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/screens/letters/announcement_tab.h"
#include "meta/screens/letters/announcement_view.h"
#include "meta/screens/letters/mail_panel.h"

void RegisterLettersScreens(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<AnnouncementTab, AnnouncementView, MailPanel, MailTab>(components, handlers);
}
