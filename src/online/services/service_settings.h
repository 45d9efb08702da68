#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/files/folders.h"
#include "online/platform/http/certificate_pins.h"

// The addresses of the services and the certificates to trust. Create it in the app's scope before the hub.
struct ServiceSettings {
    static constexpr char EmbeddedId[] = "embedded", SessionFile[] = "Cache.json";

    // For a server that the player has entered. `pin` is the thumbprint of its root certificate. With a pin, only that
    // root is trusted; without one, the system's roots are. Throws std::invalid_argument if an argument is invalid.
    static ServiceSettings ForServer(const std::string& url, std::string_view pin = "");

    // Settings for the server inside the game. It keeps its id even if the port changes.
    static ServiceSettings ForEmbeddedServer(std::string url) { return {std::move(url), EmbeddedId}; }
    bool IsEmbedded() const { return serverId == EmbeddedId; }

    // If this device knows a server with the same pin, takes over its id. Call it before using the id. Throws
    // std::filesystem::filesystem_error.
    void TakeKnownId(const Folders& folders);

    // The folder for data that no other server may get: the session, guest ids and unsent results.
    std::filesystem::path ServerFolder(const Folders& folders) const {
        return folders.persistent / "servers" / serverId;
    }

    std::string endpoint;
    std::string serverId;

    // The URL of the service that returns the server's address, or empty. The certificate of a server with an IPv4
    // address must contain this URL's host name.
    std::string DefaultResolveURL;

    std::shared_ptr<const CertificatePins> pins = std::make_shared<CertificatePins>();

    // The base URLs of the account's web pages, if they are not on the server itself. The second one is for endpoints
    // whose host ends with `internalDomain`.
    std::string accountPages, internalAccountPages, internalDomain;

    // The URL of the developers' server for saved towns that can't be opened. If it is empty, none are sent.
    std::string saveUpload;

    std::string roomToken = "123";  // Identifies the game to the room servers.
};
