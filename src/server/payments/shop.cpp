#include "server/payments/shop.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

Shop::Shop(const ServerContent& content, const Configurator& tables, bool sellsConsumables)
    : tables(tables), skus(content.Read<std::vector<SkuRow>>("skus.json")), sellsConsumables(sellsConsumables) {}

const SkuRow* Shop::Find(Guid id) const {
    const auto found = std::ranges::find(skus, id, &SkuRow::id);
    return found == skus.end() ? nullptr : &*found;
}

bool Shop::IsOnSale(const SkuRow& sku) const {
    const IapConfig* offer = tables.Get<IapConfig>().Find(sku.iap_id);
    return offer && offer->open && (sellsConsumables || !offer->consumable);
}

const IapConfig& Shop::OfferOf(const std::string& iapId) const {
    const IapConfig* offer = tables.Get<IapConfig>().Find(iapId);
    return offer ? *offer : throw std::runtime_error("iap_config has no row " + iapId);
}

std::string PriceText(int price) { return fmt::format("{} {}.{:02}", Shop::Currency, price / 100, price % 100); }
