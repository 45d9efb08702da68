#pragma once

#include <string>
#include <string_view>

#include "engine/base/scope.h"

class Localization;
class Preferences;
struct TextKeys;

// The language of the app's texts. By default Chinese on a Chinese device, otherwise English.
class LanguageSetting {
public:
    explicit LanguageSetting(Scope& app);

    // `language` is Localization::Chinese or Localization::English.
    void Choose(std::string_view language);
    void ChooseOther();

    // Call this after the preferences have been read again.
    void ReadAgain();

private:
    void TakeKept();

    Localization& _texts;
    Preferences& _preferences;
    TextKeys& _labels;
    const std::string _ofDevice;
};
