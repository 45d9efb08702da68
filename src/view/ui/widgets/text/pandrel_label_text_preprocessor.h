#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

// Turns the links of announcements and mails, <a href=URL> and <pdlink=URL>, into a label's own <link="pdlink_0">, and
// remembers the addresses of the last text. Such texts come from outside, so every step takes linear time.
class PandrelLabelTextPreprocessor {
public:
    static constexpr std::string_view PreFix = "pdlink_";

    // If false, the "=" of <pdlink=x> counts as its address, and x as its text.
    bool isIgnoreEqualSign = true;

    std::string PreprocessText(std::string_view text);

    // "" for an empty id, nullopt for an unknown one.
    std::optional<std::string> GetLinkInfoByLinkId(std::string_view id) const;

private:
    // Whether the text has a link with an id like ours, which a tap could confuse with ours.
    static bool IsStartWithPex(std::string_view text);
    std::string RemoveTagsAndReturnContent(std::string_view text);
    static std::string RemoveCloseTag(std::string_view text);
    static std::string_view RemoveQuotationmarks(std::string_view text);

    std::map<std::string, std::string, std::less<>> linkDict;  // The addresses by their ids.
};
