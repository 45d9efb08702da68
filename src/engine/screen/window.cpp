#include <EGL/egl.h>
#include <SDL.h>
#include <fmt/format.h>
#include <signal.h>

#include <algorithm>
#include <chrono>
#include <optional>
#include <stdexcept>
#include <thread>
#include <utility>

#include "engine/base/log.h"
#include "engine/screen/display_watch.h"
#include "engine/screen/gpu.h"
#include "engine/screen/screen.h"
#include "engine/screen/wraps_sdl3.h"

namespace {

using SteadyClock = std::chrono::steady_clock;

// The time to answer a signal to quit. If the player presses nothing, the quit request is then repeated.
constexpr std::chrono::seconds LongestAnswer(5);

constexpr float TapReach = 10;  // In pixels. A longer movement in the same frame as a press waits for the next frame.

// Returns the letter of a letter key, in lower case, and SDL's code of any other key. In a layout without Latin
// letters, such as a Russian one, each key has the letter of an English keyboard.
SDL_Keycode CodeOf(const SDL_Keysym& key) {
    const bool isLatinLetter = key.sym >= SDLK_a && key.sym <= SDLK_z;
    if (isLatinLetter || key.scancode < SDL_SCANCODE_A || key.scancode > SDL_SCANCODE_Z) return key.sym;
    const SDL_Keycode english = SDLK_a + (key.scancode - SDL_SCANCODE_A);
    const SDL_Scancode place = SDL_GetScancodeFromKey(english);
    return place == SDL_SCANCODE_UNKNOWN || place == key.scancode ? english : key.sym;
}

std::optional<KeyStroke> EditingStrokeOf(const SDL_Keysym& pressed) {
    using Meaning = std::pair<SDL_Keycode, KeyStroke::Key>;
    constexpr Meaning Meanings[] = {{SDLK_LEFT, KeyStroke::Left},
                                    {SDLK_RIGHT, KeyStroke::Right},
                                    {SDLK_UP, KeyStroke::Up},
                                    {SDLK_DOWN, KeyStroke::Down},
                                    {SDLK_HOME, KeyStroke::Home},
                                    {SDLK_END, KeyStroke::End},
                                    {SDLK_BACKSPACE, KeyStroke::Backspace},
                                    {SDLK_DELETE, KeyStroke::Delete},
                                    {SDLK_RETURN, KeyStroke::Enter},
                                    {SDLK_KP_ENTER, KeyStroke::Enter},
                                    {SDLK_ESCAPE, KeyStroke::Escape},
                                    {SDLK_AC_BACK, KeyStroke::Escape},
                                    {SDLK_a, KeyStroke::SelectAll},
                                    {SDLK_c, KeyStroke::Copy},
                                    {SDLK_x, KeyStroke::Cut},
                                    {SDLK_v, KeyStroke::Paste}};
    const bool shift = pressed.mod & KMOD_SHIFT, control = pressed.mod & KMOD_CTRL;
    const SDL_Keycode pressedCode = CodeOf(pressed);
    if (pressedCode == SDLK_TAB && !(pressed.mod & KMOD_ALT)) return KeyStroke{KeyStroke::Text, "\t", shift, control};
    const bool isLetter = pressedCode >= SDLK_a && pressedCode <= SDLK_z;
    for (const auto& [code, key] : Meanings) {
        if (code == pressedCode && (control || !isLetter)) return KeyStroke{key, {}, shift, control};
    }
    return {};
}

bool FindNextEvent(SDL_Event& event, SDL_eventaction action) {
    return SDL_PeepEvents(&event, 1, action, SDL_FIRSTEVENT, SDL_LASTEVENT) > 0;
}

class Window : public Screen {
public:
    Window(SDL_Window* window, SDL_GLContext context)
        : Screen(0, 0), _window(window), _context(context), _display(window) {
        TakeSize();
        SDL_StopTextInput();  // An input method would swallow the game's keys.
    }

