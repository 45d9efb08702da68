#pragma once

#include <chrono>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include "engine/base/scope.h"
#include "engine/device/device.h"
#include "engine/files/folders.h"
#include "engine/files/preferences.h"
#include "engine/files/temporary_folder.h"
#include "engine/task/workers.h"
#include "engine/time/frame_clock.h"

struct ScriptedDevice : Device {
    std::string Id() override { return id; }
    Reachability Network() const override { return network; }
    bool OpenPage(const std::string& link) override {
        if (hasBrowser) pages.push_back(link);
        return hasBrowser;
    }

    std::string id = "abc";
    Reachability network = Reachability::LocalNetwork;
    bool hasBrowser = true;
    std::vector<std::string> pages;  // Opened in the browser.
};

// The folder, the clock and the device of an OnlineApp. All services of the app are destroyed before them.
struct OnlineAppSurroundings {
    TemporaryFolder folder;
    ManualTime time;
    ScriptedDevice device;
};

// The part of an app that the services need. Only the test advances its clock, but requests time out in real time.
class OnlineApp : public OnlineAppSurroundings, public Scope {
public:
    OnlineApp() : OnlineApp(std::filesystem::path()) {}

    // Keeps the player's data in the folder `kept`, or in a temporary folder if `kept` is empty.
    explicit OnlineApp(std::filesystem::path kept) {
        if (kept.empty()) kept = folder / "player";
        Make<MainThread>(time);
        Make<Workers>(Need<MainThread>());
        Make<FrameClock>(time);
        Make<Folders>(Folders{folder / "data", kept});
        Make<Preferences>(kept / "Preferences.json", Need<MainThread>(), Need<Workers>());
        Lend<Device>(device);
    }

    // Runs frames until the condition holds. Throws after a minute.
    template <typename Condition>
    void RunUntil(Condition done) {
        const auto deadline = std::chrono::steady_clock::now() + std::chrono::minutes(1);
        while (!done()) {
            if (std::chrono::steady_clock::now() > deadline) throw std::runtime_error("waited in vain");
            std::this_thread::sleep_for(std::chrono::microseconds(200));
            Need<MainThread>().RunQueued();
        }
    }

    // Runs frames in which the app's clock advances.
    template <typename Condition>
    void PlayUntil(Condition done, double secondsAFrame = 0.01) {
        RunUntil([&] {
            time.Advance(secondsAFrame);
            return done();
        });
    }

    template <typename T>
    T Await(const Task<T>& task) {
        RunUntil([&] { return task.Done(); });
        return task.Answer();
    }
};
