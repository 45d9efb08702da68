#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/task/task.h"
#include "online/services/start_messages.h"
#include "online/services/web_view/web_view_settings.h"

class Scope;

namespace AgreementLinks {

// Markup for a PandrelHyperlinkText. Each agreement's name becomes a link. Markup in the text is escaped.
std::string ParseTextToHyperLinkText(std::string_view text, const std::vector<Agreement>& agreements);

// Like ParseTextToHyperLinkText, but links only names in 《》 whose agreement needs the player's consent.
std::string ParseTextToHyperLinkTextOld(std::string_view text, const std::vector<Agreement>& agreements);

// Returns the link without quotation marks.
std::string ProcessLink(std::string link);

// Pages of the game's own server open in the game, others in the browser.
void Open(Scope& app, const std::string& link, WebviewOrientation orientation, bool useHttpDns);

// The page at an address; nullopt unless the server answers with status 200.
Task<std::optional<std::string>> GetHTMLString(Scope& app, std::string address);

}  // namespace AgreementLinks
