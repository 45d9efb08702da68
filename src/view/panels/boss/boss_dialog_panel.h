#pragma once

#include <string>
#include <vector>

#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/panel_base.h"

// Not used by the game yet.
// A boss speaks, one line after the other. A tap asks for the next.
class BossDialogPanel : public PanelBase {
public:
    Ref<Label> text;

    void Init(std::vector<std::string> sentenceKeys);
    void OnTap();

    RECORD_OF_BASE(BossDialogPanel, PanelBase, text)
    HANDLERS(BossDialogPanel, OnTap)

private:
    std::vector<std::string> sentences;
    size_t currentIndex = 0;
};

// Lets a boss say the texts of these keys. Only ShowGuideBossDialogByLocalizationKeys does so where a lesson lets no
// boss talk.
void ShowBossDialogByLocalizationKeys(Scope& scene, std::vector<std::string> keys);
void ShowGuideBossDialogByLocalizationKeys(Scope& scene, std::vector<std::string> keys);
