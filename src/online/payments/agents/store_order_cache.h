#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "online/platform/agents/pay_records.h"

class DataHelper;
class Scope;

// A file that keeps store payments until they are confirmed. The game does not add payments to it yet. Load, Add and
// Remove throw if the file can't be opened.
class StoreOrderCache {
public:
    explicit StoreOrderCache(Scope& app);

    std::vector<CacheOrderInfo> Load() const;
    void Add(const std::vector<CacheOrderInfo>& orders) const;
    void Remove(const std::string& thirdPartyOrderId) const;

private:
    std::filesystem::path File() const;
    void Save(std::vector<CacheOrderInfo> orders) const;

    const DataHelper& _files;
};
