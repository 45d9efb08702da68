#include "online/platform/kit/redundancy_manager.h"

#include "engine/base/scope.h"
#include "online/platform/kit/log/log_helper.h"

RedundancyManager::RedundancyManager(Scope& app) : _log(app.Get<KitLog>()) {}

void RedundancyManager::AddAction(NetReAction action) {
    std::unique_lock lock(_mutex);
    const bool isNew = _pending.try_emplace(action.Tag, action).second;
    lock.unlock();
    if (!isNew) return _log.LogError("fail add reaction tag: " + action.Tag);
    action.Invoke();
}

void RedundancyManager::SetCallback(const NetReCallback& callback) {
    std::unique_lock lock(_mutex);
    auto pending = _pending.extract(callback.Tag);
    lock.unlock();
    if (!pending) return _log.LogError("fail solve callback " + callback.Tag);
    if (!callback.Callback(pending.mapped())) return _log.LogError("no attempts are left for " + callback.Tag);
    AddAction(std::move(pending.mapped()));
}

std::shared_ptr<NetReCallback> RedundancyManager::Store(std::shared_ptr<NetReCallback> callback) {
    std::lock_guard lock(_mutex);
    if (!_stored.try_emplace(callback->Tag, callback).second) _log.LogError("fail store IReCallback " + callback->Tag);
    return callback;
}

std::shared_ptr<NetReCallback> RedundancyManager::Take(const std::string& tag) const {
    std::lock_guard lock(_mutex);
    const auto stored = _stored.find(tag);
    return stored == _stored.end() ? nullptr : stored->second;
}

bool RedundancyManager::CleanUp(const NetReCallback& callback) {
    std::lock_guard lock(_mutex);
    return !_stored.extract(callback.Tag).empty();
}

void RedundancyManager::Clear() {
    std::lock_guard lock(_mutex);
    _stored.clear();
}
