#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

// Replaces the tags <a href=URL> and <pdlink=URL> by <link="pdlink_N">, which a Label understands.
// Remembers only the links of the last text.
class PandrelLabelTextPreprocessor {
public:
    static constexpr std::string_view PreFix = "pdlink_";

    // If false, <pdlink=x> becomes a link with the text "x" and the address "=".
    bool isIgnoreEqualSign = true;

    std::string PreprocessText(std::string_view text);

    // "" for an empty id, nullopt for an unknown one.
    std::optional<std::string> GetLinkInfoByLinkId(std::string_view id) const;

private:
    // Whether the text already has a link whose id begins with PreFix.
    static bool IsStartWithPex(std::string_view text);
    std::string RemoveTagsAndReturnContent(std::string_view text);
    static std::string RemoveCloseTag(std::string_view text);
    static std::string_view RemoveQuotationmarks(std::string_view text);

    std::map<std::string, std::string, std::less<>> linkDict;  // The address of each link, by the link's id.
};
