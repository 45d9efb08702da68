#pragma once

#include <filesystem>
#include <memory>
#include <string>

class WallClock;

struct ServerSettings {
    std::filesystem::path data;     // Where it keeps all that it knows. Made for its owner alone.
    std::filesystem::path content;  // "server" in the packed data.
    std::filesystem::path tables;   // The game's tables: "Common.json" there, with "Localization.json" beside it.
    std::string address = "127.0.0.1";
    int port = 0;                      // 0 takes a free one.
    int roomPort = 0;                  // Of UDP, for the matches that players share; 0 as well.
    size_t mostConnections = 400;      // Of HTTP. The process may need two open files for each.
    std::string name;                  // By which players reach it, where this machine does not know that name.
    const WallClock* clock = nullptr;  // By default the machine's.
    bool isForFriends = false;         // It has news and questions for its players, and their games go by its tables.
    bool keepsBackup = false;          // Of its accounts, to which it goes back by itself when their file is damaged.
    bool cheapPasswords = false;       // For tests: hashed at the least cost.
    bool testCalls = false;            // Any player may call the paths below "/Test/", and cheat in matches.
};

// The other end of the game's services. It answers on threads of its own from its construction to its end, and is
// reached only through its socket, also by the game that embeds it. Beyond loopback it speaks nothing but TLS.
class Server {
public:
    // Throws FolderInUse when another server has the data, and std::runtime_error for whatever else is in the way.
    explicit Server(const ServerSettings& settings);
    ~Server();

    // "http://127.0.0.1:41234"
    const std::string& Url() const;
    int Port() const;
    int RoomPort() const;

    // The thumbprint of its root certificate, which players pin. Empty on loopback.
    std::string Pin() const;

    // The file with the codes and links that would be sent by SMS and e-mail.
    const std::filesystem::path& Outbox() const;

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};
