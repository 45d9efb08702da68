#include "meta/windows/realname/vantor_simple_localization.h"

#include <utility>

#include "engine/record/csv_serializer.h"
#include "engine/text/strings.h"

LocalizaitonTerm& LocalizaitonTerm::Merge(const LocalizaitonTerm& term) {
    const std::string key = Key;
    ForEachField<LocalizaitonTerm>([&](auto field) {
        if (!Miscs::Trim(field.Of(term)).empty()) field.Of(*this) = field.Of(term);
    });
    Key = key;
    return *this;
}

std::string VantorSimpleLocalization::GetNetLocalization(std::string_view key, std::string_view language,
                                                         std::string_view defaultStr) const {
    const std::string_view column = Miscs::Trim(language).empty() ? "Chinese" : language;
    std::string text;
    if (const LocalizaitonTerm* term = termDictionary.Find(key)) {
        ForEachField<LocalizaitonTerm>([&](auto field) {
            if (column == field.name) text = field.Of(*term);
        });
    }
    return text.empty() ? std::string(defaultStr) : text;
}

std::string VantorSimpleLocalization::GetErrorCodeLocalization(Err err, std::string_view defaultStr) const {
    const std::string text = GetNetLocalization("Err/" + std::string(EnumName(err)), "", defaultStr);
    return text.empty() ? ErrCodeLocalize::GetMessage(err) : text;
}

bool VantorSimpleLocalization::Import_CSV(std::string_view content, LocalizationUpdateMode mode) {
    if (mode == LocalizationUpdateMode::None) return true;
    if (mode == LocalizationUpdateMode::Replace) termDictionary.Clear();
    for (LocalizaitonTerm& term : CSVSerializer::Deserialize<LocalizaitonTerm>(content)) {
        LocalizaitonTerm* known = termDictionary.Find(term.Key);
        if (known && mode == LocalizationUpdateMode::Merge) {
            known->Merge(term);
        } else {
            termDictionary[term.Key] = std::move(term);
        }
    }
    return true;
}
