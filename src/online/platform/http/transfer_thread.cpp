#include "online/platform/http/transfer_thread.h"

#include <curl/curl.h>

#include <algorithm>
#include <functional>
#include <optional>
#include <utility>

struct TransferThread::Job {
    HttpHop hop;
    std::stop_token stop;
    std::coroutine_handle<> waiting;
    std::optional<std::stop_callback<std::function<void()>>> wakeOnStop;
    std::optional<HttpTransfer> transfer;
    std::optional<HttpOutcome> outcome;
};

TransferThread::TransferThread(MainThread& mainThread) : _toMainThread(mainThread.Return()) {}

TransferThread::~TransferThread() {
    if (!_thread.joinable()) return;
    {
        std::lock_guard lock(_mutex);
        _closing = true;
    }
    curl_multi_wakeup(_multi);
    _thread.join();

    for (Job* job : _running) {
        curl_multi_remove_handle(_multi, job->transfer->Handle());
        job->waiting.destroy();
    }
    for (Job* job : _submitted) job->waiting.destroy();
    for (const auto& [pins, pool] : _connectionPools) curl_share_cleanup(pool);
    curl_multi_cleanup(_multi);
}

Task<HttpOutcome> TransferThread::Run(HttpHop hop, std::stop_token stop) {
    Job job;
    job.hop = std::move(hop);
    job.stop = std::move(stop);
    const HandOver finished([&](std::coroutine_handle<> waiting) {
        job.waiting = waiting;
        Submit(job);
    });
    co_await finished;
    co_return std::move(*job.outcome);
}

void TransferThread::Submit(Job& job) {
    if (!_thread.joinable()) {
        [[maybe_unused]] static const CURLcode once = curl_global_init(CURL_GLOBAL_DEFAULT);
        _multi = curl_multi_init();
        curl_multi_setopt(_multi, CURLMOPT_MAXCONNECTS, 64L);
        _thread = std::thread(&TransferThread::Work, this);
    }
    job.wakeOnStop.emplace(job.stop, [this] { curl_multi_wakeup(_multi); });
    {
        std::lock_guard lock(_mutex);
        _submitted.push_back(&job);
    }
    curl_multi_wakeup(_multi);
}

void TransferThread::Work() {
    constexpr int LongestSleepMilliseconds = 3'600'000;  // libcurl wakes up earlier for its next time-out.
    while (BeginSubmitted()) {
        int active = 0;
        curl_multi_perform(_multi, &active);
        FinishEnded();
        curl_multi_poll(_multi, nullptr, 0, LongestSleepMilliseconds, nullptr);
    }
}

// Begins the submitted jobs. False if the thread should end.
bool TransferThread::BeginSubmitted() {
    std::unique_lock lock(_mutex);
    if (_closing) return false;
    const std::vector<Job*> jobs = std::exchange(_submitted, {});
    lock.unlock();

    for (Job* job : jobs) {
        void* const pool = ConnectionsCheckedBy(job->hop.pins);
        CURL* const handle = job->transfer.emplace(std::move(job->hop)).Handle();
        curl_easy_setopt(handle, CURLOPT_SHARE, pool);
        curl_easy_setopt(handle, CURLOPT_PRIVATE, job);
        _running.push_back(job);
        if (job->stop.stop_requested()) continue;
        if (const CURLMcode added = curl_multi_add_handle(_multi, handle); added != CURLM_OK)
            Finish(*job, HttpFailure{HttpFailure::Kind::Connect, curl_multi_strerror(added)});
    }
    return true;
}

void TransferThread::FinishEnded() {
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(_multi, &left)) {
        Job* job = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &job);
        Finish(*job, job->transfer->TakeOutcome(message->data.result));
    }
    for (Job* job : std::vector(_running)) {
        if (job->stop.stop_requested()) Finish(*job, HttpFailure{HttpFailure::Kind::Cancelled, "Operation canceled"});
    }
}

void TransferThread::Finish(Job& job, HttpOutcome outcome) {
    curl_multi_remove_handle(_multi, job.transfer->Handle());
    job.transfer.reset();
    job.wakeOnStop.reset();
    job.outcome = std::move(outcome);
    std::erase(_running, &job);
    _toMainThread.await_suspend(job.waiting);
}

// Each set of pins has its own connections, because an open connection is not checked again.
void* TransferThread::ConnectionsCheckedBy(const std::shared_ptr<const CertificatePins>& pins) {
    void*& pool = _connectionPools[pins];
    if (!pool) {
        pool = curl_share_init();
        curl_share_setopt(pool, CURLSHOPT_SHARE, CURL_LOCK_DATA_CONNECT);
    }
    return pool;
}
