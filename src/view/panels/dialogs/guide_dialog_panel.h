#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/core/image.h"
#include "view/ui/framework/screens/panel_base.h"
#include "view/ui/widgets/text/rich_text_helper.h"

// The guide speaks, one line after the other, letter by letter. A tap shows the whole line, or the next one. Where the
// words ask for something, a tap beside them also does that, and a lesson keeps them until it is done.
class GuideDialogPanel : public PanelBase {
public:
    Ref<Label> Text, ContinueText, SkipText;
    Ref<Object> GlobalClickImage;  // Catches taps beside the bubble.
    Ref<Image> Portrait;

    void Init(std::vector<std::string> keys, bool globalClickClose);  // False for words that ask for something.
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

// Lets a guide say the texts of these keys, of which there is at least one.
void ShowGuideDialogByLocalizationKeys(Scope& scene, const std::vector<std::string>& keys, std::string_view portrait,
                                       bool globalClickClose);
