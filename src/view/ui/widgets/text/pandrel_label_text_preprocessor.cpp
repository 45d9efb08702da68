/*
 * Rewrites link markup in one pass from front to back. TakeLink cuts off one link at a time and
 * copies the text before it, while ReadLink decides whether a link starts at the current place.
 * PreprocessText first checks for ids that clash with generated ones, then replaces the links and
 * fills linkDict, and last removes the closing tags that are left over. The parts of a WrittenLink
 * are views into the caller's text, which must outlive them.
 */
#include "view/ui/widgets/text/pandrel_label_text_preprocessor.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/log.h"

namespace {

constexpr std::string_view TagBlanks = " \t\r\n\f\v";

std::string_view AfterBlanks(std::string_view text) {
    // If there are only blanks, the search gives npos, and the minimum turns that into an empty
    // result instead of an exception.
    return text.substr(std::min(text.find_first_not_of(TagBlanks), text.size()));
}

// A kind of link, written as <NAME = ADDRESS>TEXT.
struct LinkTagForm {
    std::string_view name, kind;
    // If false, "<pdlink x>" is a link too, with an empty equalSign.
    bool needsEqualSign;
};
constexpr LinkTagForm AnchorTag = {"<a href", "a", true}, PlatformLinkTag = {"<pdlink", "pdlink", false},
                      NativeLinkTag = {"<link", "link", true};

struct WrittenLink {
    std::string_view whole, equalSign, address, text;
};

// The link text ends before a line break or before a tag of the same kind, opening or closing. In
// "A <b>B</b></a>" with the kind "a", the tags of b are passed over and the length is 10.
size_t LengthOfLinkText(std::string_view rest, std::string_view kind) {
    for (size_t end = rest.find_first_of("<\n"); end != rest.npos; end = rest.find_first_of("<\n", end + 1)) {
        const std::string_view name = rest.substr(end + 1);
        if (rest[end] == '\n' || name.substr(name.starts_with('/')).starts_with(kind)) return end;
    }
    return rest.size();
}

// Reads the link at the start of `text`. If that link is unfinished and has another '<' in it, sets `skipped` to the
// position of the last one.
std::optional<WrittenLink> ReadLink(std::string_view text, const LinkTagForm& form, size_t& skipped) {
    if (!text.starts_with(form.name)) return {};
    const std::string_view behindName = AfterBlanks(text.substr(form.name.size()));
    const bool hasEqualSign = behindName.starts_with('=');
    if (form.needsEqualSign && !hasEqualSign) return {};

    const std::string_view value = AfterBlanks(behindName.substr(hasEqualSign));
    const std::string_view address = value.substr(0, value.find_first_of(">\n"));
    // The address ends at a line break, but blanks and line breaks may still stand between it and
    // the '>'.
    const std::string_view closing = AfterBlanks(value.substr(address.size()));
    if (!closing.starts_with('>')) {
        // Skips to the last '<', because no earlier tag is closed.
        if (const size_t last = address.rfind('<'); last != address.npos) skipped = text.size() - value.size() + last;
        return {};
    }
    const std::string_view shown = closing.substr(1, LengthOfLinkText(closing.substr(1), form.kind));
    // The whole link ends with its text and leaves out the closing tag. For "<a href=u>Go</a>" it
    // is "<a href=u>Go", and RemoveCloseTag drops the "</a>" later.
    return WrittenLink{text.substr(0, text.size() - closing.size() + 1 + shown.size()),
                       behindName.substr(0, behindName.size() - value.size()),
                       address.substr(0, address.find_last_not_of(TagBlanks) + 1), shown};
}

// Removes the next link and everything before it from `text`. Appends the text before the link to `before`.
std::optional<WrittenLink> TakeLink(std::string_view& text, std::initializer_list<LinkTagForm> forms,
                                    std::string& before) {
    while (!text.empty()) {
        // Searches from 1, so that a '<' that starts no link is passed over and each round
        // shortens the text.
        size_t skipped = std::min(text.find('<', 1), text.size());
        for (const LinkTagForm& form : forms) {
            if (const auto link = ReadLink(text, form, skipped)) {
                text.remove_prefix(link->whole.size());
                return link;
            }
        }
        before += text.substr(0, skipped);
        text.remove_prefix(skipped);
    }
    return {};
}

}  // namespace

