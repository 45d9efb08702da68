#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "online/services/start_messages.h"

class DataHelper;

// The texts of the window that asks for consent.
struct PrivacyModalConfig {
    std::string title, text, agreeButton, exitButton, cancelButton, disagreeButton;
    std::string warningTitle, warningDesc, resetAndExitButton;
    RawJson modalVisible;  // A flag, or its text.
    RECORD(PrivacyModalConfig, title, text, agreeButton, exitButton, cancelButton, disagreeButton, warningTitle,
           warningDesc, resetAndExitButton, modalVisible)

    // Whether a changed document is put before the player again.
    bool IsVisible() const;
};

// The privacy document as the platform's side and the cache have it: flags may be texts, and the id a number.
namespace PrivacyDocument {

// Nullopt unless it is a JSON object. Links that are paths lead to `server`.
std::optional<AgreementInfo> Parse(std::string_view json, const std::string& server);

// Nullopt when it has no readable one. It may be an object, or the text of one.
std::optional<PrivacyModalConfig> ModalConfigOf(const AgreementInfo& document);

// "true" in any case, also between blanks.
bool ReadsAsTrue(std::string_view text);

}  // namespace PrivacyDocument

// What a build may say about its privacy service, in the read-only folder.
struct PrivacyConfig {
    std::string PrivacyDistroId, PrivacyGateWay, GameId;
    RECORD(PrivacyConfig, PrivacyDistroId, PrivacyGateWay, GameId)

    static std::optional<PrivacyConfig> GetConfig(const DataHelper& files);
};
