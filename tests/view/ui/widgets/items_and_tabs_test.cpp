#include <algorithm>

#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/data/text_colors.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/framework/screens/screens_fixture.h"
#include "view/ui/widgets/items/item_component.h"
#include "view/ui/widgets/items/reward_item_list_component.h"
#include "view/ui/widgets/tabs/ui_switcher.h"

namespace items_and_tabs_test {

using testing::ElementsAre;
using ItemsAndTabs = MenuScreensFixture;

constexpr int Coin = 1, PurpleCard = 7, Box = 15;

TEST_F(ItemsAndTabs, AListOfRewardsUsesItsCellsAgain) {
    Object& holder = Show(R"({"base": "kit_rewards"})");
    auto& list = *holder.Get<RewardItemListComponent>();
    const auto activeOfAll = [&] {
        return std::pair(int(std::ranges::count_if(holder.Children(), [](auto& cell) { return cell->IsActive(); })),
                         holder.ChildCount());
    };
    list.SetRewardItemList(std::vector<RewardItemData>(8, {Box, 1}));
    const auto first = holder.GetWithin<TreasureBoxRewardItem>();
    EXPECT_EQ(first->TimeText->Text(), "") << "it opens at once";
    first->ShowOpeningTime(Box);
    EXPECT_THAT(first->TimeText->Text(), testing::HasSubstr("time"));

    list.SetRewardItemList(std::vector<RewardItemData>(5, {Coin, 30}));
    EXPECT_EQ(activeOfAll(), std::pair(5, 8));
    EXPECT_EQ(first->CountText->Text(), "+30");
    EXPECT_EQ(first->TimeText->Text(), "");
    EXPECT_EQ(first->OutlineImage->Alpha(), 0);

    list.SetRewardItemList(std::vector<RewardItemData>(10, {PurpleCard, 2}));
    list.AddRewardItemList(std::vector<RewardItemData>(1, {Coin, 5}));
    EXPECT_EQ(activeOfAll(), std::pair(11, 11));
    EXPECT_EQ(list.ItemDataList().size(), 10u);
    list.Reset();
    list.SetRewardItemList({{Coin, 1}});
    EXPECT_EQ(activeOfAll(), std::pair(1, 1));
}

TEST_F(ItemsAndTabs, EveryItemHasANameAndAnIconOfItsOwn) {
    auto& cell = *Show(R"({"base": "treasure_box_reward_item"})").Get<TreasureBoxRewardItem>();
    auto& prefabs = app.Need<PrefabManager>();
    const PrefabManager::Icon standIns[] = {prefabs.GetBagItemIconSpriteByIconKey("bag_item_icon_default"),
                                            prefabs.GetBuildingIconSprite("default", false)};
    for (const ItemConfig& item : app.Need<Configurator>().Get<ItemConfig>()) {
        cell.Init({item.id, 1});
        EXPECT_EQ(cell.NameText->Text().find('_'), std::string::npos) << cell.NameText->Text();
        EXPECT_EQ(std::ranges::count(standIns, prefabs.GetItemIconByItemId(item.id)), 0) << item.id;
    }
}

TEST_F(ItemsAndTabs, AnItemShowsItsQuality) {
    auto& item = *Show(R"({"base": "kit_item"})").Get<ItemComponent>();
    item.SetItemData({Coin, 1}, true);
    item.SetItemData({PurpleCard, 12});
    EXPECT_EQ(item.EdgeImg->GetColor(), Miscs::GetQualityColor(ItemQuality::Purple));
    EXPECT_EQ(item.CountText->Text(), "12");
    EXPECT_FALSE(item.CountText->GetObject().IsActive());
}

TEST_F(ItemsAndTabs, TheOpenTabIsToldAgainOnlyByForce) {
    Show(R"({"Row": 4, "children": [{"name": "plain", "base": "kit_docker_tab"},
        {"name": "bag", "base": "kit_docker_tab", "DockerBtnHelper": {"dockerBtnActionType": "bag"}}]})");
    std::vector<int> told;
    DockerButtonGroup group;
    group.RegisterHandle(Named<Button>("plain"));
    group.RegisterHandle(Named<Button>("bag"));
    group.OnDockerIndexChanged.Listen(app, [&](int index) { told.push_back(index); });
    group.OnDockerActionChanged.Listen(app, [&](DockerBtnActionType action) { told.push_back(100 + int(action)); });
    Named<Button>("bag").onRefused.Listen(app, [&] { told.push_back(-1); });

    group.SetCurrentSelectIndex(0);
    Tap("bag");
    Tap("bag");
    EXPECT_EQ(group.GetLastIndex(), 0);
    EXPECT_FALSE(Named<RectTransform>("bag").State().gray);
    group.SetCurrentSelectIndex(1);
    group.SetCurrentSelectIndex(1, true);
    EXPECT_THAT(told, ElementsAre(0, 1, 104, 1, 104));
}

TEST_F(ItemsAndTabs, OfflineASwitcherLosesThePagesOfARoom) {
    Show(R"({"children": [{"name": "tabs", "Row": 4, "children": [{"name": "chat", "base": "kit_docker_tab"},
            {"name": "tasks", "base": "kit_docker_tab"}, {"name": "map", "base": "kit_docker_tab"}]},
            {"name": "chat_page"}, {"name": "task_page"}, {"name": "map_page"}],
        "UISwitcher": {"SwitchList": [{"TriggerButton": "chat", "Transform": "chat_page", "OnlyShowInRemoteRoom": true},
            {"TriggerButton": "tasks", "Transform": "task_page"},
            {"TriggerButton": "map", "Transform": "map_page", "HideByDisable": true}]}})");
    EXPECT_FALSE(Exists("chat") || Exists("chat_page"));
    EXPECT_EQ(Named("task_page").Scale().x, 1);
    EXPECT_FALSE(Named("map_page").IsActive());
    Tap("map");
    EXPECT_EQ(Named("task_page").Scale().x, 0);
    EXPECT_TRUE(Named("map_page").IsActive());
}

TEST_F(ItemsAndTabs, CardsGoWithTheirButtons) {
    for (const char* key : {"sample_rewards", "confirm_view"}) {
        const Ref<Object> card = app.Need<Templates>().Instantiate(key, canvas->GetObject());
        Wait(0.3);
        Tap("confirm");
        Wait(0.2);
        EXPECT_FALSE(card) << key;
    }
}

}  // namespace items_and_tabs_test
