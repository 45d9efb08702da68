#pragma once

#include <string>
#include <vector>

#include "engine/ui/core/pointer_handler.h"
#include "engine/ui/text/label.h"

// Opens the links of the label beside it: <link=link_0> the first of its addresses, and so on. Only web pages are
// opened. A tap beside the links is left to what lies around the label, such as the check box of an agreement.
class LabelLinkHandler : public Component, public PointerHandler {
public:
    void SetLinks(std::vector<std::string> links, bool useInAppBrowser);

    bool Takes(PointerEvent event, const PointerData& pointer) const override;
    void OnPointer(PointerEvent event, const PointerData& pointer) override;

private:
    void Created() override;
    const std::string* UrlAt(Vector2 pixel) const;

    Ref<Label> _target;
    std::vector<std::string> _links;
    bool _useInAppBrowser = false;

public:
    RECORD(LabelLinkHandler, _links, _useInAppBrowser)
};
