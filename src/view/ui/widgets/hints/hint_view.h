#pragma once

#include <string_view>

#include "engine/ui/text/text_keys.h"

class Scope;

// Lines of text over the picture, which disappear by themselves. Any scope works; without a canvas nothing is shown.
namespace HintView {

// Tells the player why something is impossible. `key` is the key of a text, or a Chinese sentence of the code.
void ShowHint(Scope& scope, std::string_view key, const TextKeys::Arguments& arguments = {});

// Shows a finished text, with its markup.
void ShowHintText(Scope& scope, std::string_view text);

// Shows a line that crosses the screen once, behind the other elements; not while the match catches up. Markup works
// here, too, so players' texts must have gone through Miscs::EscapeMarkup.
void ShowBullet(Scope& scope, std::string_view text);

// From now on, hints explain why a control cannot be pressed, and why a call of the backend has failed.
void ShowRefusals(Scope& app);

}  // namespace HintView
