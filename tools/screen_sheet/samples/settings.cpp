#include "meta/menu/external_settings_panel.h"
#include "screen_sheet/samples/sample_lists.h"

namespace {

// Also shows the buttons that open the privacy terms and upload a saved run.
void ShowAllButtons(Object& page) {
    const auto settings = page.Get<ExternalSettingsPanel>();
    settings->privacy->SetActive(true);
    settings->upload->SetActive(true);
}

}  // namespace

SampleList SettingsSamples() { return {{"system_settings_panel", ShowAllButtons}}; }
