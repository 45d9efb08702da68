#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/task/task.h"
#include "online/services/start_messages.h"
#include "online/services/web_view/web_view_settings.h"

class Scope;

// What the windows of the privacy document do with the names and addresses of its agreements.
namespace AgreementLinks {

// The text for a PandrelHyperlinkText: each agreement's name in it is a link. Markup that either brings along is shown
// as it stands.
std::string ParseTextToHyperLinkText(std::string_view text, const std::vector<Agreement>& agreements);

// As ParseTextToHyperLinkText, for names within 《》 only, of agreements that the player has accepted. What else stands
// there is logged.
std::string ParseTextToHyperLinkTextOld(std::string_view text, const std::vector<Agreement>& agreements);

// A link without its quotation marks.
std::string ProcessLink(std::string link);

// Pages of the game's own server open in the game, others in the browser.
void Open(Scope& app, const std::string& link, WebviewOrientation orientation, bool useHttpDns);

// The page at an address; nullopt unless the server answers with one.
Task<std::optional<std::string>> GetHTMLString(Scope& app, std::string address);

}  // namespace AgreementLinks
