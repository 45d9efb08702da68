#include "online/platform/kit/languages.h"

#include "engine/device/device.h"
#include "engine/text/numbers.h"

namespace {

// Finds a language by its name. ParseEnum alone would also accept a number.
std::optional<ClientLanguage> ClientLanguageNamed(std::string_view name, LetterCase letterCase) {
    if (int number = 0; TypeParse::TryParse(name, number)) return std::nullopt;
    return ParseEnum<ClientLanguage>(name, letterCase);
}

}  // namespace

ServerLanguage ClientLanguage2ServerLanguage(std::string_view clientLanguage) {
    const auto language = ClientLanguageNamed(clientLanguage, LetterCase::Ignored);
    return ClientLanguage2ServerLanguage(language.value_or(ClientLanguage::English));
}

std::optional<std::string_view> LanguageIdTransformer::ClientLanguageToLanguageId(ClientLanguage language) {
    static constexpr std::string_view Ids[] = {"en", "zh-Hans", "zh-Hant", "ja", "ru",    "ko",    "es", "pt",
                                               "fr", "de",      "id",      "pl", "fa-IR", "ar-EG", "vi", "th"};
    if (size_t(language) >= std::size(Ids)) return std::nullopt;
    return Ids[size_t(language)];
}

std::vector<std::string> LanguageIdTransformer::AcceptLanguages(std::string_view gameLanguage, const Device& device) {
    const std::string region = device.Region().empty() ? "" : "-" + device.Region();
    std::vector<std::string> values;
    const auto language = ClientLanguageNamed(gameLanguage, LetterCase::Matters);
    if (const auto id = language ? ClientLanguageToLanguageId(*language) : std::nullopt) {
        const bool hasRegion = id->size() == std::string_view("fa-IR").size();
        values.push_back(std::string(*id) + (hasRegion ? "" : region));
    }
    values.push_back(device.Language() + region);
    return values;
}
