#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "online/services/start_messages.h"

class DataHelper;

// The texts of the consent window.
struct PrivacyModalConfig {
    std::string title, text, agreeButton, exitButton, cancelButton, disagreeButton;
    std::string warningTitle, warningDesc, resetAndExitButton;
    RawJson modalVisible;  // A boolean or its text.
    RECORD(PrivacyModalConfig, title, text, agreeButton, exitButton, cancelButton, disagreeButton, warningTitle,
           warningDesc, resetAndExitButton, modalVisible)

    // Whether the player is asked again when the document has changed.
    bool IsVisible() const;
};

// The privacy document from the platform's side or the cache. Its flags can be texts, and its id a number.
namespace PrivacyDocument {

// Nullopt if it is not a JSON object. Relative links are resolved against `server`.
std::optional<AgreementInfo> Parse(std::string_view json, const std::string& server);

// Nullopt if it is missing or unreadable. It can be a JSON object or a string that contains one.
std::optional<PrivacyModalConfig> ModalConfigOf(const AgreementInfo& document);

// Whether the text is "true", ignoring case and surrounding spaces.
bool ReadsAsTrue(std::string_view text);

}  // namespace PrivacyDocument

// The optional settings of a build's privacy service, from the read-only folder.
struct PrivacyConfig {
    std::string PrivacyDistroId, PrivacyGateWay, GameId;
    RECORD(PrivacyConfig, PrivacyDistroId, PrivacyGateWay, GameId)

    static std::optional<PrivacyConfig> GetConfig(const DataHelper& files);
};
