// Draws a small town, to judge the drawing layer by eye and by clock. It runs in the top folder.
//
//     draw_sample              shows it in a window
//     draw_sample PICTURE      writes a PNG and says what a frame costs
#include <fmt/core.h>

#include <algorithm>
#include <chrono>

#include "engine/screen/picture_file.h"
#include "engine/screen/renderer.h"
#include "town.h"

namespace {

// The town with all that draws it.
class Sample {
public:
    explicit Sample(Screen& screen) : _renderer(screen, "content/shaders") {
        _renderer.renderScale = 0.75f;
        _camera.fieldOfView = 35;
        _air.fogStart = 45;
        _air.fogEnd = 130;
    }

    void DrawFrame(float seconds) {
        _time += seconds;
        _camera.rotation = Quaternion::FromEuler({38, 20 + _time, 0});
        _camera.position = Town::Center() - _camera.rotation * Vector3{0, 0, 36};
        _town.Advance(seconds);
        _list.Clear();
        _town.Draw(_list);
        _renderer.globals.Set("Time", _time);
        _renderer.DrawScene(_list, _camera, _air);
    }

    Renderer& GetRenderer() { return _renderer; }

private:
    Renderer _renderer;
    Camera _camera;
    Surroundings _air;
    Town _town;
    DrawList _list;
    float _time = 0;
};

void ShowWindow(Screen& screen) {
    Sample sample(screen);
    screen.SetFrameRate(30);
    for (Input input; !input.quitRequested; screen.Show()) {
        screen.Read(input);
        sample.DrawFrame(1 / 30.0f);
    }
}

void WritePicture(Screen& screen, const char* file) {
    Sample sample(screen);
    std::vector<double> milliseconds;
    for (int frame = 0; frame < 90; ++frame) {
        const auto start = std::chrono::steady_clock::now();
        sample.DrawFrame(1 / 30.0f);
        sample.GetRenderer().Picture();  // Waits until all is drawn.
        milliseconds.push_back(
            std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    std::ranges::sort(milliseconds);
    fmt::print("{} triangles: {:.1f} ms at best, {:.1f} ms as a rule\n", sample.GetRenderer().TriangleCount(),
               milliseconds.front(), milliseconds[milliseconds.size() / 2]);
    SavePng(sample.GetRenderer().Picture(), file);
}

}  // namespace

int main(int argc, char** argv) {
    const bool writes = argc > 1;
    const auto screen = writes ? OpenOffScreen(1280, 720) : OpenWindow("Ardentide", 1280, 720);
    if (!screen) return 1;
    if (writes) {
        WritePicture(*screen, argv[1]);
    } else {
        ShowWindow(*screen);
    }
}
