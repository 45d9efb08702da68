#pragma once

#include <sqlite3.h>

#include <functional>
#include <optional>
#include <stdexcept>
#include <string>

#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "engine/time/wall_clock.h"
#include "server/server.h"
#include "support/source_folder.h"

// The real server with the real content, on a free port. The test advances its clock.
class TestServer {
public:
    explicit TestServer(std::string address = "127.0.0.1", std::string name = "")
        : _settings{.data = _folder / "server",
                    .content = SourceFolder() / "content/server",
                    .tables = PackedDataFolder() / "Common.json",
                    .address = std::move(address),
                    .name = std::move(name),
                    .clock = &clock,
                    .cheapPasswords = true} {
        Start();
    }

    std::string Url() const { return _server->Url(); }
    int Port() const { return _settings.port; }
    std::string Pin() const { return _server->Pin(); }
    const std::filesystem::path& Folder() const { return _settings.data; }

    // Makes the next start forget all matches. Call this while the server is stopped.
    void LoseMatches() const { std::filesystem::remove_all(Folder() / "matches"); }

    // After Stop, Start uses the same ports again.
    void Stop() { _server.reset(); }
    void Start() {
        _settings.port = _server.emplace(_settings).Port();
        _settings.roomPort = _server->RoomPort();
    }
    void Restart() {
        Stop();
        Start();
    }
    void RestartWith(const std::function<void(ServerSettings&)>& change) {
        Stop();
        change(_settings);
        Start();
    }
    void RestartWithTestCalls() {
        RestartWith([](ServerSettings& settings) { settings.testCalls = true; });
    }
    void RestartForFriends() {
        RestartWith([](ServerSettings& settings) { settings.isForFriends = true; });
    }
    // Restarts the server after its operator has written two announcements.
    void TellNews() {
        RestartWith([this](ServerSettings& settings) {
            const std::filesystem::path content = _folder / "content";
            std::filesystem::copy(settings.content, content, std::filesystem::copy_options::recursive);
            WriteFile(content / "announcements.json", R"([
                {"id": "00000000-0000-0000-0000-000000000001", "since": "2020-01-02T00:00:00Z",
                 "title": ["The gates are open", "城门已开"], "body": ["Come in.", "请进。"]},
                {"id": "00000000-0000-0000-0000-000000000002", "since": "2020-01-01T00:00:00Z",
                 "title": ["Soon", "敬请期待"], "body": ["Wait.", "请稍候。"]}])");
            settings.content = content;
        });
    }
    void Wipe() {
        Stop();
        std::filesystem::remove_all(Folder());
        Start();
    }

    // The newest code or link sent to this phone number or e-mail address. Empty if none was sent.
    std::string CodeFor(const std::string& recipient) const { return NewestInOutbox(recipient + " code "); }
    std::string LinkFor(const std::string& recipient) const { return NewestInOutbox(recipient + " link "); }

    // Runs SQL on the server's database. Returns the rows as text: Sql("SELECT 1, 2") is "1|2\n".
    std::string Sql(const std::string& statements) const {
        const auto print = [](void* rows, int count, char** values, char**) {
            for (int i = 0; i < count; ++i)
                static_cast<std::string*>(rows)->append(values[i] ? values[i] : "").append(i + 1 < count ? "|" : "\n");
            return 0;
        };
        sqlite3* connection = nullptr;
        sqlite3_open((Folder() / "server.db").c_str(), &connection);
        sqlite3_busy_timeout(connection, 60'000);
        std::string rows;
        const bool failed = sqlite3_exec(connection, statements.c_str(), print, &rows, nullptr) != SQLITE_OK;
        const std::string error = sqlite3_errmsg(connection);
        sqlite3_close(connection);
        if (failed) throw std::runtime_error(error);
        return rows;
    }

    ManualWallClock clock;

private:
    std::string NewestInOutbox(const std::string& label) const {
        const std::string outbox = ReadFile(_server->Outbox()).value_or("");
        const size_t place = outbox.rfind(' ' + label);
        if (place == outbox.npos) return "";
        const size_t start = place + 1 + label.size();
        return outbox.substr(start, outbox.find('\n', start) - start);
    }

    const TemporaryFolder _folder;
    ServerSettings _settings;
    std::optional<Server> _server;
};
