#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/files/folders.h"
#include "online/platform/http/certificate_pins.h"

// The addresses of the services and the certificates to trust. Create it in the app's scope before StartPlatform.
struct ServiceSettings {
    static constexpr char EmbeddedId[] = "embedded", SessionFile[] = "Cache.json";

    // If `pin` is set, the server's certificate chain must contain that thumbprint. Throws std::invalid_argument.
    static ServiceSettings ForServer(const std::string& url, std::string_view pin = "");

    // Settings for the server inside the game. It keeps its id even if the port changes.
    static ServiceSettings ForEmbeddedServer(std::string url) { return {std::move(url), EmbeddedId}; }
    bool IsEmbedded() const { return serverId == EmbeddedId; }

    // Lets a server keep its id when its address changes: finds the old id by the server's pin. Call it before using
    // the id. Throws filesystem_error.
    void TakeKnownId(const Folders& folders);

    // The folder for data that no other server may get, such as the session, guest ids and unsent results.
    std::filesystem::path ServerFolder(const Folders& folders) const {
        return folders.persistent / "servers" / serverId;
    }

    std::string endpoint;
    std::string serverId;

    // The URL of the service that returns the server's address, or empty.
    // If it is set, the certificate of a server with an IPv4 address must contain this URL's host name.
    std::string DefaultResolveURL;

    std::shared_ptr<const CertificatePins> pins = std::make_shared<CertificatePins>();

    // The base URLs of the account's web pages, if they are not on the server itself. `internalAccountPages` is for
    // servers whose host name ends with `internalDomain`.
    std::string accountPages, internalAccountPages, internalDomain;

    // Players can send their saved town to this URL, to report a problem. If it is empty, they can't.
    std::string saveUpload;

    std::string roomToken = "123";  // Identifies the game to the room servers.
};
