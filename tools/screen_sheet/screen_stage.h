#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/app/app.h"
#include "engine/files/temporary_folder.h"
#include "engine/object/object.h"

// The game in a match, over which one screen after the other is shown with its sample data.
class ScreenStage {
public:
    // The town has `townSeconds` of the match to grow.
    ScreenStage(Screen& screen, std::string_view language, int townSeconds = 0);

    // All templates of the interface, and those of them that are more than a building block.
    std::vector<std::string> AllKeys() const;
    std::vector<std::string> ScreenKeys() const;

    // In place of the last one. Returns when it has finished coming in.
    Object& Show(const std::string& key);

    App& GetApp() { return _app; }

private:
    void ChooseBestPicture();
    void Run(int frames, double secondsEach);

    ManualTime _time;
    TemporaryFolder _kept;
    App _app;
    Ref<Object> _canvas;
};
