#include "view/texts/language_setting.h"

#include <algorithm>

#include "engine/device/device.h"
#include "engine/files/preferences.h"
#include "engine/ui/text/text_keys.h"
#include "sim/data/localization.h"

namespace {

constexpr std::string_view ChosenLanguageKey = "CHOSEN_LANGUAGE";

}  // namespace

LanguageSetting::LanguageSetting(Scope& app)
    : _texts(app.Need<Localization>()), _preferences(app.Need<Preferences>()), _labels(app.Get<TextKeys>()) {
    const std::string ofDevice(app.Need<Device>().Language() == "zh" ? Localization::Chinese : Localization::English);
    _texts.SetLanguage(_preferences.GetString(ChosenLanguageKey, ofDevice));
    _labels.lookUp = [&texts = _texts](std::string_view key, const TextKeys::Arguments& arguments) {
        const bool isChineseSentence = std::ranges::any_of(key, [](char byte) { return byte & 0x80; });
        return isChineseSentence ? texts.Translate(key, arguments) : texts.GetLocalizedStr(key, arguments);
    };
}

void LanguageSetting::Choose(std::string_view language) {
    _texts.SetLanguage(language);
    _preferences.SetString(ChosenLanguageKey, std::string(language));
    _labels.languageChanged.Raise();
}
