#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "online/platform/agents/pay_records.h"

class DataHelper;
class Scope;

// Payments in a store that belong to no order of the service yet, in an encrypted file. A damaged file is renamed, not
// deleted. All operations throw if the file cannot be opened at the moment.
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
