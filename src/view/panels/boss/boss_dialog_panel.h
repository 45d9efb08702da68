#pragma once

#include <string>
#include <vector>

#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/panel_base.h"

// A boss speaks; each tap shows his next sentence. Not used by the game yet.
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

// Shows the texts of these keys as a boss's words if GuideSystem::CanBossTalk is true.
void ShowBossDialogByLocalizationKeys(Scope& scene, std::vector<std::string> keys);
// Shows the texts even if a lesson forbids bosses to talk.
void ShowGuideBossDialogByLocalizationKeys(Scope& scene, std::vector<std::string> keys);
