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

// Shows one screen after the other with its sample data, over a running match.
class ScreenStage {
public:
    struct Options {
        SamplePlayer player = SamplePlayer::Rich;
        int townSeconds = 0;              // How long the match runs before the first screen.
        GameMode mode = GameMode::Alone;  // In other modes, the town is that of a player in a room.
    };
    ScreenStage(Screen& screen, std::string_view language, const Options& options);

    // The keys for Show.
    std::vector<std::string> AllKeys() const;     // Each UI template, and its further states as "template:state".
    std::vector<std::string> ScreenKeys() const;  // All keys except "kit_...", which are only parts of screens.
    std::vector<std::string> MenuKeys() const;    // Only the keys of the menu.

    // Shows a screen in place of the last one. The key "MenuScene" leaves the match and shows the menu.
    Object& Show(const std::string& key);

    // Presses the button whose path ends with `path`. Returns the scene's whole interface.
    Object& Press(std::string_view path);

    void Run(int frames, double secondsEach);

    // The picture as the player would see it.
    Texture Picture();
    void StopTown();  // Saves time: the town is not drawn again.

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
