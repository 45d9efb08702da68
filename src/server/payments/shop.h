#pragma once

#include <string>
#include <vector>

#include "server/calls/server_content.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"

// The name and the price of an in-app offer. `iap_id` is the offer's key in the game's tables.
struct SkuRow {
    Guid id;
    std::string iap_id;
    Bilingual name;
    int price = 0;  // In hundredths of the shop's currency.
    RECORD(SkuRow, id, iap_id, name, price)
};

// The goods that this server sells for free: "skus.json" of its content.
struct Shop {
    static constexpr const char* Currency = "XTS";  // The currency code reserved for tests.

    Shop(const ServerContent& content, const Configurator& tables, bool sellsConsumables);

    const SkuRow* Find(Guid id) const;  // Also finds goods that are not on sale now.
    bool IsOnSale(const SkuRow& sku) const;

    // Throws if the offer is no longer in the tables.
    const IapConfig& OfferOf(const std::string& iapId) const;

    const Configurator& tables;
    const std::vector<SkuRow> skus;
    const bool sellsConsumables;  // Only true on servers for tests, because players could get any number for free.
};

std::string PriceText(int price);  // PriceText(499) is "XTS 4.99".
