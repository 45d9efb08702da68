#include "online/platform/agents/store_manager_iap.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/log.h"

std::string ProductInfoIAP::PriceText() const {
    return IsValid() ? fmt::format("{}.{:02}", price / 100, price % 100) : "";
}

const ProductInfoIAP* StoreManagerIAP::GetProduct(const std::string& id) { return Find(&ProductInfoIAP::id, id, "id"); }

const ProductInfoIAP* StoreManagerIAP::GetProductByChannelId(const std::string& channelId) {
    return Find(&ProductInfoIAP::channelId, channelId, "channelId");
}

void StoreManagerIAP::ReplaceProducts(const std::vector<ProductInfoIAP>& productInfos, bool clearOldInfos) {
    if (clearOldInfos) products().clear();
    for (const ProductInfoIAP& product : productInfos) {
        const auto old = std::ranges::find(products(), product.id, &ProductInfoIAP::id);
        old == _products.end() ? _products.push_back(product) : void(*old = product);
    }
}

void StoreManagerIAP::SetProductsInvalid() {
    for (ProductInfoIAP& product : products()) product.price = -1;
}

std::vector<ProductInfoIAP>& StoreManagerIAP::products() {
    if (!std::exchange(_adjusted, true)) AdjustProducts();
    return _products;
}

const ProductInfoIAP* StoreManagerIAP::Find(std::string ProductInfoIAP::*key, const std::string& value,
                                            const char* keyName) {
    const auto found = std::ranges::find(products(), value, key);
    if (found != _products.end()) return &*found;
    LogError("IAP product not fount by {} : {}, products list count : {}", keyName, value, _products.size());
    return nullptr;
}
