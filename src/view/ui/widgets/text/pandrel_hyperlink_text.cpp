/*
 * Turns anchors in the text into coloured text and makes them clickable. GetDealedText rewrites
 * the markup and stores each link's character range in hrefInfos. HrefInfos later turns these
 * ranges into rectangles by the current layout, and HrefAt tests the pointer against them.
 */
#include "view/ui/widgets/text/pandrel_hyperlink_text.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/text/rich_text.h"

void PandrelHyperlinkText::SetHyperLinkColorHtml(Color color) {
    // GetDealedText writes this tag into the text itself, so a new colour shows only after the
    // text is processed again.
    colorStartStr = fmt::format("<color={}>", Miscs::ToHtmlRgb(color));
    Reshape();
}

const std::vector<PandrelHyperlinkText::HyperlinkInfo>& PandrelHyperlinkText::HrefInfos() const {
    const TextLayout& layout = Layout();
    const Vector2 origin = LayoutOrigin();
    for (HyperlinkInfo& link : hrefInfos) {
        // The areas are rebuilt on each call, because the layout may have changed since the last
        // one.
        link.clickAreas.clear();
        layout.ForEachArea(link.startIndex, link.endIndex, [&](const Rect& area) {
            link.clickAreas.push_back(Rect::Between(origin + area.Min(), origin + area.Max()));
        });
    }
    return hrefInfos;
}

std::string PandrelHyperlinkText::GetDealedText(std::string_view text) const {
    constexpr std::string_view Opening = "<a href=", Closing = "</a>";
    // Counts characters without markup, since the link indices refer to parsed characters and not
    // to bytes.
    const auto shownLength = [&](std::string_view piece) {
        return ParseMarkup(piece, GetScope().Need<Theme>()).characters.size();
    };
    hrefInfos.clear();
    std::string dealt;
    size_t cursor = 0, shown = 0;
    for (size_t start = text.find(Opening); start != text.npos;
         start = text.find(Opening, std::max(start + 1, cursor))) {
        const size_t url = start + Opening.size(), urlEnd = text.find_first_of("> \t\r\n\f\v", url);
        // An anchor with an empty address or a blank behind it stays in the text as written.
        if (urlEnd == url || urlEnd == text.npos || text[urlEnd] != '>') continue;
        const size_t end = text.find(Closing, urlEnd);
        // Without a closing tag from here on, no later anchor can be complete either.
        if (end == text.npos) break;

        const std::string_view leadIn = text.substr(cursor, start - cursor),
                               linkText = text.substr(urlEnd + 1, end - urlEnd - 1);
        dealt += fmt::format("{}{}{}</color>", leadIn, colorStartStr, linkText);
        // For "See <a href=u>terms</a>", the lead-in has 4 characters and the link text 5, so the
        // link covers indices 4 up to, but not including, 9.
        const size_t first = shown + shownLength(leadIn);
        shown = first + shownLength(linkText);
        hrefInfos.push_back({first, shown, std::string(linkText), std::string(text.substr(url, urlEnd - url))});
        cursor = end + Closing.size();
    }
    return dealt += text.substr(cursor);
}

bool PandrelHyperlinkText::Takes(PointerEvent event, const PointerData& pointer) const {
    return event == PointerEvent::Click && HrefAt(pointer.position);
}

void PandrelHyperlinkText::OnPointer(PointerEvent, const PointerData& pointer) {
    // A copy, because a listener may set another text.
    if (const HyperlinkInfo* link = HrefAt(pointer.position)) onHrefClick.Raise(HyperlinkInfo(*link));
}

// The result points into hrefInfos, so it is valid only until the text is processed again.
const PandrelHyperlinkText::HyperlinkInfo* PandrelHyperlinkText::HrefAt(Vector2 pixel) const {
    const Vector2 point = GetRectTransform().FromScreen(pixel);
    for (const HyperlinkInfo& link : HrefInfos()) {
        if (std::ranges::any_of(link.clickAreas, [&](const Rect& area) { return area.Contains(point); })) return &link;
    }
    return nullptr;
}
