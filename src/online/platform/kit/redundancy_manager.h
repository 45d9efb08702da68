#pragma once

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>

class KitLog;
class Scope;

struct NetReAction {
    std::string Tag;
    int MaxCount = 0;
    int Count = 0;  // How often it may still be repeated.
    std::function<void()> Invoke;
};

// The report that an attempt has failed.
struct NetReCallback {
    explicit NetReCallback(std::string tag) : Tag(std::move(tag)) {}
    virtual ~NetReCallback() = default;

    std::string Tag;

    // Whether the action runs again.
    virtual bool Callback(NetReAction& beforeAction) const {
        if (beforeAction.Count <= 0) return false;
        --beforeAction.Count;
        return true;
    }
};

// Not used by the game yet.
// Runs an action again each time that its failure is reported, a limited number of times. There is no report of
// success: its tag stays taken. What it refuses, it logs. Callable from every thread.
class RedundancyManager {
public:
    explicit RedundancyManager(Scope& app);

    // Runs it at once, unless one with its tag is pending.
    void AddAction(NetReAction action);
    void SetCallback(const NetReCallback& callback);

    // Callbacks kept by their tags, to be used again.
    std::shared_ptr<NetReCallback> Store(std::shared_ptr<NetReCallback> callback);
    std::shared_ptr<NetReCallback> Take(const std::string& tag) const;
    bool CleanUp(const NetReCallback& callback);
    void Clear();

private:
    KitLog& _log;
    mutable std::mutex _mutex;  // Guards both tables, and is never held while an action runs.
    std::map<std::string, NetReAction> _pending;
    std::map<std::string, std::shared_ptr<NetReCallback>> _stored;
};
