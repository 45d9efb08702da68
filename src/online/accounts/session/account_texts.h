#pragma once

#include <string>
#include <string_view>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "online/platform/kit/err.h"
#include "online/platform/kit/languages.h"

class Localization;
struct TextKeys;

using LegacyErrCode = Err;

namespace Accounts {

// Texts for the player about accounts and purchases. For all other texts, use the game's own Localization.
class Localization : public Owner {
public:
    explicit Localization(Scope& app);

    // Returns the game's text for the key. If the game has none, translates the one in account_texts.cpp.
    std::string Text(std::string_view key) const;
    std::string Text(std::string_view key, std::string_view argument) const;  // Replaces {0} by `argument`.

    std::string GetNetLocalization(std::string_view key, std::string_view defaultStr) const;
    std::string GetNetLocalization(std::string_view key, std::string_view language, std::string_view defaultStr) const;
    std::string GetErrorCodeLocalization(LegacyErrCode err, std::string_view defaultStr = "") const;

    std::string CurrentLanguage() const;
    // Takes a name such as "Chinese".
    // If the game lacks the language, uses Chinese on a Chinese device, otherwise English.
    void SetCurrentLanguage(std::string_view language);
    std::string_view GetCultureFromCurrentLanguage() const;

    Event<> OnLocalizeEvent;  // The language has changed.

private:
    ::Localization& _texts;
    TextKeys& _labels;
    const Device& _device;
};

}  // namespace Accounts
