#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/core/image.h"
#include "view/ui/framework/screens/panel_base.h"
#include "view/ui/widgets/text/rich_text_helper.h"

// A guide's speech. A tap completes the line or shows the next one.
class GuideDialogPanel : public PanelBase {
public:
    Ref<Label> Text, ContinueText, SkipText;
    Ref<Object> GlobalClickImage;  // Covers the screen to catch taps. Inactive if the words ask for an action.
    Ref<Image> Portrait;

    void Init(std::vector<std::string> keys, bool globalClickClose);  // Pass false if the words ask for an action.
    void OnClick();

    RECORD_OF_BASE(GuideDialogPanel, PanelBase, Text, ContinueText, SkipText, GlobalClickImage, Portrait)
    HANDLERS(GuideDialogPanel, OnClick)

private:
    void OnAwake() override;
    void SetText(size_t index);
    void ShowFinished(bool finished);
    bool IsLessonWaiting() const;

    std::vector<std::string> _sentences;
    size_t _currentIndex = 0;
    Ref<RichTextHelper> _tmpHelper;
    bool _animationFinish = false;
};

// Shows the texts of these keys as the words of a guide. `keys` must not be empty.
void ShowGuideDialogByLocalizationKeys(Scope& scene, const std::vector<std::string>& keys, std::string_view portrait,
                                       bool globalClickClose);
