#pragma once

#include <string>

#include "engine/math/color.h"
#include "engine/math/rect.h"
#include "engine/object/ref.h"
#include "engine/text/named_enum.h"

class Object;

ENUM(WebviewOrientation, None, Portrait, LandscapeLeft);
ENUM(GameOrientation, Portrait, PortraitAuto, LandscapeLeft, LandscapeAuto);

// How a client shows all its pages.
struct WebviewSetting {
    bool OpenPdns = true;      // Hosts are resolved by HTTP-DNS.
    bool IsFullScreen = true;  // Only then are there a toolbar and an orientation.
    bool IsShowToolBar = true;
    Rect Frame;
    ::WebviewOrientation WebviewOrientation = ::WebviewOrientation::None;
    Ref<Object> ReferenceRect;  // An element to follow, in place of the frame.
    bool IsAllowInlinePlay = false, IsAutoPlay = false, IsUseWideViewPort = false;
    bool IsShowSpinnerWhileLoading = true;
    Color BackGroundColor;
    bool IsCalloutEnabled = true;  // The menu of a long press.
    bool IsFade = false;
    std::string UserAgent;  // Follows the view's own.
};

// How a client shows one page, in place of its own settings.
struct OverrideWebviewSetting {
    bool OpenPdns = true;
    ::WebviewOrientation WebviewOrientation = ::WebviewOrientation::None;
    bool IsFade = false;
    bool IsShowToolBar = true;
};
