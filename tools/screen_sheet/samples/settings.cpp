#include "meta/menu/external_settings_panel.h"
#include "screen_sheet/samples/sample_lists.h"

namespace {

// Also shows the buttons that only appear if there are terms to read, or a server to which towns can be sent.
void ShowAllButtons(Object& page) {
    const auto settings = page.Get<ExternalSettingsPanel>();
    settings->privacy->SetActive(true);
    settings->upload->SetActive(true);
}

}  // namespace

SampleList SettingsSamples() { return {{"system_settings_panel", ShowAllButtons}}; }
