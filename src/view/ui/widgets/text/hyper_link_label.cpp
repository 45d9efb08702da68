/*
 * Turns a click on a link into an onHyperLinkClick event. Takes and OnPointer both look the link
 * up by the pointer's position, so nothing is kept between them.
 */
#include "view/ui/widgets/text/hyper_link_label.h"

#include <utility>

#include "engine/base/log.h"
#include "engine/text/utf8.h"

HyperLinkLabel::HyperLinkLabel() {
    raycastTarget = true;
    _linkColor = "link";
}

void HyperLinkLabel::AddHyperLinkClickListener(const Owner& owner, Event<HyperlinkInfoLabel>::Callback handler) {
    onHyperLinkClick.Listen(owner, std::move(handler));
}

bool HyperLinkLabel::Takes(PointerEvent event, const PointerData& pointer) const {
    return event == PointerEvent::Click && LinkAt(pointer.position);
}

void HyperLinkLabel::OnPointer(PointerEvent, const PointerData& pointer) {
    const MarkedText::Link* link = LinkAt(pointer.position);
    if (!link) return;
    HyperlinkInfoLabel tapped{EncodeUtf8(Parsed().characters.substr(link->first, link->end - link->first)), link->id};
    // Ids such as "pdlink_0" only stand for an address that the preprocessor keeps. Any other id
    // is passed on as the url itself.
    if (link->id.starts_with(PandrelLabelTextPreprocessor::PreFix))
        tapped.linkUrl = _preprocessor.GetLinkInfoByLinkId(link->id).value_or("");
    LogTrace("[中台]parse hyper linkUrl :{} linkText:{}", tapped.linkUrl, tapped.linkText);
    onHyperLinkClick.Raise(tapped);
}
