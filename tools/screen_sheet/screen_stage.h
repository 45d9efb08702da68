#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/app/app.h"
#include "engine/draw/texture.h"
#include "engine/files/temporary_folder.h"
#include "engine/object/object.h"
#include "engine/time/wall_clock.h"
#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_player.h"
#include "sim/core/match_setup.h"

// Shows one screen after the other with its sample data, over a running match. Screens of the menu are shown in front
// of the menu's hall.
class ScreenStage {
public:
    struct Options {
        SamplePlayer player = SamplePlayer::Rich;
        int townSeconds = 0;              // How long the match runs before the first screen.
        GameMode mode = GameMode::Alone;  // In other modes, the town is that of a player in a room.
    };
    ScreenStage(Screen& screen, std::string_view language, const Options& options);

    // The keys for Show. AllKeys: every template of the interface, and its further sample states as "template:state".
    // ScreenKeys: the same without the building blocks. MenuKeys: only the templates and states of the menu.
    std::vector<std::string> AllKeys() const;
    std::vector<std::string> ScreenKeys() const;
    std::vector<std::string> MenuKeys() const;

    // Replaces the last screen, and returns when the new one has finished coming in. "MenuScene" is the menu itself,
    // which ends the match; the next screen begins another match.
    Object& Show(const std::string& key);

    // Presses the button whose path ends with `path`, in the match or the menu. Returns the scene's whole interface.
    Object& Press(std::string_view path);

    void Run(int frames, double secondsEach);

    // The picture as the player would see it. After StopTown the town is not drawn again, which saves most of the time.
    Texture Picture();
    void StopTown();

private:
    void EnterMatch();
    void PlayAlone();
    void PlayInRoom();
    bool IsOfMenu(const std::string& name) const;
    Object& ShowMenu();
    void ChooseBestPicture();

    const Options _options;
    const SampleList _samples;
    ManualTime _time;
    ManualWallClock _calendar{*DateTimeOffset::Parse("2026-05-01T12:00Z")};  // Fixed, so that no day ends meanwhile.
    TemporaryFolder _kept;
    App _app;
    Ref<Object> _canvas;
    std::shared_ptr<const Texture> _town;
};
