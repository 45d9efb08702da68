#pragma once

#include <string>

#include "engine/math/color.h"
#include "engine/math/rect.h"
#include "engine/object/ref.h"
#include "engine/text/named_enum.h"

class Object;

ENUM(WebviewOrientation, None, Portrait, LandscapeLeft);
ENUM(GameOrientation, Portrait, PortraitAuto, LandscapeLeft, LandscapeAuto);

struct WebviewSetting {
    bool OpenPdns = true;      // Asks the view to use HTTP-DNS.
    bool IsFullScreen = true;  // If not, there is no toolbar, and WebviewOrientation is ignored.
    bool IsShowToolBar = true;
    Rect Frame;
    ::WebviewOrientation WebviewOrientation = ::WebviewOrientation::None;
    Ref<Object> ReferenceRect;  // An element to follow, instead of `Frame`.
    bool IsAllowInlinePlay = false, IsAutoPlay = false, IsUseWideViewPort = false;
    bool IsShowSpinnerWhileLoading = true;
    Color BackGroundColor;
    bool IsCalloutEnabled = true;  // The menu after a long press.
    bool IsFade = false;
    std::string UserAgent;  // Appended to the view's own.
};

// Settings for one page, which replace the client's.
struct OverrideWebviewSetting {
    bool OpenPdns = true;
    ::WebviewOrientation WebviewOrientation = ::WebviewOrientation::None;
    bool IsFade = false;
    bool IsShowToolBar = true;
};