    ~Window() override {
        if (_display.IsLost()) return;
        SDL_GL_DeleteContext(_context);
        SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    void Read(Input& input) override {
        input.BeginFrame();
        if (!_display.IsLost()) {
            if (!_isTyping && SDL_IsTextInputActive()) SDL_StopTextInput();
            PretendAlt(_isTyping && _isPassword && !WrapsSdl3());
            SDL_PumpEvents();
        }
        if (_display.IsLost()) {
            input.quitRequested = input.inBackground = true;
            return;
        }
        TakeSize();
        SDL_Event event;
        while (FindNextEvent(event, SDL_PEEKEVENT) && !MustWait(event, input)) {
            FindNextEvent(event, SDL_GETEVENT);
            Take(event, input);
        }
        _composition = input.composition;
        // SDL reports no release that an input method has used. A key that is still held after typing repeats.
        if (_isTyping) input.keysHeld.reset();
        if (SteadyClock::now() > _repeatsQuit) {
            input.quitRequested = true;
            _repeatsQuit += LongestAnswer;
        }
    }

    void Show() override {
        if (_display.IsLost()) return;
        Activate();
        SDL_GL_SwapWindow(_window);
        if (_frameTime == SteadyClock::duration::zero()) return;
        std::this_thread::sleep_until(_nextFrame);
        _nextFrame = std::max(_nextFrame + _frameTime, SteadyClock::now());
    }

    // Rests only briefly, because saves and answers from the network still need frames.
    void Rest() override {
        if (_display.IsLost()) return SDL_Delay(10);
        SDL_WaitEventTimeout(nullptr, 100);
    }

    void SetFrameRate(int framesPerSecond) override {
        _frameTime = framesPerSecond > 0 ? SteadyClock::duration(std::chrono::seconds(1)) / framesPerSecond
                                         : SteadyClock::duration::zero();
    }

    void SetVerticalSync(bool on) override {
        Activate();
        SDL_GL_SetSwapInterval(on);
    }

    void BeginTyping(const Rect& caret, bool isPassword) override {
        const auto points = [&](float pixels) { return int(pixels / _pixelsPerPoint); };
        SDL_Rect area = {points(caret.x), points(float(_height) - caret.Max().y), 1, points(caret.height)};
        SDL_SetTextInputRect(&area);
        if (!SDL_IsTextInputActive()) SDL_StartTextInput();
        _isTyping = true;
        _isPassword = isPassword;
    }

    // Text input goes on until the next frame, so that no keys are lost if another field begins typing.
    // Only an unfinished composition ends at once.
    void EndTyping() override {
        _isTyping = false;
        if (_composition.empty()) return;
        SDL_StopTextInput();
        _endedComposition = std::exchange(_composition, {});
    }

    std::string Clipboard() const override {
        const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
        return text ? text.get() : "";
    }

    void SetClipboard(const std::string& text) override { SDL_SetClipboardText(text.c_str()); }

    bool Activate() override {
        if (eglGetCurrentContext() == _eglContext) return true;
        SDL_GL_MakeCurrent(_window, nullptr);  // Otherwise SDL may skip the next call as unneeded.
        return SDL_GL_MakeCurrent(_window, _context) == 0;
    }

private:
    void TakeSize() {
        SDL_GL_GetDrawableSize(_window, &_width, &_height);
        int points = 0;
        SDL_GetWindowSize(_window, &points, nullptr);
        _pixelsPerPoint = points > 0 ? float(_width) / points : 1;
    }

    // Converts a mouse position from SDL's points to this screen's pixels.
    Vector2 Pixel(int x, int y) const {
        return {(float(x) + 0.5f) * _pixelsPerPoint, float(_height) - (float(y) + 0.5f) * _pixelsPerPoint};
    }

    Vector2 Pixel(const SDL_TouchFingerEvent& finger) const {
        return {finger.x * float(_width), (1 - finger.y) * float(_height)};
    }

    // SDL cannot switch an input method off. But input methods ignore keys that are pressed together with Alt.
    // This does not work with SDL 3, which drops the text of such keys and tells input methods what is really held.
    void PretendAlt(bool isHeld) {
        if (!isHeld && !_pretendsAlt) return;
        _pretendsAlt = isHeld;
        SDL_SetModState(SDL_Keymod(isHeld ? SDL_GetModState() | KMOD_LALT : SDL_GetModState() & ~KMOD_LALT));
    }

    // Whether an event must wait for the next frame. One Input cannot hold, for example, two clicks.
    bool MustWait(const SDL_Event& event, const Input& input) const {
        const auto isOver = [](const Touch& touch) {
            return touch.lifted || touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
        };
        const auto isFar = [](Vector2 one, Vector2 other) { return Distance(one, other) > TapReach; };
        const bool hasReleased = input.mouseReleased || input.mouseLifted;
        switch (event.type) {
            case SDL_MOUSEMOTION:
                return hasReleased ||
                       (input.mousePressed && isFar(Pixel(event.motion.x, event.motion.y), input.mousePosition));
            case SDL_MOUSEBUTTONUP:
                return hasReleased ||
                       (input.mousePressed && isFar(Pixel(event.button.x, event.button.y), input.mousePosition));
            case SDL_FINGERMOTION:
            case SDL_FINGERUP:
                return std::ranges::any_of(input.touches, [&](const Touch& touch) {
                    return touch.finger == int(event.tfinger.fingerId) && touch.phase == TouchPhase::Began &&
                           isFar(Pixel(event.tfinger), touch.position);
                });
            case SDL_MOUSEBUTTONDOWN:
            case SDL_FINGERDOWN:
                if (!input.strokes.empty() || input.composition != _composition) return true;
                [[fallthrough]];
            default:
                return hasReleased || input.mousePressed || std::ranges::any_of(input.touches, isOver);
        }
    }

    void Take(const SDL_Event& event, Input& input) {
        if (event.type == SDL_MOUSEBUTTONDOWN || event.type == SDL_FINGERDOWN || event.type == SDL_KEYDOWN)
            _repeatsQuit = SteadyClock::time_point::max();
        switch (event.type) {
            case SDL_QUIT:
                input.quitRequested = true;
                _repeatsQuit = SteadyClock::now() + LongestAnswer;
                break;
            case SDL_WINDOWEVENT:
                TakeChange(event.window.event, input);
                break;
            case SDL_FINGERDOWN:
                TakeTouch(event.tfinger, TouchPhase::Began, input);
                break;
            case SDL_FINGERMOTION:
                TakeTouch(event.tfinger, TouchPhase::Moved, input);
                break;
            case SDL_FINGERUP:
                TakeTouch(event.tfinger, TouchPhase::Ended, input);
                break;
            case SDL_MOUSEMOTION:
                if (!input.mousePressed) input.mousePosition = Pixel(event.motion.x, event.motion.y);
                input.mouseMovement += {event.motion.xrel * _pixelsPerPoint, -event.motion.yrel * _pixelsPerPoint};
                break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                if (event.button.button != SDL_BUTTON_LEFT) break;
                TakeButton(event.type == SDL_MOUSEBUTTONDOWN, Pixel(event.button.x, event.button.y), input);
                break;
            case SDL_MOUSEWHEEL:
                input.wheel -= event.wheel.preciseY;  // In SDL, positive is away from the player.
                break;
            case SDL_KEYMAPCHANGED:
                input.keysHeld.reset();  // Their releases will have other codes.
                break;
            case SDL_KEYDOWN:
            case SDL_KEYUP:
                input.FeedKey(size_t(CodeOf(event.key.keysym)), event.type == SDL_KEYDOWN);
                [[fallthrough]];
            default:
                TakeTyping(event, input);
        }
    }

    void TakeChange(Uint8 change, Input& input) {
        switch (change) {
            case SDL_WINDOWEVENT_CLOSE:
                input.quitRequested = true;
                break;
            case SDL_WINDOWEVENT_FOCUS_LOST:
                input.hasFocus = false;
                LetGo(input);
                break;
            case SDL_WINDOWEVENT_FOCUS_GAINED:
                input.hasFocus = true;
                break;
        }
        // The events mislead: on X11, SDL also reports "maximised" when the player minimises a maximised window.
        input.inBackground = SDL_GetWindowFlags(_window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED);
        if (input.inBackground) LetGo(input);
        input.inBackground ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver();
    }

    // Ends all presses, because SDL may not report their end: another window can get the mouse's release, and a Wayland
    // desktop can take over touches, for example for a swipe of its own. After a missed release, SDL ignores one click.
    void LetGo(Input& input) {
        if (input.mouseHeld) input.FeedMouse(false, input.mousePosition);
        for (Touch& touch : input.touches) touch.phase = TouchPhase::Canceled;
    }

    void TakeButton(bool down, Vector2 place, Input& input) {
        input.hasFocus |= down;  // A press means focus, even if SDL reports it later.
        if (down || input.mouseHeld) input.FeedMouse(down, place);  // LetGo may have ended the press already.
    }

    void TakeTyping(const SDL_Event& event, Input& input) {
        switch (event.type) {
            case SDL_KEYDOWN:
                TakeStroke(event.key, input);
                break;
            case SDL_KEYUP:
                _isShortcut = false;
                break;
            case SDL_TEXTINPUT:
                TakeText(event.text.text, input);
                break;
            case SDL_TEXTEDITING:
                TakeComposition(event.edit, input);
                break;
            case SDL_TEXTEDITING_EXT:
                TakeComposition(event.editExt, input);
                SDL_free(event.editExt.text);
                break;
        }
    }

    void TakeStroke(const SDL_KeyboardEvent& key, Input& input) {
        SDL_Keysym pressed = key.keysym;
        if (_pretendsAlt) pressed.mod &= Uint16(~KMOD_LALT);
        if (_isTyping) _endedComposition.clear();
        _isShortcut = false;
        if (!input.composition.empty()) return;  // The input method uses the keys.
        const bool isCharacter = !(pressed.sym & SDLK_SCANCODE_MASK);
        _isShortcut = isCharacter && (pressed.mod & KMOD_CTRL) && !(pressed.mod & (KMOD_ALT | KMOD_MODE));
        if (const auto stroke = EditingStrokeOf(pressed)) {
            const bool countsOnce = stroke->key == KeyStroke::Escape || stroke->key == KeyStroke::Enter;
            if (countsOnce && key.repeat) return;
            input.strokes.push_back(*stroke);
        }
    }

    void TakeText(std::string_view text, Input& input) {
        if (std::exchange(_isShortcut, false)) return;  // In a Russian layout, Ctrl+V also sends a letter.
        if (_endedComposition.starts_with(text)) {      // SDL sends long texts in parts.
            _endedComposition.erase(0, text.size());
            return;
        }
        _endedComposition.clear();
        input.strokes.push_back({KeyStroke::Text, std::string(text)});
        input.composition.clear();
    }

    // `edited` is an event of either type.
    void TakeComposition(const auto& edited, Input& input) {
        if (!_isTyping) return;  // SDL delivers a long one even after SDL_StopTextInput.
        input.composition = edited.text;
        input.compositionCaret = edited.start + std::max(edited.length, 0);  // Behind the part that is being changed.
        if (!input.composition.empty()) _endedComposition.clear();
    }

    void TakeTouch(const SDL_TouchFingerEvent& finger, TouchPhase phase, Input& input) {
        input.Feed(int(finger.fingerId), phase, Pixel(finger));
    }

    SDL_Window* _window;
    SDL_GLContext _context;
    DisplayWatch _display;
    EGLContext _eglContext = eglGetCurrentContext();
    float _pixelsPerPoint = 1;
    bool _isTyping = false, _isPassword = false, _pretendsAlt = false;
    bool _isShortcut = false;  // Whether the last key was pressed together with Ctrl.
    std::string _composition;  // Input::composition at the end of Read.
    // A composition that ended with its field, which has kept the text. If it arrives later, it is ignored.
    std::string _endedComposition;
    SteadyClock::duration _frameTime = {};
    SteadyClock::time_point _nextFrame, _repeatsQuit = SteadyClock::time_point::max();
};

// Makes a closed terminal end the game like SIGTERM. An ignored SIGHUP stays ignored.
void TakeHangupAsTermination() {
    struct sigaction present = {};
    if (sigaction(SIGHUP, nullptr, &present) != 0 || present.sa_handler != SIG_DFL) return;
    signal(SIGHUP, [](int) { raise(SIGTERM); });
}

// Whether SDL's current driver shows nothing, as in tests.
bool IsInvisible() {
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return driver == "offscreen" || driver == "dummy";
}

bool IsX11() { return std::string_view(SDL_GetCurrentVideoDriver()) == "x11"; }

// On an X11 display of 16 or 30 bits, SDL gives its first window a visual that does not fit the colours of OpenGL.
// A second window gets the right one if it opens while the first still exists.
SDL_Window* OpenHiddenWindow(const char* title, int width, int height) {
    constexpr Uint32 Kind = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_HIDDEN;
    // Hides this extension from SDL. On X11, NVIDIA's driver names it, but then opens no window with it.
    if (IsX11()) SDL_setenv("EGL_EXT_present_opaque", "1", false);
    SDL_DisplayMode mode = {};
    SDL_GetCurrentDisplayMode(0, &mode);
    const bool needsTwo = IsX11() && mode.format != SDL_PIXELFORMAT_RGB888;
    SDL_Window* const first =
        needsTwo ? SDL_CreateWindow("", 0, 0, 1, 1, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN) : nullptr;
    SDL_Window* const window =
        SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, Kind);
    if (first) SDL_DestroyWindow(first);
    return window;
}

// Shows a hidden window in its usual size. On a fine display, which has smaller pixels, it gets more of them, unless
// the CPU draws them. A window that is too large for the display opens maximised on X11, and smaller elsewhere.
void ShowFitted(SDL_Window* window, int width, int height) {
    SDL_Rect room = {0, 0, width, height};
    // On X11, the usable area may be on another monitor. Here it is empty then.
    if (SDL_GetDisplayUsableBounds(0, &room) != 0 || SDL_RectEmpty(&room)) SDL_GetDisplayBounds(0, &room);
    const float fineness = std::min(float(room.w) / 1920, float(room.h) / 1080);
    if (fineness > 1 && !DrawsWithCpu()) {
        width = int(float(width) * fineness);
        height = int(float(height) * fineness);
    }
    const int frame = IsX11() ? 40 : 0;  // Room for the title bar and the borders.
    const int mostWidth = room.w - frame, mostHeight = room.h - frame;
    SDL_SetWindowSize(window, std::min(width, mostWidth), std::min(height, mostHeight));
    SDL_SetWindowPosition(window, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
    // On Wayland, SDL 2.26 would give a window that opens maximised a wrong size, and lose its connection.
    if (IsX11() && (width > mostWidth || height > mostHeight)) SDL_MaximizeWindow(window);
    SDL_ShowWindow(window);
}

}  // namespace

std::unique_ptr<Screen> OpenWindow(const std::string& title, int width, int height) {
    SDL_setenv("SDL_VIDEO_X11_WMCLASS", title.c_str(), false);  // The name in a dock, also on Wayland.
    SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());              // The desktop shows which program keeps the screen on.
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");             // Activate() needs EGL.
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");  // Otherwise KDE ends the effects of all windows.
    // SDL 3 would take Wayland first, which tells no program that it is minimised: a town would play on unseen.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,wayland,kmsdrm");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // Otherwise SDL drops a click in the frame in which the window gets the focus.
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");  // Only signals may send SDL_QUIT.
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // Otherwise a composition is cut after 31 bytes.
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        LogWarning("No window: there is no display.");
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return nullptr;
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // The renderer has its own depth buffers.
    SDL_Window* window = OpenHiddenWindow(title.c_str(), width, height);
    if (SDL_GLContext context = window ? SDL_GL_CreateContext(window) : nullptr) {
        ShowFitted(window, width, height);
        TakeHangupAsTermination();
        return std::make_unique<Window>(window, context);
    }
    const std::string problem = SDL_GetError();
    const bool isInvisible = IsInvisible();
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    if (!isInvisible) {
        throw std::runtime_error(
            fmt::format("The graphics driver offers no OpenGL ES 3.\nIt may help to draw without the graphics card: "
                        "set LIBGL_ALWAYS_SOFTWARE=1.\n\n{}",
                        problem));
    }
    LogWarning("No window: {}.", problem);
    return nullptr;
}
