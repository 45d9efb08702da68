#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/named_enum.h"

class Device;

// The client's names of the languages, in the order of ServerLanguage.
ENUM(ClientLanguage, English, Chinese, ChineseTraditional, Japanese, Russian, Korean, Spanish, Portuguese, French,
     German, Indonesian, Polish, FarsiIran, ArabicEgypt, Vietnamese, Thai);
ENUM(ServerLanguage, En, Zh, Zh_Hant, Jp, Ru, Kr, Es, Pt_Br, Fr, De, Id, Po, Fa, Ar, Viet, Thai);

inline ServerLanguage ClientLanguage2ServerLanguage(ClientLanguage language) { return ServerLanguage(language); }

// Finds a language by its name in the client, ignoring case. English if the name is unknown.
ServerLanguage ClientLanguage2ServerLanguage(std::string_view clientLanguage);

namespace LanguageIdTransformer {

// For example "zh-Hans".
std::optional<std::string_view> ClientLanguageToLanguageId(ClientLanguage language);

// The values of Accept-Language: the game's language, then the device's.
std::vector<std::string> AcceptLanguages(std::string_view gameLanguage, const Device& device);

}  // namespace LanguageIdTransformer
