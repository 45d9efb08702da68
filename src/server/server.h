#pragma once

#include <filesystem>
#include <memory>
#include <string>

class WallClock;

struct ServerSettings {
    // The folder for all that the server stores.
    std::filesystem::path data;
    std::filesystem::path content;  // The folder "server" of the packed data.
    std::filesystem::path tables;   // The game's tables, "Common.json". "Localization.json" is in the same folder.
    std::string address = "127.0.0.1";
    int port = 0;                      // 0 takes any free port.
    int roomPort = 0;                  // The UDP port for shared matches. 0 takes any free port.
    size_t mostConnections = 400;      // For HTTP. The process may need two open files for each.
    std::string name;                  // The host in the server's URL. Empty for the machine's own name or address.
    const WallClock* clock = nullptr;  // Null for the machine's own clock.
    // For several players: offers news, questionnaires and its tables, and gives new players random numbers. Signs a
    // guest in by his device's id only in his first ten minutes.
    bool isForFriends = false;
    bool keepsBackup = false;     // Backs up the database at each start, or restores a damaged one.
    bool cheapPasswords = false;  // For tests: fast, but weak hashes.
    bool testCalls = false;       // Any player may call the paths below "/Test/", and cheat in matches.
};

// The server for accounts and shared matches. Runs on its own threads while this object exists. HTTP requires TLS,
// except on loopback.
class Server {
public:
    // Throws FolderInUse when another server uses the data, and std::runtime_error for any other problem.
    explicit Server(const ServerSettings& settings);
    ~Server();

    // For example "http://127.0.0.1:41234".
    const std::string& Url() const;
    int Port() const;
    int RoomPort() const;

    // The thumbprint of the server's root certificate, which players pin. Empty on loopback.
    std::string Pin() const;

    // The file with the codes and links that would be sent by SMS and e-mail.
    const std::filesystem::path& Outbox() const;

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};
