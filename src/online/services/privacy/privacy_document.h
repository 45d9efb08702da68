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
    RawJson modalVisible;  // A JSON boolean, or a string such as "true".
    RECORD(PrivacyModalConfig, title, text, agreeButton, exitButton, cancelButton, disagreeButton, warningTitle,
           warningDesc, resetAndExitButton, modalVisible)

    // Whether the player is asked again when the document has changed.
    bool IsVisible() const;
};

// Reads the privacy document.
namespace PrivacyDocument {

// Nullopt if `json` can't be read. Links that begin with "/" are resolved against `server`.
std::optional<AgreementInfo> Parse(std::string_view json, const std::string& server);

// Reads the document's ModalConfig: a JSON object, or a string that contains one. Nullopt if it can't be read.
std::optional<PrivacyModalConfig> ModalConfigOf(const AgreementInfo& document);

// Whether the text is "true", ignoring case and surrounding spaces.
bool ReadsAsTrue(std::string_view text);

}  // namespace PrivacyDocument

// Not used by the game yet. The optional settings of a build's privacy service, from the read-only folder.
struct PrivacyConfig {
    std::string PrivacyDistroId, PrivacyGateWay, GameId;
    RECORD(PrivacyConfig, PrivacyDistroId, PrivacyGateWay, GameId)

    static std::optional<PrivacyConfig> GetConfig(const DataHelper& files);
};
