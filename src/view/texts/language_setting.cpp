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
    : _texts(app.Need<Localization>()),
      _preferences(app.Need<Preferences>()),
      _labels(app.Get<TextKeys>()),
      _ofDevice(app.Need<Device>().Language() == "zh" ? Localization::Chinese : Localization::English) {
    TakeKept();
    _labels.lookUp = [&texts = _texts](std::string_view key, const TextKeys::Arguments& arguments) {
        const bool isChineseSentence = std::ranges::any_of(key, [](char byte) { return byte & 0x80; });
        return isChineseSentence ? texts.Translate(key, arguments) : texts.GetLocalizedStr(key, arguments);
    };
}

void LanguageSetting::TakeKept() { _texts.SetLanguage(_preferences.GetString(ChosenLanguageKey, _ofDevice)); }

void LanguageSetting::ReadAgain() {
    TakeKept();
    _labels.languageChanged.Raise();
}

void LanguageSetting::Choose(std::string_view language) {
    _texts.SetLanguage(language);
    _preferences.SetString(ChosenLanguageKey, std::string(language));
    _labels.languageChanged.Raise();
}

void LanguageSetting::ChooseOther() {
    Choose(_texts.GetLanguage() == Localization::Chinese ? Localization::English : Localization::Chinese);
}
