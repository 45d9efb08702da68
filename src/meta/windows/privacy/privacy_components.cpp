/*
 * Registers the three privacy windows with the component types and handlers that the caller passes
 * in.
 */
#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/windows/privacy/agreement_list_window.h"
#include "meta/windows/privacy/privacy_pop_window.h"

void RegisterPrivacyWindows(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<NewPrivacyWindow, PrivacyPopWindow, PrivacySumWindow>(components, handlers);
}
