#pragma once

#include <string>
#include <string_view>

#include "engine/base/scope.h"

class Localization;
class Preferences;
struct TextKeys;

// The language of the app's texts: that of the device until the player chooses one, which is then kept.
// Labels get the texts of their keys through it, and follow the choice.
class LanguageSetting {
public:
    explicit LanguageSetting(Scope& app);

    // Localization::Chinese or Localization::English.
    void Choose(std::string_view language);
    void ChooseOther();

    // After the preferences have been read again.
    void ReadAgain();

private:
    void TakeKept();

    Localization& _texts;
    Preferences& _preferences;
    TextKeys& _labels;
    const std::string _ofDevice;
};
