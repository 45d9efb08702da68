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
    int Count = 0;  // How many more attempts are allowed.
    std::function<void()> Invoke;
};

// Tells RedundancyManager::SetCallback that the action with this tag has failed.
struct NetReCallback {
    explicit NetReCallback(std::string tag) : Tag(std::move(tag)) {}
    virtual ~NetReCallback() = default;

    std::string Tag;

    // Returns whether to run the action again.
    virtual bool Callback(NetReAction& beforeAction) const {
        if (beforeAction.Count <= 0) return false;
        --beforeAction.Count;
        return true;
    }
};

// Not used by the game yet. Repeats failed actions, up to a limit. Thread-safe.
class RedundancyManager {
public:
    explicit RedundancyManager(Scope& app);

    // Runs the action at once, unless its tag is in use. The tag of a successful action stays in use.
    void AddAction(NetReAction action);
    void SetCallback(const NetReCallback& callback);

    // Keeps the callback until CleanUp or Clear, unless its tag is already in use.
    std::shared_ptr<NetReCallback> Store(std::shared_ptr<NetReCallback> callback);
    std::shared_ptr<NetReCallback> Take(const std::string& tag) const;  // Null for an unknown tag.
    bool CleanUp(const NetReCallback& callback);
    void Clear();

private:
    KitLog& _log;
    mutable std::mutex _mutex;  // Guards both maps. Never held while an action runs.
    std::map<std::string, NetReAction> _pending;
    std::map<std::string, std::shared_ptr<NetReCallback>> _stored;
};
