#pragma once

#include <string>

#include "engine/containers/ordered_map.h"
#include "engine/record/record.h"
#include "online/platform/kit/net_localization.h"

// A text with a field for each language.
struct LocalizaitonTerm {
    std::string Key, English, ChineseTraditional, Chinese, Japanese, Korean, Spanish, German, Portuguese, French,
        Russian, Polish, FarsiIran, ArabicEgypt, Thai, Vietnamese;

    // Takes the other term's texts, except empty ones.
    LocalizaitonTerm& Merge(const LocalizaitonTerm& term);

    RECORD(LocalizaitonTerm, Key, English, ChineseTraditional, Chinese, Japanese, Korean, Spanish, German, Portuguese,
           French, Russian, Polish, FarsiIran, ArabicEgypt, Thai, Vietnamese)
};

// Texts from an optional CSV file, which has a row for each key and a column for each language.
class VantorSimpleLocalization : public ILocalization {
public:
    std::string GetNetLocalization(std::string_view key, std::string_view language,
                                   std::string_view defaultStr) const override;
    std::string GetErrorCodeLocalization(Err err, std::string_view defaultStr) const override;
    bool Import_CSV(std::string_view content, LocalizationUpdateMode mode) override;

private:
    OrderedMap<std::string, LocalizaitonTerm> termDictionary;
};
