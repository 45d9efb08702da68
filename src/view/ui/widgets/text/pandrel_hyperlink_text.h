#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/core/pointer_handler.h"
#include "engine/ui/text/label.h"

// A label for texts that name agreements. It reports taps on <a href=URL>text</a>.
class PandrelHyperlinkText : public Label, public PointerHandler {
public:
    struct HyperlinkInfo {
        size_t startIndex = 0, endIndex = 0;  // Indices into Parsed().characters.
        std::string linkText, linkUrl;        // As in the markup.
        std::vector<Rect> clickAreas = {};    // One for each line that the link covers, in the element's units.
    };

    PandrelHyperlinkText() { raycastTarget = true; }

    Event<HyperlinkInfo> onHrefClick;

    void SetHyperLinkColorHtml(Color color);

    // The text's links, with up-to-date `clickAreas`.
    const std::vector<HyperlinkInfo>& HrefInfos() const;

    // Replaces the links by colour tags, and remembers the links.
    virtual std::string GetDealedText(std::string_view text) const;

    bool Takes(PointerEvent event, const PointerData& pointer) const override;
    void OnPointer(PointerEvent event, const PointerData& pointer) override;

    RECORD_OF_BASE(PandrelHyperlinkText, Label, onHrefClick)

private:
    std::string Preprocess(const std::string& text) const override { return GetDealedText(text); }
    const HyperlinkInfo* HrefAt(Vector2 pixel) const;

    std::string colorStartStr = "<color=#4376e2>";
    mutable std::vector<HyperlinkInfo> hrefInfos;
};
