/*
 * Puts an item's model, background and animation into a preview. ShowItem picks them by the item's
 * type and hands treasure boxes and money to helpers of their own. ShowTreasureBox can also be
 * called directly, with a quality instead of an item.
 */
#include "view/ui/widgets/preview/item_preview.h"

#include "engine/base/scope.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/ui/widgets/items/item_texts.h"

namespace {

using Euler = UICameraControllerBase::PresetEuler;

constexpr float MoneyDistance = 7, BoxDistance = 9;

bool ShowMoney(UICameraControllerBase& preview, MoneyType money) {
    // Other kinds of money have no model here, so the preview's model is left as it was.
    if (money != MoneyType::Coin && money != MoneyType::Diamond) return false;
    const bool isCoin = money == MoneyType::Coin;
    isCoin ? preview.Background.SetCoinStyle() : preview.Background.SetDiamondStyle();
    preview.SetModel(isCoin ? "coin_pack_0" : "diamond_pack_0", Euler::MoneyPack, MoneyDistance);
    return true;
}

}  // namespace

bool ShowItem(UICameraControllerBase& preview, int itemId) {
    const auto& tables = preview.GetScope().Need<Configurator>();
    const ItemConfig* item = tables.Get<ItemConfig>().At(itemId);
    if (!item) return false;
    // Set before the type is known, so it also changes when the result is false for want of a
    // model. Coins and diamonds replace it with their own style.
    preview.Background.SetQualityStyle(int(item->quality));
    switch (item->type) {
        case ItemType::SoldierCard:
            preview.SetModel("soldier_" + item->detailed_key, Euler::Soldier, item->camera_distance);
            break;
        case ItemType::TowerCard:
            preview.SetModel(item->detailed_key, Euler::Tower, item->camera_distance);
            break;
        case ItemType::BuildingCard:
            preview.SetModel(BuildingOfCard(tables, *item), Euler::Building, item->camera_distance);
            preview.PlayAnimation("work");
            // Returns here because the shared ending would play "idle" instead of "work".
            return true;
        case ItemType::TreasureBox:
            ShowTreasureBox(preview, int(item->quality));
            return true;
        case ItemType::Currency:
            // A currency's item id is also its MoneyType.
            return ShowMoney(preview, MoneyType(itemId));
        default:
            return false;
    }
    preview.PlayAnimation("idle");
    return true;
}

void ShowTreasureBox(UICameraControllerBase& preview, int quality) {
    preview.Background.SetQualityStyle(quality);
    // The quality is part of the model's name: 2 gives "treasure_box_2".
    preview.SetModel("treasure_box_" + std::to_string(quality), Euler::TreasureBox, BoxDistance);
    preview.PlayAnimation("born");
}
