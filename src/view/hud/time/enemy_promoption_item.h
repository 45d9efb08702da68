#pragma once

#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/ui_animation.h"

struct EnemyPromptArg;

// The line that counts down to the next wave, and says when it sets out.
class EnemyPromoptionItem : public Component {
public:
    Ref<Label> text;
    Ref<UIAnimation> uiAnim;

    void ShowHide(bool show);

    RECORD(EnemyPromoptionItem, text, uiAnim)

private:
    void Created() override;
    void OnPrompt(const EnemyPromptArg& prompt);
};
