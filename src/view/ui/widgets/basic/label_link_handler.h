#pragma once

#include <string>
#include <vector>

#include "engine/ui/core/pointer_handler.h"
#include "engine/ui/text/label.h"

// Opens a web page when the player taps a link in its label. <link=link_0> opens the first page of SetLinks.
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
