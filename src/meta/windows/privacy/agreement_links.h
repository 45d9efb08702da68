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

// The markup for a PandrelHyperlinkText, in which each agreement's name is a link. Markup in the text and in the names
// is escaped.
std::string ParseTextToHyperLinkText(std::string_view text, const std::vector<Agreement>& agreements);

// Like ParseTextToHyperLinkText, but links only names within 《》, and only of agreements that need the player's
// consent. Other names within 《》 are logged.
std::string ParseTextToHyperLinkTextOld(std::string_view text, const std::vector<Agreement>& agreements);

// Opens a page of the game's own server in the game, and any other page in the browser.
std::string ProcessLink(std::string link);

// Pages of the game's own server open in the game, others in the browser.
void Open(Scope& app, const std::string& link, WebviewOrientation orientation, bool useHttpDns);

// The page at an address; nullopt unless the server answers with status 200.
Task<std::optional<std::string>> GetHTMLString(Scope& app, std::string address);

}  // namespace AgreementLinks
