#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/files/folders.h"
#include "online/platform/http/certificate_pins.h"

// Where the services are, and whom to trust there. Made in the app's scope before the hub.
struct ServiceSettings {
    static constexpr char EmbeddedId[] = "embedded", SessionFile[] = "Cache.json";

    // For a server that the player has named. With the thumbprint of its root, that root alone is trusted for it;
    // without, those of the system are. Throws std::invalid_argument for what is no address or no thumbprint.
    static ServiceSettings ForServer(const std::string& url, std::string_view pin = "");

    // For the one that the game runs itself: the same server at every start, whichever port it has taken.
    static ServiceSettings ForEmbeddedServer(std::string url) { return {std::move(url), EmbeddedId}; }
    bool IsEmbedded() const { return serverId == EmbeddedId; }

    // A server with a pin keeps the id under which this device has known it, whatever its address is now. To be called
    // before the id is used. Throws std::filesystem::filesystem_error.
    void TakeKnownId(const Folders& folders);

    // For all that belongs to this server and must reach no other: the session, guest ids, results that wait.
    std::filesystem::path ServerFolder(const Folders& folders) const {
        return folders.persistent / "servers" / serverId;
    }

    std::string endpoint;
    std::string serverId;

    // Of the service that tells where the server is. Its host is also the name that a server reached by an IPv4
    // address must prove. May be empty.
    std::string DefaultResolveURL;

    std::shared_ptr<const CertificatePins> pins = std::make_shared<CertificatePins>();

    // Base addresses of the account's web pages, where the server does not have them itself. The second is for an
    // endpoint whose host ends with `internalDomain`.
    std::string accountPages, internalAccountPages, internalDomain;

    // Address of the developers' server that takes the saves of towns that do not open. Without it none is sent.
    std::string saveUpload;

    std::string roomToken = "123";  // By which the room servers know a game.
};
