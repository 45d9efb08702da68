/*
 * Styles the first line of a banner's message and closes the banner after `lifetime` seconds of
 * unscaled time.
 */
#include "view/ui/framework/screens/alert_views.h"

#include <algorithm>

#include "engine/text/rich_text.h"

void CommonAlterView::Init(std::string_view message) {
    // Without a line break, find returns npos, and the minimum makes the whole message the title.
    const size_t titleEnd = std::min(message.find('\n'), message.size());
    const std::string title = Miscs::SetColor(Miscs::SetBold(message.substr(0, titleEnd)), titleFontColor);
    content->SetText(Miscs::SetSize(title, content->FontSize() * titleFontScale).append(message.substr(titleEnd)));
}

void CommonAlterView::OnAwake() {
    GetScope().Need<Tweens>().After(*this, lifetime, [this] { FinishShow(); }).Unscaled();
}