std::string PandrelLabelTextPreprocessor::PreprocessText(std::string_view text) {
    // Must come before the rewriting, which itself writes ids with this prefix. A clash is only
    // logged, and the text is still processed.
    if (IsStartWithPex(text))
        LogError("[中台] 文本拓展，linkid不可以pdlink_开头，如<link=pdlink_xx>！可能会造成超链接异常！");
    return RemoveCloseTag(RemoveTagsAndReturnContent(text));
}

std::optional<std::string> PandrelLabelTextPreprocessor::GetLinkInfoByLinkId(std::string_view id) const {
    if (id.empty()) return "";
    const auto link = linkDict.find(id);
    return link == linkDict.end() ? std::nullopt : std::optional(link->second);
}

bool PandrelLabelTextPreprocessor::IsStartWithPex(std::string_view text) {
    std::string passed;
    while (const auto link = TakeLink(text, {NativeLinkTag}, passed)) {
        // Quotes are removed first, so that both <link=pdlink_1> and <link="pdlink_1"> are found.
        if (RemoveQuotationmarks(link->address).starts_with(PreFix)) return true;
    }
    return false;
}

std::string PandrelLabelTextPreprocessor::RemoveTagsAndReturnContent(std::string_view text) {
    linkDict.clear();
    std::map<std::string_view, std::string> firstIds;  // Identical links share an id.
    std::string rewritten;
    while (auto link = TakeLink(text, {AnchorTag, PlatformLinkTag}, rewritten)) {
        if (!isIgnoreEqualSign && link->whole.starts_with(PlatformLinkTag.name)) {
            link->text = link->address;
            link->address = link->equalSign;
        }
        // The number counts repeated links too. If the first two links are identical, both are
        // written with pdlink_0, pdlink_1 is stored but not written, and the next different link
        // gets pdlink_2.
        const std::string id = fmt::format("{}{}", PreFix, linkDict.size());
        linkDict[id] = RemoveQuotationmarks(link->address);
        LogTrace("{}", linkDict[id]);
        rewritten +=
            fmt::format(R"(<link="{}">{}</link>)", firstIds.emplace(link->whole, id).first->second, link->text);
    }
    // The last, unsuccessful TakeLink has already appended the text behind the last link.
    return rewritten;
}

// Each round drops one closing tag or keeps the text up to the next '<'. "Go</link></a> x" becomes
// "Go</link> x". A closing tag without '>' is kept with all that follows.
std::string PandrelLabelTextPreprocessor::RemoveCloseTag(std::string_view text) {
    std::string kept;
    while (!text.empty()) {
        const bool closes = text.starts_with("</a") || text.starts_with("</pdlink");
        const size_t end = closes ? text.find('>') : text.find('<', 1);
        if (end == text.npos) return kept += text;
        if (!closes) kept += text.substr(0, end);
        text.remove_prefix(end + closes);
    }
    return kept;
}

// Removes at most one mark from each end. The two ends are handled separately, so the marks need
// not match.
std::string_view PandrelLabelTextPreprocessor::RemoveQuotationmarks(std::string_view text) {
    constexpr std::string_view Opening[] = {"\"", "'", "“", "‘"}, Closing[] = {"\"", "'", "”", "’"};
    const auto opening = std::ranges::find_if(Opening, [&](std::string_view mark) { return text.starts_with(mark); });
    if (opening != std::end(Opening)) text.remove_prefix(opening->size());
    const auto closing = std::ranges::find_if(Closing, [&](std::string_view mark) { return text.ends_with(mark); });
    if (closing != std::end(Closing)) text.remove_suffix(closing->size());
    return text;
}
