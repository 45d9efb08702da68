#pragma once

#include <string_view>

#include "engine/ui/text/text_keys.h"

class Scope;

// Lines that show over whatever is open, and go by themselves. Any scope will do; without a canvas nothing is shown.
namespace HintView {

// Why something cannot be done: the key of a text, or a sentence that stands in the code in Chinese.
void ShowHint(Scope& scope, std::string_view key, const TextKeys::Arguments& arguments = {});

// Shows a text that is composed already. Markup counts.
void ShowHintText(Scope& scope, std::string_view text);

// Crosses the screen once, but not while missed frames are caught up. Markup counts here too: what a player typed must
// have gone through Miscs::EscapeMarkup.
void ShowBullet(Scope& scope, std::string_view text);

// From now on a control that cannot be pressed says why in a hint, and so does a call of the backend that fails.
void ShowRefusals(Scope& app);

}  // namespace HintView
