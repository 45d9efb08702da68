#include "sim/buffs/buff_container.h"

#include <gtest/gtest.h>

#include <deque>
#include <functional>

namespace buff_container_test {

// A tower of player 1, and buffs to give it.
class BuffContainerTest : public testing::Test {
protected:
    GameBuffBase Buff(std::string key, std::string param) {
        GameBuffConfig& row = rows.emplace_back(GameBuffConfig{.buff_key = std::move(key), .param = std::move(param)});
        row.OnAfterDeserialize();
        GameBuffBase buff{.UniqueId = int(rows.size()), .PlayerId = 1, .BuffId = int(rows.size()) - 1, .config = &row};
        buff.Target = buff.Text(0);
        return buff;
    }

    std::deque<GameBuffConfig> rows;
    BuffContainer tower{{.playerId = 1, .key = "beacon", .tag_1 = "flame", .tag_2 = "watch"}, {}, 0};
};

TEST_F(BuffContainerTest, TakesWhatIsMeantForTheUnit) {
    for (const char* target : {"all", "beacon", "flame", "watch"})
        EXPECT_TRUE(tower.OnGameBuffAdded(Buff("atk_rate", std::string(target) + ",0.5"), 0)) << target;
    for (const char* target : {"catapult", "craft", ""})
        EXPECT_FALSE(tower.OnGameBuffAdded(Buff("atk_rate", std::string(target) + ",0.5"), 0)) << target;

    GameBuffBase foreign = Buff("atk_rate", "all,0.5");
    foreign.PlayerId = 2;
    EXPECT_FALSE(tower.OnGameBuffAdded(foreign, 0));
    EXPECT_FALSE(tower.OnGameBuffAdded(Buff("add_free_building", "beacon,1"), 0)) << "names it, but is not for units";
    EXPECT_FALSE(BuffContainer().OnGameBuffAdded(Buff("atk_rate", "all,0.5"), 0));
    EXPECT_EQ(tower.AttackAddRate(), Fix(2));

    const GameBuffBase craft = Buff("atk_rate", "craft,1");
    tower.SetExtraTag("craft");
    EXPECT_TRUE(tower.OnGameBuffAdded(craft, 0));
    EXPECT_FALSE(tower.OnGameBuffAdded(craft, 0));  // A buff is added only once.
    EXPECT_EQ(tower.AttackAddRate(), Fix(3));
    EXPECT_TRUE(tower.OnGameBuffRemoved(craft));
    EXPECT_FALSE(tower.OnGameBuffRemoved(craft));
    EXPECT_EQ(tower.AttackAddRate(), Fix(2));
}

TEST_F(BuffContainerTest, TheLastBuffFillsTheGap) {
    const GameBuffBase first = Buff("atk_rate", "all,0.5");
    tower.OnGameBuffAdded(first, 0);
    for (const char* key : {"crit_rate", "crit_mult", "atk_speed"}) tower.OnGameBuffAdded(Buff(key, "all,0.5"), 0);
    tower.OnGameBuffRemoved(first);
    std::vector<int> buffIds = {9};
    tower.ToUnsafeList(buffIds);
    EXPECT_EQ(buffIds, (std::vector{3, 1, 2}));
}

TEST_F(BuffContainerTest, AddsUpWithinTheBoundsOfTheKind) {
    const struct {
        const char* key;
        std::function<Fix(const BuffContainer&)> total;
        std::vector<const char*> values;
        Fix without, with;
    } cases[] = {
        {"atk_distance", &BuffContainer::AttackDistanceRate, {"-0.95"}, 1, Fix::PointOne},
        {"reduce_damage_rate", &BuffContainer::ReduceDamageRate, {"0.4", "0.3"}, 0, Fix(0.6)},
        {"reborn_rate", &BuffContainer::RebornRate, {"0.5"}, 0, Fix(0.5)},
        {"recover_hp_value", &BuffContainer::HealthRecoverValuePerSec, {"-3", "1"}, 0, 0},
        {"max_hp_rate", &BuffContainer::MaxHealthRate, {"0.25", " 0.5"}, 1, Fix(1.75)},
        {"add_weapon_count", &BuffContainer::AddWeaponCount, {"1", "2"}, 0, 3},
    };
    for (const auto& [key, total, values, without, with] : cases) {
        EXPECT_EQ(total(tower), without) << key;
        for (const char* value : values) tower.OnGameBuffAdded(Buff(key, std::string("all,") + value), 0);
        EXPECT_EQ(total(tower), with) << key;
    }
    EXPECT_EQ(tower.GetMaxHp(100), 175);
    tower.OnGameBuffAdded(Buff("max_hp_rate", "all,-3"), 0);
    EXPECT_EQ(tower.GetMaxHp(100), 1);
}

TEST_F(BuffContainerTest, HasNoUseForABuffThatChangesNothing) {
    const struct {
        const char* key;
        const char* param;
        int mostOfUse;
    } cases[] = {{"atk_rate", "all,0.5", 9},
                 {"random_atk_rate", "all,0.5,2", 1},
                 {"crit_burn", "all", 1},
                 {"crit_every_n_atk", "all,4", 1},
                 {"poison_rate", "all,0.5", 2}};
    for (const auto& [key, param, mostOfUse] : cases) {
        for (int count = 0; count < 9; ++count) {
            const GameBuffBase next = Buff(key, param);
            EXPECT_EQ(tower.HasUseFor(*next.config), count < mostOfUse) << key << " after " << count;
            tower.OnGameBuffAdded(next, 0);
        }
    }
    EXPECT_TRUE(tower.HasUseFor(*Buff("crit_every_n_atk", "all,3").config));
}

TEST_F(BuffContainerTest, CountsOthers) {
    using enum GameBuffType;
    tower.OnGameBuffAdded(Buff("atk_speed_by_unit_count", "all,0,0.5,0.1"), 0);
    EXPECT_EQ(tower.GetRateByCount(ATK_SPEED_BY_UNIT_COUNT, 3), Fix(0.1) * 3);
    EXPECT_EQ(tower.GetRateByCount(ATK_SPEED_BY_UNIT_COUNT, 7), Fix(0.5));
    tower.OnGameBuffAdded(Buff("atk_sp_by_all_unit_count", "all,0.2,0.5,0.1"), 0);
    EXPECT_EQ(tower.GetRateByCount(ATK_SPEED_BY_ALL_UNIT_COUNT, 1), Fix(0.2));
    tower.OnGameBuffAdded(Buff("atk_rate_if_tag_less_equal", "all,0.5,3"), 0);
    EXPECT_EQ(tower.GetRateIfCountLessThan(ATK_RATE_IF_TAG_LESS_EQUAL, 3), Fix::Half);
    EXPECT_EQ(tower.GetRateIfCountLessThan(ATK_RATE_IF_TAG_LESS_EQUAL, 4), Fix::Zero);
}

TEST_F(BuffContainerTest, RecoversFasterForAWhileAfterAHit) {
    tower.OnGameBuffAdded(Buff("hp_recover_speed_when_hurt", "all,2,3"), 10);
    EXPECT_EQ(tower.GetHpRecoverSpeedRateWhenHurt(12), Fix(2));
    EXPECT_EQ(tower.GetHpRecoverSpeedRateWhenHurt(13), Fix(0));
    tower.OnHurt(20);
    EXPECT_EQ(tower.GetHpRecoverSpeedRateWhenHurt(22), Fix(2));
}

}  // namespace buff_container_test
