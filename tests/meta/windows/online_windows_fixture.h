#pragma once

#include <string>
#include <vector>

#include "engine/device/device.h"
#include "engine/time/wall_clock.h"
#include "engine/ui/ui_fixture.h"
#include "meta/meta_start.h"
#include "online/backend/services_start.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/services/service_settings.h"
#include "view/scenes/view_start.h"

// The game's windows and services, without a menu.
class OnlineWindowsFixture : public UiFixture, public Owner {
protected:
    struct Browser : Device {
        bool OpenPage(const std::string& link) override { return pages.push_back(link), true; }
        std::vector<std::string> pages;
    };

    OnlineWindowsFixture()
        : UiFixture([](Scope& app) {
              app.Lend<Device>(app.Make<Browser>());
              app.Lend<WallClock>(app.Make<ManualWallClock>());
              StartView(app);
              StartMeta(app);
          }) {}

    void StartAt(const std::string& server, const std::string& distribution = "guest") {
        app.Make<ServiceSettings>(ServiceSettings::ForEmbeddedServer(server));
        app.Get<SdkConfigManager>().ChooseDistribution(distribution);
        const auto started = StartServices(app);
        ASSERT_TRUE(WaitFor([&] { return started.Done(); }));
    }

    bool AwaitsServer() const override { return true; }

    const std::vector<std::string>& PagesInBrowser() { return app.Need<Browser>().pages; }
};
