#pragma once

#include <deque>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/log.h"
#include "engine/time/wall_clock.h"
#include "online/platform/bridge/logcat_listener.h"
#include "online/platform/http/http_message.h"

class HttpStack;
class MainThread;
class Workers;

// Not used by the game yet. Posts the log to a server, in batches.
class LogCollector : public Owner {
public:
    static constexpr auto FLUSH_INTERVAL = std::chrono::seconds(60);
    static constexpr size_t FLUSH_LINES = 500;

    explicit LogCollector(Scope& app);
    ~LogCollector() { StopListening(); }

    // `sessionID` is logged, so it must not be a secret.
    void Start(std::string serverPostURL, std::string sessionID);
    void Stop();  // The lines collected so far are still sent.

    // Any thread may call Label and Flush. Flush does nothing while a batch is being sent.
    void Label(std::string_view text) { Add(Stamped('L', text)); }
    void Flush();

    bool IsFlushing() const;

private:
    struct Batch {
        std::string serverURL, sessionID;
        std::vector<std::string> lines;
    };
    enum class Outcome { Done, RetryAtOnce, RetryLater };

    void StopListening();
    std::string Stamped(char letter, std::string_view text) const;
    void Add(std::string line);
    void CloseBatch();

    Task<> UploadAll();
    std::optional<Batch> TakeClosedBatch();
    Task<> Upload(Batch batch);
    static HttpRequest RequestFor(const Batch& batch, int logId);
    static Outcome Judge(const HttpOutcome& outcome);

    MainThread& _mainThread;
    Workers& _workers;
    HttpStack& _http;
    const WallClock& _clock;
    const OwnerRef _self{*this};
    int _logId = 0;

    // Guards the next four members. Don't log while it is locked.
    mutable std::mutex _mutex;
    Batch _open;
    std::deque<Batch> _closed;
    DateTimeOffset _lastFlushTime;
    bool _isFlushing = false;

    LogcatListener _logcatListener;
    std::optional<LogListener> _console;
};
