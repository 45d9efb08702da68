#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/windows/pages/web_page_view.h"

void RegisterPageWindows(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<WebPageView>(components, handlers);
}
