#include "view/scenes/demonstration.h"

#include <algorithm>

#include "engine/app/app.h"
#include "sim/match/local_server.h"
#include "view/scenes/match_scene.h"

Demonstration::Demonstration(Scope& scene) : _script(scene.Need<NextMatch>().demonstration) {
    auto& match = scene.Need<Match>();
    scene.Need<LocalServer>().BeforeEachFrame([&](int frame) {
        if (_isPlaying) _script.Run(frame, match);
    });
    scene.Parent()->Need<EventBus>().Listen<ON_INPUT>(*this, [this](const Input& input) {
        if (input.mousePressed || !input.touches.empty()) _isPlaying = false;
    });
}
