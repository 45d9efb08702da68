#pragma once

#include <string>
#include <utility>
#include <vector>

#include "online/platform/agents/pay_records.h"

struct ProductInfoIAP {
    std::string id, channelId, displayName;
    int count = 0;
    ConsumeType consumeType = ConsumeType::Consumable;
    int price = 0;  // In hundredths of the currency.
    std::string isoCurrencyCode;

    bool Consumable() const { return consumeType == ConsumeType::Consumable; }
    bool IsValid() const { return price > 0; }
    std::string PriceText() const;  // For example "1.99". Empty if there is no price.

    ProductInfoIAP& SetId(std::string value) { return Set(id, std::move(value)); }
    ProductInfoIAP& SetChannelId(std::string value) { return Set(channelId, std::move(value)); }
    ProductInfoIAP& SetDisplayName(std::string value) { return Set(displayName, std::move(value)); }
    ProductInfoIAP& SetCount(int value) { return Set(count, value); }
    ProductInfoIAP& SetConsumable(ConsumeType value) { return Set(consumeType, value); }
    ProductInfoIAP& SetPrice(int value) { return Set(price, value); }

private:
    template <typename T>
    ProductInfoIAP& Set(T& member, T value) {
        member = std::move(value);
        return *this;
    }
};

// The products that the platform's store has reported since the app started.
class StoreManagerIAP {
public:
    virtual ~StoreManagerIAP() = default;

    // Logs an error and returns null for an unknown id. The pointer is valid until the products change.
    const ProductInfoIAP* GetProduct(const std::string& id);
    const ProductInfoIAP* GetProductByChannelId(const std::string& channelId);

    // Replaces products with the same id and adds the others.
    void ReplaceProducts(const std::vector<ProductInfoIAP>& productInfos, bool clearOldInfos);
    void SetProductsInvalid();

    std::vector<ProductInfoIAP>& products();

protected:
    // Called once, before the first use. A subclass can add products of its own.
    virtual void AdjustProducts() {}

private:
    const ProductInfoIAP* Find(std::string ProductInfoIAP::*key, const std::string& value, const char* keyName);

    std::vector<ProductInfoIAP> _products;
    bool _adjusted = false;
};
