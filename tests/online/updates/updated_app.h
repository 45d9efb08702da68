#pragma once

#include "online/backend/pandrel_service.h"
#include "online/online_app.h"
#include "online/platform/bridge/native_bridge.h"
#include "online/scripted_bridge.h"
#include "online/services/service_settings.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"

// The game on a phone. `listed` is the server's configuration, which lists the files to download.
struct UpdatedApp : OnlineApp {
    UpdatedApp(const std::filesystem::path& kept, const std::string& server, ServerDynamicConfig listed)
        : OnlineApp(kept) {
        static const Configurator packed = [] {
            Configurator tables;
            tables.Load(PackedDataFolder() / "Common.json");
            return tables;
        }();
        Need<Folders>().readOnly = PackedDataFolder();
        Make<Configurator>(packed);
        Make<Localization>().LoadPacked(PackedDataFolder());
        Make<ServiceSettings>(ServiceSettings::ForEmbeddedServer(server));
        Make<NativeBridge>(*this, phone);
        Make<PandrelService>(*this, Make<GameConfig>(), "Chinese").DynamicConfig = std::move(listed);
    }

    const std::shared_ptr<ScriptedBridge> phone = std::make_shared<ScriptedBridge>();
};
