// Draws a small town: draw_sample PICTURE writes it as PNG and says how long a frame takes; without a name it opens a
// window.
#include <time.h>

#include <algorithm>
#include <chrono>

#include "engine/base/log.h"
#include "engine/screen/picture_file.h"
#include "engine/screen/renderer.h"
#include "town.h"

int main(int argc, char** argv) {
    const auto screen = OpenOffScreen(1280, 720);
    if (!screen) return 1;
    Renderer renderer(*screen, SOURCE_DIR "/content/shaders");
    renderer.renderScale = 0.75f;
    Town town;

    Camera camera;
    camera.rotation = Quaternion::FromEuler({38, 20, 0});
    camera.fieldOfView = 35;
    camera.position = Town::Center() - camera.rotation * Vector3{0, 0, 36};
    Surroundings around;

    DrawList frame;
    std::vector<double> times, cpu, all;
    for (int i = 0; i < 40; ++i) {
        const auto start = std::chrono::steady_clock::now();
        timespec t0, t1, p0, p1;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &t0);
        clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &p0);
        frame.Clear();
        town.Draw(frame);
        renderer.globals.Set("Time", float(i) / 30);
        renderer.DrawScene(frame, camera, around);
        const Texture picture = renderer.Picture();
        times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &t1);
        clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &p1);
        auto d = [](timespec a, timespec b) { return (b.tv_sec - a.tv_sec) * 1e3 + (b.tv_nsec - a.tv_nsec) * 1e-6; };
        cpu.push_back(d(t0, t1));
        all.push_back(d(p0, p1));
        if (i == 39) SavePng(picture, argc > 1 ? argv[1] : "draw_sample.png");
    }
    std::ranges::sort(times);
    std::ranges::sort(cpu);
    std::ranges::sort(all);
    fmt::print("main thread {:.1f}..{:.1f} all {:.1f}..{:.1f}  ", cpu[0], cpu[20], all[0], all[20]);
    fmt::print("{} triangles best {:.1f} median {:.1f} ms\n", renderer.TriangleCount(), times[0],
               times[times.size() / 2]);
}
