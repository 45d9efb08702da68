#include "online/platform/bridge/log_collector.h"

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <unistd.h>

#include <utility>

#include "engine/base/while_alive.h"
#include "engine/task/workers.h"
#include "engine/text/bytes.h"
#include "online/platform/http/http_stack.h"
#include "online/platform/kit/storage/json_helper.h"

namespace {

struct LogPostResult {
    int err = 0;
    std::string msg;
    RECORD(LogPostResult, err, msg)
};

char LogLetterOf(LogLevel level) { return "VIWE"[int(level)]; }

}  // namespace

LogCollector::LogCollector(Scope& app)
    : _mainThread(app.Need<MainThread>()),
      _workers(app.Need<Workers>()),
      _http(app.Get<HttpStack>()),
      _clock(app.Get<WallClock>()),
      _lastFlushTime(_clock.UtcNow()),
      _logcatListener(app.Need<NativeBridge>()) {}

void LogCollector::Start(std::string serverPostURL, std::string sessionID) {
    Stop();
    {
        std::lock_guard lock(_mutex);
        _open.serverURL = std::move(serverPostURL);
        _open.sessionID = std::move(sessionID);
    }
    if (_logcatListener.canReadFromLogcat()) {
        _logcatListener.Listen(*this, [this](const std::string& line) { Add(line); });
        _logcatListener.Start();
    } else {
        _console.emplace([this](LogLevel level, std::string_view line) { Add(Stamped(LogLetterOf(level), line)); });
    }
}

void LogCollector::Stop() {
    _logcatListener.Stop();
    StopListening();
    std::lock_guard lock(_mutex);
    CloseBatch();
}

void LogCollector::Flush() {
    std::lock_guard lock(_mutex);
    if (!_isFlushing) CloseBatch();
}

bool LogCollector::IsFlushing() const {
    std::lock_guard lock(_mutex);
    return _isFlushing;
}

void LogCollector::StopListening() {
    _logcatListener.Erase(*this);
    _console.reset();
}

std::string LogCollector::Stamped(char letter, std::string_view text) const {
    const std::string now = FormatDateTime(_clock.Now().Local(), "%Y-%m-%dT%H:%M:%S");
    return fmt::format("[{}] {} {} {}", gettid(), now, letter, text);
}

void LogCollector::Add(std::string line) {
    std::lock_guard lock(_mutex);
    _open.lines.push_back(std::move(line));
    const bool isDue = _clock.UtcNow() - _lastFlushTime > FLUSH_INTERVAL || _open.lines.size() > FLUSH_LINES;
    if (isDue && !_isFlushing) CloseBatch();
}

// Call it with _mutex locked.
void LogCollector::CloseBatch() {
    _lastFlushTime = _clock.UtcNow();
    if (_open.lines.empty()) return;
    _closed.push_back({_open.serverURL, _open.sessionID, std::exchange(_open.lines, {})});
    if (std::exchange(_isFlushing, true)) return;
    _mainThread.Post(WhileAlive(_self, [this] { UploadAll(); }));
}

Task<> LogCollector::UploadAll() {
    while (std::optional<Batch> batch = TakeClosedBatch()) co_await Upload(std::move(*batch));
}

std::optional<LogCollector::Batch> LogCollector::TakeClosedBatch() {
    std::lock_guard lock(_mutex);
    _isFlushing = !_closed.empty();
    if (_closed.empty()) return std::nullopt;
    Batch batch = std::move(_closed.front());
    _closed.pop_front();
    return batch;
}

Task<> LogCollector::Upload(Batch batch) {
    const int logId = ++_logId;
    const HttpRequest request = co_await _workers.Run(RequestFor, batch, logId);
    for (int attemptsLeft = 2; attemptsLeft >= 0; --attemptsLeft) {
        const Outcome outcome = Judge(co_await _http.Send(request));
        if (outcome == Outcome::Done) co_return;
        if (outcome == Outcome::RetryLater) co_await _mainThread.Delay((5 - attemptsLeft) * 0.113);
    }
    LogWarning("Failed to upload log {} to {}/{}, log Lost", logId, batch.serverURL, batch.sessionID);
}

HttpRequest LogCollector::RequestFor(const Batch& batch, int logId) {
    constexpr size_t LeastCompressedBytes = 500;
    HttpRequest request{
        .method = HttpMethod::Post,
        .url = batch.serverURL,
        .headers = {{"Content-Type", "text/plain"}, {"LOG-ID", std::to_string(logId)}, {"SESSION-ID", batch.sessionID}},
        .body = fmt::format("{}", fmt::join(batch.lines, "\n"))};
    if (request.body.size() >= LeastCompressedBytes) {
        request.body = Miscs::Gzip(request.body);
        request.headers.Set("Content-Encoding", "gzip");
    }
    return request;
}

LogCollector::Outcome LogCollector::Judge(const HttpOutcome& outcome) {
    using Kind = HttpFailure::Kind;
    if (!outcome.IsOk()) {
        const Kind kind = outcome.Error().kind;
        if (kind == Kind::BadAddress) LogError("The log cannot be posted: {}", outcome.Error().message);
        const bool mayPass = kind == Kind::BadAddress || kind == Kind::NameResolution || kind == Kind::Connect ||
                             kind == Kind::Send || kind == Kind::Receive;
        return mayPass ? Outcome::RetryLater : Outcome::Done;
    }
    if (!outcome.Data().IsSuccess()) return Outcome::Done;

    std::optional<LogPostResult> result;
    const auto parse = [&] { result = JsonHelper::ParseJson<LogPostResult>(outcome.Data().body); };
    if (!Guarded("The log server's answer is no JSON", parse)) return Outcome::RetryLater;
    if (!result) return Outcome::RetryAtOnce;
    if (result->err != 0) LogWarning("failed post to log server, err {}: {}", result->err, result->msg);
    return Outcome::Done;
}
