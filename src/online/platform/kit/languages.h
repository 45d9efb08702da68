#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/named_enum.h"

class Device;

// The languages as the client names them, in the order of ServerLanguage.
ENUM(ClientLanguage, English, Chinese, ChineseTraditional, Japanese, Russian, Korean, Spanish, Portuguese, French,
     German, Indonesian, Polish, FarsiIran, ArabicEgypt, Vietnamese, Thai);
ENUM(ServerLanguage, En, Zh, Zh_Hant, Jp, Ru, Kr, Es, Pt_Br, Fr, De, Id, Po, Fa, Ar, Viet, Thai);

inline ServerLanguage ClientLanguage2ServerLanguage(ClientLanguage language) { return ServerLanguage(language); }

// The servers' name for a language, by the client's name in any case; English for an unknown one.
ServerLanguage ClientLanguage2ServerLanguage(std::string_view clientLanguage);

namespace LanguageIdTransformer {

// "zh-Hans"
std::optional<std::string_view> ClientLanguageToLanguageId(ClientLanguage language);

// The values of Accept-Language: the game's language where it names a ClientLanguage, then the device's. Each has the
// device's region unless it has one of its own.
std::vector<std::string> AcceptLanguages(std::string_view gameLanguage, const Device& device);

}  // namespace LanguageIdTransformer
