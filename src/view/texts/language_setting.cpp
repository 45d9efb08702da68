#include "view/texts/language_setting.h"

#include "engine/device/device.h"
#include "engine/files/preferences.h"
#include "sim/data/localization.h"

namespace {

constexpr std::string_view ChosenLanguageKey = "CHOSEN_LANGUAGE";

}  // namespace

LanguageSetting::LanguageSetting(Scope& app) : _texts(app.Need<Localization>()), _preferences(app.Need<Preferences>()) {
    const std::string ofDevice(app.Need<Device>().Language() == "zh" ? Localization::Chinese : Localization::English);
    _texts.SetLanguage(_preferences.GetString(ChosenLanguageKey, ofDevice));
}

void LanguageSetting::Choose(std::string_view language) {
    _texts.SetLanguage(language);
    _preferences.SetString(ChosenLanguageKey, std::string(language));
}
