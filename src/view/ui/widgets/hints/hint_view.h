#pragma once

#include <string_view>

#include "engine/ui/text/text_keys.h"

class Scope;

// Lines of text that disappear by themselves.
namespace HintView {

// `key` is the key of a text, or a Chinese sentence, which is then translated.
void ShowHint(Scope& scope, std::string_view key, const TextKeys::Arguments& arguments = {});

// Shows a text that is already translated. It can contain markup.
void ShowHintText(Scope& scope, std::string_view text);

// Shows a line that crosses the screen once. Escape players' texts with Miscs::EscapeMarkup.
void ShowBullet(Scope& scope, std::string_view text);

// From now on, shows the texts of UiFeedback::refusal and ServerUtils::OnHint as hints. Also tells the player if a task
// that nothing awaits fails because of the disk.
void ShowRefusals(Scope& app);

}  // namespace HintView
