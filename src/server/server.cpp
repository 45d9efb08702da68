#include "server/server.h"

#include <fmt/format.h>
#include <sodium.h>

#include <stdexcept>

#include "engine/base/guarded.h"
#include "engine/files/files.h"
#include "engine/files/folder_lock.h"
#include "engine/net/udp_socket.h"
#include "engine/time/frame_clock.h"
#include "online/platform/http/certificate_pins.h"
#include "server/accounts/account_routes.h"
#include "server/accounts/account_row.h"
#include "server/accounts/mail_routes.h"
#include "server/accounts/sessions.h"
#include "server/backend/backend_routes.h"
#include "server/backend/sensitive_words.h"
#include "server/http/http_listener.h"
#include "server/payments/payment_routes.h"
#include "server/realname/real_name_routes.h"
#include "server/rooms/arenas.h"
#include "server/rooms/battle_results.h"
#include "server/rooms/room_routes.h"
#include "server/services/service_routes.h"
#include "server/store/database.h"
#include "server/store/database_backup.h"
#include "server/store/schema.h"
#include "sim/data/localization.h"

namespace {

// The tables and texts that players' games fetch. Empty for a server inside a game.
std::vector<std::filesystem::path> FilesForGames(const ServerSettings& settings) {
    if (!settings.isForFriends) return {};
    return {settings.tables, settings.tables.parent_path() / Localization::DynamicFile};
}

void AddServiceRoutes(Router& router, const ServerSettings& settings) {
    Routes routes(router, WireJson);
    AddStartRoutes(routes);
    AddGameDataRoutes(routes, FilesForGames(settings));
    AddFileRoutes(routes);
    AddLoginRoutes(routes);
    AddRegistrationRoutes(routes);
    AddProfileRoutes(routes);
    AddAccountPages(routes);
    AddMailRoutes(routes);
    AddRealNameRoutes(router, routes);
    AddIdcheckRoutes(routes);
    AddGiftCodeRoutes(routes);
    AddQuestionnaireRoutes(routes);
}

Configurator ReadTables(const std::filesystem::path& file) {
    Configurator tables;
    tables.Load(file);
    return tables;
}

std::filesystem::path DatabaseFile(const ServerSettings& settings) {
    const std::filesystem::path file = settings.data / "server.db";
    if (settings.keepsBackup)
        RestoreOrBackUp(file, ServerSchema(), "SELECT 1 FROM players WHERE NOT json_valid(state)");
    return file;
}

int64_t FirstFreeBattle(Database& database) {
    Transaction db(database);
    return NextBattleNumber(db);
}

void BringTablesUpToDate(const ServerSite& site) {
    Transaction db(site.database);
    SeedAnnouncements(db, site.content);
    SeedGiftCodes(db, site.content);
    SeedQuestionnaires(db, site.content);
    DeleteDueAccounts(db, site.clock.UtcNow().UnixSeconds());
    db.Commit();
}

// The names and addresses of this server. The first one goes into its URL.
std::vector<std::string> HostsOfServer(const ServerSettings& settings, const ListeningSocket& socket) {
    std::vector<std::string> hosts = socket.IsOnAllAddresses() ? HostsOfThisMachine() : std::vector{settings.address};
    if (!settings.name.empty()) hosts.insert(hosts.begin(), settings.name);
    hosts.emplace_back(OwnServerName);
    return hosts;
}

std::string UrlOfServer(const std::string& host, const ListeningSocket& socket) {
    const bool isIpv6 = host.find(':') != host.npos;
    return fmt::format("{}://{}:{}", socket.IsLoopback() ? "http" : "https", isIpv6 ? '[' + host + ']' : host,
                       socket.Port());
}

// The clock for the timeouts of rooms. Monotonic, unless a test sets the time.
struct RoomTime : TimeSource {
    explicit RoomTime(const WallClock* ofTest) : ofTest(ofTest) {}
    double Seconds() const override { return ofTest ? double(ofTest->UtcNow().UnixSeconds()) : machine.Seconds(); }

    const WallClock* ofTest;
    const SteadyTime machine;
};

}  // namespace

