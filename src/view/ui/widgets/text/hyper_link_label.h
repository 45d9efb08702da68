/*
 * Declares a label that runs its text through a PandrelLabelTextPreprocessor and later asks the
 * same object for the address behind a tapped link.
 */
#pragma once

#include <string>

#include "engine/ui/core/pointer_handler.h"
#include "engine/ui/text/label.h"
#include "view/ui/widgets/text/pandrel_label_text_preprocessor.h"

// A label for announcements and mails. It reports taps on its links.
class HyperLinkLabel : public Label, public PointerHandler {
public:
    struct HyperlinkInfoLabel {
        std::string linkText, linkUrl;
    };

    HyperLinkLabel();

    Event<HyperlinkInfoLabel> onHyperLinkClick;
    void AddHyperLinkClickListener(const Owner& owner, Event<HyperlinkInfoLabel>::Callback handler);

    bool Takes(PointerEvent event, const PointerData& pointer) const override;
    void OnPointer(PointerEvent event, const PointerData& pointer) override;

    RECORD_OF_BASE(HyperLinkLabel, Label, onHyperLinkClick)

private:
    std::string Preprocess(const std::string& text) const override { return _preprocessor.PreprocessText(text); }

    // Mutable because Preprocess is const, yet each run refills the table of addresses that
    // OnPointer reads.
    mutable PandrelLabelTextPreprocessor _preprocessor;
};
