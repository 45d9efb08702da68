#include "view/texts/unit_attributes.h"

#include <gmock/gmock.h>

#include "engine/files/folders.h"
#include "engine/text/rich_text.h"
#include "sim/data/localization.h"

namespace unit_attributes_test {

using testing::ElementsAre;
using testing::IsEmpty;

// Each line as "key text", without markup. A "+" marks a better value, and a "-" a worse one.
std::vector<std::string> Lines(const std::vector<AttributeText>& texts) {
    std::vector<std::string> lines;
    for (const auto& [key, text] : texts) {
        const bool isWorse = text.find(Miscs::ToSpriteName("negative_to")) != text.npos;
        const bool isBetter = text.find(Miscs::ToSpriteName("positive_to")) != text.npos;
        lines.push_back(std::string(key) + ' ' + Miscs::StripMarkup(text) + (isWorse ? " -" : isBetter ? " +" : ""));
    }
    return lines;
}

const UnitValues Archers = {
    .health = 60, .attack = 14, .weaponCount = 3, .area = 1, .interval = 1.5f, .soldierCount = 4};

TEST(UnitAttributes, TellHowANewUnitStrikes) {
    EXPECT_THAT(Lines(DescribeUnit(Archers).own),
                ElementsAre("health 60", "dmg 14×3", "atk_rate 1.5", "soldier_count 4"));

    UnitValues tower = Archers;
    tower.health = UnitValues::Invulnerable;
    tower.area = 1.1f;
    tower.weaponCount = 1;
    tower.soldierCount = 0;
    tower.attached = {{}, {5, 1}, {6, 2}};
    EXPECT_THAT(Lines(DescribeUnit(tower).own), ElementsAre("health ∞", "dmg_area 14", "atk_rate 1.5"));
    EXPECT_THAT(Lines(DescribeUnit(tower).ofAttachedWeapons), ElementsAre("dmg_attached 5", "dmg_attached 6×2"));

    UnitValues trap = tower;
    trap.interval = 0;
    EXPECT_THAT(Lines(DescribeUnit(trap).own), ElementsAre("health ∞", "dmg_area 14"));

    tower.damageType = DamageType::PATH;
    EXPECT_EQ(DescribeUnit(tower).own[1].key, "dmg_penetrate");
}

TEST(UnitAttributes, TellOnlyWhatAnUpgradeChanges) {
    UnitValues next = Archers;
    EXPECT_THAT(DescribeUpgrade(Archers, next).own, IsEmpty());
    next.interval = 2;
    EXPECT_THAT(Lines(DescribeUpgrade(Archers, next).own), ElementsAre("atk_rate 1.52 -"));
    next = Archers;
    next.extraAttack = 7, next.extraCount = 1;
    EXPECT_THAT(Lines(DescribeUpgrade(Archers, next).own), ElementsAre("dmg 4249 +")) << "no room for each shot";
    UnitValues one = Archers;
    one.weaponCount = next.weaponCount = 1;
    EXPECT_THAT(Lines(DescribeUpgrade(one, next).own), ElementsAre("dmg 1414+7 +"));

    next = {.health = 90, .attack = 14, .weaponCount = 4, .area = 2, .flight = 5, .interval = 1.5f, .soldierCount = 5};
    EXPECT_THAT(Lines(DescribeUpgrade(Archers, next).own),
                ElementsAre("health 6090 +", "dmg_area 14×314×4 +", "atk_radius 12 +", "soldier_count 45 +"));

    UnitValues now = Archers;
    now.attached = {{5, 1}, {}, {6, 2}, {7, 1}};
    next.attached = {{5, 1}, {9, 9}, {8, 3}};
    EXPECT_THAT(Lines(DescribeUpgrade(now, next).ofAttachedWeapons), ElementsAre("dmg_attached 68×23 +"));
}

TEST(UnitAttributes, OfACardAreToldInFull) {
    Localization texts;
    texts.LoadPacked(PackedDataFolder());
    UnitValues unit = Archers;
    unit.range = 6, unit.speed = 2.4f;
    EXPECT_THAT(Lines(DescribeCard(unit, texts)),
                ElementsAre("health 60", "dmg 14×3", "atk_rate 1.5秒", "atk_distance 6", "moving_speed 2.4",
                            "hit_fly 0", "soldier_count 4"));
    UnitValues next = unit;
    next.area = 1.5f, next.interval = 1.2f, next.soldierCount = 5;
    EXPECT_THAT(Lines(DescribeCardUpgrade(unit, next)),
                ElementsAre("atk_radius 11.5 +", "atk_rate 1.51.2 +", "soldier_count 45 +"));

    unit.soldierCount = 0, unit.towerCount = 3, unit.damageType = DamageType::PATH;
    EXPECT_THAT(Lines(DescribeCard(unit, texts)),
                ElementsAre("health 60", "dmg_penetrate 14×3", "weapon_distance 0", "atk_rate 1.5秒", "atk_distance 6",
                            "hit_fly 0", "building_count 3"));
}

}  // namespace unit_attributes_test
