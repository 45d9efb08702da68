// The settings, position and orientation of the pages.

#include "engine/base/log.h"
#include "engine/task/main_thread.h"
#include "online/services/web_view/web_view_client.h"

namespace {

constexpr std::string_view ToolbarNeedsFullScreen = "Error,ToolBar Only Show in FullScreen Mode";

// Relies on the order of GameOrientation: both portrait values come before LandscapeLeft, and
// LandscapeAuto comes after it. A new value must go on the right side of LandscapeLeft.
bool IsLandscapeGame(GameOrientation game) { return game >= GameOrientation::LandscapeLeft; }

}  // namespace

// The width is the long side even for a portrait game, because FitToScreen swaps the two itself.
// Call this before a full-screen page opens, since both lengths start at 0 and the page's frame is
// made from them.
void WebViewClient::SetGameOrientationAndSize(GameOrientation orientation, int width, int height) {
    _gameOrientation = orientation;
    _gameWidth = width;
    _gameHeight = height;
    Log(fmt::format("The game is {}, {} x {}", EnumName(orientation), width, height));
}

bool WebViewClient::IsLandscape(ScreenOrientation orientation) const {
    // AutoRotation names no side, so the current shape of the screen decides. A square screen
    // counts as portrait.
    if (orientation == ScreenOrientation::AutoRotation) return _host.ScreenSize().x > _host.ScreenSize().y;
    return orientation == ScreenOrientation::LandscapeLeft || orientation == ScreenOrientation::LandscapeRight;
}

bool WebViewClient::IsTheSameOrientatio(ScreenOrientation screen, GameOrientation game) const {
    return IsLandscape(screen) == IsLandscapeGame(game);
}

void WebViewClient::ApplySettings(WebView& view) const {
    view.showToolbar = _setting.IsShowToolBar && _setting.IsFullScreen;
    if (!_setting.IsFullScreen) {
        if (_setting.IsShowToolBar) LogError("{}", ToolbarNeedsFullScreen);
        // The element wins if both are set, and the frame is then not even looked at.
        if (_setting.ReferenceRect) {
            view.referenceRect = _setting.ReferenceRect;
        } else {
            if (_setting.Frame == Rect()) LogError("A page that is not full screen has neither an element nor a frame");
            view.frame = _setting.Frame;
        }
    }
    view.useWideViewPort = _setting.IsUseWideViewPort;
    view.showSpinnerWhileLoading = _setting.IsShowSpinnerWhileLoading;
    view.backgroundColor = _setting.BackGroundColor;
    // This appends, so a second call on the same view would add the text twice.
    view.userAgent += _setting.UserAgent;
    view.calloutEnabled = _setting.IsCalloutEnabled;
}

void WebViewClient::AttachSettingOverride(const Override& override) {
    // An override replaces the orientation even if its own is None; the client's setting is not
    // used as a fallback then. The view must already exist, because its frame is set here.
    if (_setting.IsFullScreen) FitToScreen(override ? override->WebviewOrientation : _setting.WebviewOrientation);
    if (!override) return;
    _host.useHttpDns = override->OpenPdns;
    _view->showToolbar = override->IsShowToolBar && _setting.IsFullScreen;
    if (override->IsShowToolBar && !_setting.IsFullScreen) LogError("{}", ToolbarNeedsFullScreen);
}

void WebViewClient::FitToScreen(WebviewOrientation wanted) {
    const bool forced = wanted != WebviewOrientation::None;
    const bool landscape = forced ? wanted == WebviewOrientation::LandscapeLeft : IsLandscape(_host.Orientation());
    const float longSide = float(_gameWidth), shortSide = float(_gameHeight);
    // With 1920 and 1080, a landscape page gets a frame of 1920 x 1080 and a portrait page one of
    // 1080 x 1920.
    _view->frame = landscape ? Rect{0, 0, longSide, shortSide} : Rect{0, 0, shortSide, longSide};
    // With None, the page takes the shape the screen has now, and the screen is not turned.
    if (!forced) return;
    _host.SetOrientation(landscape ? ScreenOrientation::LandscapeLeft : ScreenOrientation::Portrait);
    const char* turns = IsLandscapeGame(_gameOrientation) != landscape ? "True" : "False";
    Log(fmt::format("NeedChangeOrientation: {} from {} to  {}", turns, EnumName(_gameOrientation), EnumName(wanted)));
}

void WebViewClient::RestoreOrientation() {
    // Only full-screen pages go through FitToScreen, so only they can have turned the screen.
    if (!_setting.IsFullScreen) return;
    const bool landscape = IsLandscapeGame(_gameOrientation);
    _host.SetOrientation(landscape ? ScreenOrientation::LandscapeLeft : ScreenOrientation::Portrait);
    // A game that rotates by itself gets two calls in this order: PortraitAuto first sets
    // Portrait, then AutoRotation.
    if (_gameOrientation == GameOrientation::PortraitAuto || _gameOrientation == GameOrientation::LandscapeAuto) {
        _host.SetOrientation(ScreenOrientation::AutoRotation);
    }
}

// Follows the screen's orientation while a page is open.
Task<> WebViewClient::WatchOrientation(const Owner& whileOpen) {
    constexpr double SecondsBetween = 0.5;
    // Made before the first wait. The loop uses only this and not `whileOpen`, whose owner may be
    // gone after a wait.
    const OwnerRef page(whileOpen);
    ScreenOrientation current = _host.Orientation();
    bool hasChanged = false;
    // The first pause is 0 and the later ones are half a second, so the first look comes almost at
    // once.
    for (double pause = 0; page.Alive(); pause = SecondsBetween) {
        co_await _mainThread.Delay(pause);
        if (const ScreenOrientation now = _host.Orientation(); now != current) {
            Log(fmt::format(" currentOrientation:{} newOrientation:{}", EnumName(current), EnumName(now)));
            current = now;
            hasChanged = true;
            OnOrientationChangedEvent.Raise(now);
        }
        // After the first change, the frame is updated in each round and not just in the one that
        // saw the change. The page is checked again because it may have closed during the wait or
        // in a handler of the event.
        if (hasChanged && page.Alive()) UpdateFrame();
    }
}
