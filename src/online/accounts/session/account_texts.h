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

// What the accounts tell the player, by keys such as "cloudsave/login_success". The game's texts may have a sentence
// under the key; else it is the default, translated. Languages go by the names of ClientLanguage: "Chinese".
// New code outside the accounts asks the game's own (sim/data/localization.h).
class Localization : public Owner {
public:
    explicit Localization(Scope& app);

    // With the key's default from the table in account_texts.cpp, or the key itself without a default.
    std::string Text(std::string_view key) const;
    std::string Text(std::string_view key, std::string_view argument) const;  // In the place of its {0}.

    std::string GetNetLocalization(std::string_view key, std::string_view defaultStr) const;
    std::string GetNetLocalization(std::string_view key, std::string_view language, std::string_view defaultStr) const;
    std::string GetErrorCodeLocalization(LegacyErrCode err, std::string_view defaultStr = "") const;

    std::string CurrentLanguage() const;
    void SetCurrentLanguage(std::string_view language);  // The device's, for one that the game does not have.
    std::string_view GetCultureFromCurrentLanguage() const;

    Event<> OnLocalizeEvent;  // The language has changed.

private:
    ::Localization& _texts;
    TextKeys& _labels;
    const Device& _device;
};

}  // namespace Accounts