// Each member may use the earlier ones, so their order matters. The listener is last, and ends first.
struct Server::Parts {
    explicit Parts(const ServerSettings& settings)
        : lock(settings.data),
          socket(settings.address, settings.port),
          hosts(HostsOfServer(settings, socket)),
          content(settings.content),
          database(DatabaseFile(settings), ServerSchema(),
                   settings.keepsBackup ? Database::Use::Alone : Database::Use::Shared),
          tables(ReadTables(settings.tables)),
          shop(content, tables, settings.testCalls),
          site{.database = database,
               .clock = settings.clock ? *settings.clock : machineClock,
               .content = content,
               .url = UrlOfServer(hosts.front(), socket),
               .outbox = settings.data / "outbox.txt",
               .isForFriends = settings.isForFriends,
               .cheapPasswords = settings.cheapPasswords},
          time(settings.clock),
          roomServer({.address = UdpAddress{socket.Host()}.HostText(),
                      .port = settings.roomPort,
                      .isForDevelopers = settings.testCalls,
                      .defeatTimeout = tables.GetParameters().MATCH_ROOM_LOSE_TIME,
                      .journals = settings.data / "matches",
                      .filterWords = [this](std::string_view text) { return ReplaceSensitiveWords(content, text); }}),
          rooms(
              time, site.clock, [this](const MatchBeginning& beginning) { return roomServer.Begin(beginning); },
              [this](int64_t player) { return roomServer.HostOf(player); }, FirstFreeBattle(database)),
          router(site, [this](PlayerCall& call, std::string_view token) { Admit(call, token); }) {
        // Comes first: if this throws because the disk is full, the kept matches stay untouched.
        BringTablesUpToDate(site);
        for (const KeptMatch& kept : roomServer.TakeUpKept()) rooms.TakeUp(kept);
        AddAllRoutes(settings);
        if (!socket.IsLoopback()) certificate = IssueCertificate(settings.data / "root.pem", hosts);
        listener.emplace(socket, certificate, settings.mostConnections,
                         [this](IncomingRequest& request) { return router.Answer(request); });
    }

    ~Parts() {
        site.isEnding = true;
        listener.reset();
        // Usually, the database has all results already. But the disk may have been full when a battle ended.
        Guarded("The results of the last battles are not saved", [this] {
            Transaction db(database);
            const int64_t now = site.clock.UtcNow().UnixSeconds();
            for (const BattlePlace& place : rooms.UnbookedPlaces()) BookPlace(db, place, now);
            db.Commit();
        });
    }

    void AddAllRoutes(const ServerSettings& settings) {
        AddServiceRoutes(router, settings);
        BackendRoutes backend(router, tables);
        backend.lastTeamOf = [this](int64_t player) { return rooms.LastTeamOf(player); };
        AddBackendRoutes(backend);
        AddPaymentRoutes(router, shop);
        AddRoomRoutes(backend, rooms, roomServer.Port());
        AddArenaRoutes(backend.routes, arenas);
        if (!settings.testCalls) return;
        AddTestRoutes(backend);
        AddRoomTestRoutes(backend.routes, rooms, roomServer.Port());
    }

    // Checks the token. The player may then join his match, but only from the same address.
    void Admit(PlayerCall& call, std::string_view token) {
        Authenticate(call, token);
        roomServer.NoteHost(call.player, call.request.callersHost);
    }

    const FolderLock lock;
    ListeningSocket socket;
    const std::vector<std::string> hosts;
    const ServerContent content;
    Database database;
    const WallClock machineClock{};
    const Configurator tables;
    const Shop shop;
    const ServerSite site;
    const RoomTime time;
    RoomServer roomServer;
    Rooms rooms;
    Arenas arenas;
    Router router;
    std::optional<ServerCertificate> certificate;
    std::optional<HttpListener> listener;
};

Server::Server(const ServerSettings& settings) {
    if (sodium_init() < 0) throw std::runtime_error("cannot start libsodium");
    MakeFolder(settings.data, FileAccess::OwnerOnly);
    _parts = std::make_unique<Parts>(settings);
}

Server::~Server() = default;

const std::string& Server::Url() const { return _parts->site.url; }

int Server::Port() const { return _parts->socket.Port(); }

int Server::RoomPort() const { return _parts->roomServer.Port(); }

std::string Server::Pin() const { return _parts->certificate ? _parts->certificate->pin : ""; }

const std::filesystem::path& Server::Outbox() const { return _parts->site.outbox; }
