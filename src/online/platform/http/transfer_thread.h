#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <stop_token>
#include <thread>
#include <vector>

#include "engine/task/main_thread.h"
#include "online/platform/http/http_transfer.h"

// Runs all transfers on one thread. The destructor cancels them and destroys the waiting coroutines.
class TransferThread {
public:
    explicit TransferThread(MainThread& mainThread);
    ~TransferThread();
    TransferThread(const TransferThread&) = delete;
    TransferThread& operator=(const TransferThread&) = delete;

    Task<HttpOutcome> Run(HttpHop hop, std::stop_token stop);

private:
    struct Job;  // A transfer and the waiting coroutine. From Submit to Finish, only `_thread` may use it.

    void Submit(Job& job);
    void Work();
    bool BeginSubmitted();
    void FinishEnded();
    void Finish(Job& job, HttpOutcome outcome);
    void* ConnectionsCheckedBy(const std::shared_ptr<const CertificatePins>& pins);

    const HandOver _toMainThread;
    void* _multi = nullptr;

    std::mutex _mutex;  // Guards _submitted and _closing.
    std::vector<Job*> _submitted;
    bool _closing = false;

    std::vector<Job*> _running;
    std::map<std::shared_ptr<const CertificatePins>, void*> _connectionPools;
    std::thread _thread;
};
