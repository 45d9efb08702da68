#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/text/rich_text.h"
#include "sim/building/building_model.h"
#include "sim/building/building_worth.h"
#include "sim/building/resource_model.h"
#include "sim/commands/commands.h"
#include "sim/data/localization.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/text_colors.h"
#include "sim/units/progress/lab_model.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/level_up_requests.h"
#include "sim/units/soldiers/bonds.h"
#include "sim/units/soldiers/defence_towers.h"
#include "sim/units/soldiers/soldier_groups.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/panels/begun_match_fixture.h"
#include "view/panels/choices/army_tabs.h"
#include "view/panels/choices/lab_level_up_panel.h"
#include "view/panels/choices/soldier_level_up_panel.h"
#include "view/panels/choices/town_tabs.h"
#include "view/texts/building_gains.h"
#include "view/texts/language_setting.h"
#include "view/texts/unit_attributes.h"
#include "view/ui/framework/screens/screens_fixture.h"

namespace choices_test {

struct ChoicesTest : BegunMatchFixture {
    const LevelUpModel& Levels() { return TheMatch().Need<LevelUpModel>(); }

    void ExpectRoomForAllLines(const Object& hand) {
        for (const Ref<Label>& label : hand.GetAllWithin<Label>()) {
            const TextLayout& layout = label->Layout();
            EXPECT_FALSE(label->GetObject().IsActive() && (layout.IsCut() || layout.Overflows()))
                << label->ParsedText();
        }
    }
};

TEST_F(ChoicesTest, AResearchCardIsTakenOnce) {
    TheMatch().Need<LevelUpModel>().AddExp(100);
    OpenResearch();
    EXPECT_TRUE(IsPaused());
    const int wood = Stock("wood");
    const Fix exp = Levels().CurrentExp();
    const int need = Levels().NeedExp(0);

    Tap("level_up_tab_resource");
    Wait(0.3);
    EXPECT_FALSE(Exists("level_up_tab_lab") && Named("level_up_tab_lab").IsActive());
    DoubleTap("take");
    ExpectNothingLeftBehind();
    EXPECT_EQ(Levels().CurrentLevel(), 1);
    EXPECT_LT(Levels().CurrentExp(), exp - need + 1);
    EXPECT_EQ(Stock("wood"), wood + 30);
}

TEST_F(ChoicesTest, EveryResearchCardTellsAllItBrings) {
    LevelUpContentDao hand;
    for (const LabItemConfig& discovery : TheMatch().Need<Configurator>().Get<LabItemConfig>())
        hand.selections.emplace_back(LevelUpSelectionInfoUnlockBuildingDao{{}, discovery.id});
    for (const DuplicateItemConfig& building : TheMatch().Need<Configurator>().Get<DuplicateItemConfig>())
        hand.selections.emplace_back(LevelUpSelectionInfoAddBuildingCountDao{{}, building.building_key});
    for (const char* language : {"english", "chinese"}) {
        app.Need<LanguageSetting>().Choose(language);
        Panels().Show<LabLevelUpPanel>("lab_level_up_panel", hand);
        Wait(1);
        ExpectRoomForAllLines(Named("lab_level_up_panel/hand"));
        for (const auto& card : Named("lab_level_up_panel/hand").GetAllWithin<LevelUpTabAddBuildingCount>()) {
            const auto& building = *TheMatch().Need<Configurator>().Get<BuildingConfig>().Find(card->GetBuildingKey());
            EXPECT_THAT(card->resText->Text(), testing::HasSubstr(DescribeFigures(Scene(), building).effects));
        }
        Panels().PopPanel();
        Wait(1);
    }
}

TEST_F(ChoicesTest, ACardThatThePlayerLacksPermitsNothing) {
    const std::string building = TheMatch().Need<Configurator>().Get<DuplicateItemConfig>().At(0)->building_key;
    LevelUpContentDao hand;
    for (const bool isOwned : {true, false})
        hand.selections.emplace_back(LevelUpSelectionInfoAddBuildingCountDao{{}, building, isOwned});
    Panels().Show<LabLevelUpPanel>("lab_level_up_panel", hand);
    const auto cards = Named("lab_level_up_panel/hand").GetAllWithin<LevelUpTabAddBuildingCount>();
    ASSERT_EQ(cards.size(), 2);
    EXPECT_TRUE(cards[0]->permission->IsActive());
    EXPECT_FALSE(cards[1]->permission->IsActive());
    EXPECT_EQ(cards[1]->QualityText->ParsedText(), "Rare") << "as in the market";
}

// The lines must fit even if the army's bonds have made the numbers longer.
TEST_F(ChoicesTest, EveryArmyCardHasRoomForItsLines) {
    const Configurator& tables = TheMatch().Need<MatchTables>().Of(LocalPlayer);
    SoldierModel& army = TheMatch().Need<SoldierModel>();
    const int64_t player = TheMatch().Need<MatchSetup>().localPlayerId;
    std::vector<LevelUpSelection> cards;
    for (const DefenceTowerConfig& kind : tables.Get<DefenceTowerConfig>()) {
        TheMatch().Need<DefenceTowers>().AddDefenceTower(kind.building_key, player);
        cards.emplace_back(LevelUpSelectionInfoAddDefenceTowerDao{{}, kind.building_key});
        cards.emplace_back(LevelUpSelectionInfoUpgradeDefenceTowerDao{{}, kind.building_key});
    }
    for (const SoldierGroupConfig& kind : tables.Get<SoldierGroupConfig>()) {
        const int id = TheMatch().Need<SoldierGroups>().AddSoldierGroup(kind.id, 0, player)->groupId;
        cards.emplace_back(LevelUpSelectionInfoAddNewSoldierGroupDao{{}, kind.id});
        cards.emplace_back(LevelUpSelectionInfoUpgradeMilitaryDao{{}, id});
    }
    RunMatchTo(12);
    for (const int level : {0, 1}) {
        for (const auto& kind : tables.Get<DefenceTowerConfig>())
            army.GetDefenceTowerDaoByKey(kind.building_key, player)->level = level;
        for (SoldierGroupDao& group : army.GetSoldierGroupList()) group.level = level;
        for (const char* language : {"english", "chinese"}) {
            app.Need<LanguageSetting>().Choose(language);
            LevelUpContentDao hand;
            hand.paid = true;
            hand.selections = cards;
            Panels().Show<SoldierLevelUpPanel>("soldier_level_up_panel", hand);
            Wait(1);
            ExpectRoomForAllLines(Named("soldier_level_up_panel/hand"));
            for (const Ref<LevelUpTabUnit>& card :
                 Named("soldier_level_up_panel/hand").GetAllWithin<LevelUpTabUnit>()) {
                for (const Ref<Object>& lines : {card->AttrItemHolder, card->AttachedWeaponHolder})
                    EXPECT_GE(RectTransform::Of(*lines).WorldRect().y,
                              RectTransform::Of(card->GetObject()).WorldRect().y)
                        << card->TitleText->ParsedText();
            }
            Panels().PopPanel();
            Wait(1);
        }
    }
}

// A new unit may raise a bond to its next tier. The values on its card must include that tier.
TEST_F(ChoicesTest, AnArmyCardPromisesWhatTheUnitWillHave) {
    const Configurator& tables = TheMatch().Need<MatchTables>().Of(LocalPlayer);
    const SoldierModel& army = TheMatch().Need<SoldierModel>();
    const int64_t player = TheMatch().Need<MatchSetup>().localPlayerId;
    const auto join = [](const UnitValues& unit) {
        std::string lines;
        for (const AttributeText& line : DescribeUnit(unit).own) lines += fmt::format("{} {}\n", line.key, line.text);
        return lines;
    };
    const auto promise = [&](const std::string& key, const auto& kind, const std::vector<int>& ownBuffs) {
        return TheMatch().Need<Bonds>().BuffsOfNewUnit({player, key, kind.tag_1, kind.tag_2, ""}, ownBuffs);
    };
    int second = 10;
    for (const DefenceTowerConfig& kind : tables.Get<DefenceTowerConfig>()) {
        const std::string& key = kind.building_key;
        const BuildingWeaponConfig& weapon = *tables.Get<BuildingWeaponConfig>().Find(KeyAtLevel(key, 0));
        const auto figures = [&](const BuffContainer& buffs) {
            return join(ValuesOf(weapon, *tables.Get<BuildingConfig>().Find(key), tables, buffs));
        };
        const std::string promised = figures(promise(key, kind, weapon.buffs));
        TheMatch().Need<DefenceTowers>().AddDefenceTower(key, player);
        RunMatchTo(++second);  // The buffs of the previous bond tier have to end first.
        EXPECT_EQ(promised, figures(army.CreateFakeBuffContainer(*army.GetDefenceTowerDaoByKey(key)))) << key;
    }
    for (const SoldierGroupConfig& kind : tables.Get<SoldierGroupConfig>()) {
        const std::string& key = kind.soldier_key_prefix;
        const SoldierConfig& soldier = *tables.Get<SoldierConfig>().Find(KeyAtLevel(key, 0));
        const auto figures = [&](const BuffContainer& buffs) { return join(ValuesOf(soldier, 1, tables, buffs)); };
        const std::string promised = figures(promise(key, kind, soldier.buffs));
        const SoldierGroupDao& group = *TheMatch().Need<SoldierGroups>().AddSoldierGroup(kind.id, 0, player);
        RunMatchTo(++second);
        EXPECT_EQ(promised, figures(group.buffs)) << key;
    }
}

TEST_F(ChoicesTest, AnUpgradeCountsTheSoldiersThatABuffHasAdded) {
    const int64_t player = TheMatch().Need<MatchSetup>().localPlayerId;
    const auto& tables = TheMatch().Need<Configurator>();
    const SoldierGroupConfig& archers = *tables.Get<SoldierGroupConfig>().Find("heron_archer");
    const SoldierGroupDao& group = *TheMatch().Need<SoldierGroups>().AddSoldierGroup(archers.id, 0, player);
    const auto addsSoldiers = [](const GameBuffConfig& buff) { return buff.type == GameBuffType::ADD_SOLDIER_COUNT; };
    const GameBuffConfig& twoMore = *std::ranges::find_if(tables.Get<GameBuffConfig>(), addsSoldiers);
    TheMatch().Need<GameBuffController>().AddBuff(twoMore.id, player, "heron_archer");
    LevelUpContentDao hand;
    hand.paid = true;
    hand.selections.emplace_back(LevelUpSelectionInfoUpgradeMilitaryDao{{}, group.groupId});
    Panels().Show<SoldierLevelUpPanel>("soldier_level_up_panel", hand);
    Wait(1);
    std::vector<std::string> lines;
    for (const Ref<Label>& label : Named("soldier_level_up_panel/hand").GetAllWithin<Label>())
        lines.push_back(Miscs::StripMarkup(label->Text()));
    EXPECT_THAT(lines, testing::Contains("79"));  // "7 → 9", without its arrow.
}

// A boon's card shows how the unit's values will change, even if the boon grows with the army.
TEST_F(ChoicesTest, ABoonPromisesTheFiguresThatTheUnitGets) {
    app.Need<LanguageSetting>().Choose("english");
    const int64_t player = TheMatch().Need<MatchSetup>().localPlayerId;
    const Configurator& tables = TheMatch().Need<MatchTables>().Of(LocalPlayer);
    const SoldierGroupConfig& archers = *tables.Get<SoldierGroupConfig>().Find("heron_archer");
    const SoldierGroupDao& group = *TheMatch().Need<SoldierGroups>().AddSoldierGroup(archers.id, 0, player);
    const SoldierConfig& archer = *TheMatch().Need<SoldierModel>().GetSoldierConfig(group, 0);
    const auto figures = [&] { return ValuesOf(archer, 0, tables, group.buffs, CountsFor(GetMatch(), group)); };
    RunMatchTo(12);
    for (const std::string name : {"buff_name_sharper_points", "buff_name_marching_song"}) {
        const auto& card = *std::ranges::find(tables.Get<InGameBuffConfig>(), name, &InGameBuffConfig::name_key);
        const UnitValues before = figures();
        LevelUpContentDao hand;
        hand.paid = true;
        hand.selections.emplace_back(LevelUpSelectionInfoAddInGameBuffDao{{}, card.id, "heron_archer"});
        Panels().Show<SoldierLevelUpPanel>("soldier_level_up_panel", hand);
        Wait(1);
        Tap("level_up_tab_hero_buff");
        Wait(1);
        const std::string promise = Miscs::StripMarkup(Named<Label>("select/intro").Text());
        Panels().PopPanel();
        Wait(1);
        for (const int buff : card.buff_list)
            TheMatch().Need<GameBuffController>().AddBuff(buff, player, "heron_archer");
        const UnitValues after = figures();
        if (after.attack != before.attack)
            EXPECT_THAT(promise, testing::HasSubstr(fmt::format("Damage {}{}", before.attack, after.attack)));
        else
            EXPECT_THAT(promise, testing::HasSubstr(fmt::format("Reload {}{}", before.interval, after.interval)));
        EXPECT_TRUE(after.attack > before.attack || after.interval < before.interval) << name;
    }
}

TEST_F(ChoicesTest, ABoonSaysWhenItIsOfNoUseNow) {
    const int64_t player = TheMatch().Need<MatchSetup>().localPlayerId;
    const Configurator& tables = TheMatch().Need<MatchTables>().Of(LocalPlayer);
    const auto& texts = app.Need<Localization>();
    const int archers = tables.Get<SoldierGroupConfig>().Find("heron_archer")->id;
    SoldierGroupDao& group = *TheMatch().Need<SoldierGroups>().AddSoldierGroup(archers, 0, player);
    const auto& bonds = TheMatch().Need<Bonds>();
    const auto card = [&](const std::string& name) {
        const std::string key = "buff_name_" + name;
        const auto& boon = *std::ranges::find(tables.Get<InGameBuffConfig>(), key, &InGameBuffConfig::name_key);
        LevelUpContentDao hand;
        hand.paid = true;
        hand.selections.emplace_back(LevelUpSelectionInfoAddInGameBuffDao{{}, boon.id, "heron_archer"});
        Panels().Show<SoldierLevelUpPanel>("soldier_level_up_panel", hand);
        Wait(1);
        std::string text = Named<Label>("level_up_tab_hero_buff/body/what").Text();
        Tap("level_up_tab_hero_buff");
        Wait(1);
        text += "|" + Named<Label>("select/intro").Text();
        Panels().PopPanel();
        Wait(1);
        return text;
    };
    using testing::HasSubstr, testing::Not;
    const std::string crowded = texts.GetLocalizedStr("boon_idle_bond", {"3"}),
                      grown = texts.GetLocalizedStr("boon_idle_last_level"),
                      unseen = texts.GetLocalizedStr("boon_seen_in_fight");
    EXPECT_THAT(card("lone_wolf"), AllOf(Not(HasSubstr(crowded)), Not(HasSubstr(unseen))));
    EXPECT_THAT(card("field_promotion"), AllOf(Not(HasSubstr(grown)), Not(HasSubstr(unseen))));
    EXPECT_THAT(card("nightshade"), HasSubstr(unseen));
    for (const SoldierGroupConfig& kind : tables.Get<SoldierGroupConfig>()) {
        if (bonds.GetSameTagCount(group) < 3 &&
            (kind.tag_1 == group.config->tag_1 || kind.tag_2 == group.config->tag_1))
            TheMatch().Need<SoldierGroups>().AddSoldierGroup(kind.id, 0, player);
    }
    ASSERT_EQ(bonds.GetSameTagCount(group), 3);
    EXPECT_THAT(card("lone_wolf"), AllOf(HasSubstr(crowded), Not(HasSubstr(unseen))));
    group.level = group.LevelCount() - 1;
    EXPECT_THAT(card("field_promotion"), HasSubstr(grown));
}

// Some boons only work while the unit's bond is small.
TEST_F(ChoicesTest, ACardSaysWhichBoonsItsBondEnds) {
    const int64_t player = TheMatch().Need<MatchSetup>().localPlayerId;
    const Configurator& tables = TheMatch().Need<MatchTables>().Of(LocalPlayer);
    const auto group = [&](std::string_view key) { return tables.Get<SoldierGroupConfig>().Find(key)->id; };
    const auto boon = [&](const std::string& name) {
        return std::ranges::find(tables.Get<InGameBuffConfig>(), name, &InGameBuffConfig::name_key)->id;
    };
    for (const char* key : {"heron_archer", "gatekeeper"})  // Both have the tag "watch".
        TheMatch().Need<SoldierGroups>().AddSoldierGroup(group(key), 0, player);
    TheMatch().Need<DefenceTowers>().AddDefenceTower("catapult", player);  // Like gatekeepers, it has the tag "hearth".
    for (const char* key : {"heron_archer", "catapult"})
        TheMatch().Need<Commands>().Send(AddHeroBuff{.id = boon("buff_name_lone_wolf"), .target = key});
    RunMatchTo(12);

    const auto& texts = app.Need<Localization>();
    const auto ending = [&](const std::string& unit) {
        return Miscs::SetDecreasedColor(texts.GetLocalizedStr(
            "boon_ends_by_bond", {texts.GetLocalizedStr("buff_name_lone_wolf"), texts.GetLocalizedStr(unit)}));
    };
    const std::string archers = ending("soldier_name_heron_archer"), catapult = ending("building_name_catapult");
    const int furtherBond = boon("buff_name_new_colours");
    struct Case {
        LevelUpSelection card;
        bool endsArchers, endsCatapult;
    };
    const Case cases[] = {
        {LevelUpSelectionInfoAddNewSoldierGroupDao{{}, group("lantern_dancer")}, true, false},
        {LevelUpSelectionInfoAddNewSoldierGroupDao{{}, group("drummer")}, false, true},
        {LevelUpSelectionInfoAddNewSoldierGroupDao{{}, group("harpooner")}, false, false},
        {LevelUpSelectionInfoAddDefenceTowerDao{{}, "beacon"}, true, false},
        {LevelUpSelectionInfoUpgradeDefenceTowerDao{{}, "catapult"}, false, false},
        {LevelUpSelectionInfoAddInGameBuffDao{{}, furtherBond, "catapult", "watch"}, true, true},
        {LevelUpSelectionInfoAddInGameBuffDao{{}, furtherBond, "catapult", "flame"}, false, false},
    };
    const auto intros = [&] {
        LevelUpContentDao hand;
        hand.paid = true;
        for (const Case& offer : cases) hand.selections.push_back(offer.card);
        Panels().Show<SoldierLevelUpPanel>("soldier_level_up_panel", hand);
        std::vector<std::string> all;
        for (const Ref<LevelUpTabBase>& card : Named("soldier_level_up_panel/hand").GetAllWithin<LevelUpTabBase>())
            all.push_back(card->GetSelectedIntro());
        Panels().PopPanel();
        Wait(1);
        return all;
    };
    const std::vector<std::string> before = intros();
    ASSERT_EQ(before.size(), std::size(cases));
    for (size_t i = 0; i < before.size(); ++i) {
        EXPECT_EQ(before[i].find(archers) != std::string::npos, cases[i].endsArchers) << before[i];
        EXPECT_EQ(before[i].find(catapult) != std::string::npos, cases[i].endsCatapult) << before[i];
    }
    TheMatch().Need<SoldierGroups>().AddSoldierGroup(group("lantern_dancer"), 0, player);
    EXPECT_THAT(intros(), testing::Each(testing::Not(testing::HasSubstr(archers)))) << "it has ended";
}

TEST_F(ChoicesTest, ACardOfTheLastLevelShowsItsPrice) {
    const int64_t player = TheMatch().Need<MatchSetup>().localPlayerId;
    SoldierGroupDao& group = *TheMatch().Need<SoldierGroups>().AddSoldierGroup(0, 0, player);
    const auto showsBanner = [&] {
        LevelUpContentDao hand;
        hand.paid = true;
        hand.selections.emplace_back(LevelUpSelectionInfoUpgradeMilitaryDao{{}, group.groupId});
        Panels().Show<SoldierLevelUpPanel>("soldier_level_up_panel", hand);
        Wait(1);
        const std::string stars = Named<Label>("level_up_tab_upgrade_soldier_group/body/stars").Text();
        Panels().PopPanel();
        Wait(1);
        return stars.find("banner") != std::string::npos;
    };
    EXPECT_FALSE(showsBanner());
    group.level = group.LevelCount() - 2;
    EXPECT_TRUE(showsBanner());
}

// A boon can promote a unit in the tick in which the player opens the training.
TEST_F(ChoicesTest, ACardOfAUnitThatHasReachedItsLastLevelIsRefused) {
    const int64_t player = TheMatch().Need<MatchSetup>().localPlayerId;
    SoldierGroupDao& group = *TheMatch().Need<SoldierGroups>().AddSoldierGroup(0, 0, player);
    DefenceTowerDao& tower = *TheMatch().Need<DefenceTowers>().AddDefenceTower("trebuchet_0", player);
    group.level = group.LevelCount() - 1;
    tower.level = tower.config->MaxLevel() - 1;
    LevelUpContentDao hand;
    hand.paid = true;
    hand.selections.emplace_back(LevelUpSelectionInfoUpgradeMilitaryDao{{}, group.groupId});
    hand.selections.emplace_back(LevelUpSelectionInfoUpgradeDefenceTowerDao{{}, tower.key});
    TheMatch().Need<LevelUpModel>().AddSoldierUpgradeContent(hand);
    Panels().Show<SoldierLevelUpPanel>("soldier_level_up_panel", hand);
    for (const char* card : {"level_up_tab_upgrade_soldier_group", "level_up_tab_upgrade_defence_tower"}) {
        Wait(1);
        Tap(card);
        Wait(1);
        Tap("take");
        EXPECT_TRUE(IsOpen<SoldierLevelUpPanel>()) << card;
        Tap("back");
    }
}

TEST_F(ChoicesTest, TheGreaterHallsCardPromisesWhatItsUpgradeBrings) {
    const auto& tables = TheMatch().Need<Configurator>();
    const auto givesStone = [](const GameBuffConfig& buff) { return buff.param.starts_with("stone,0."); };
    TheMatch().Need<GameBuffController>().AddBuff(std::ranges::find_if(tables.Get<GameBuffConfig>(), givesStone)->id);
    const BuildingDao* hall = TheMatch().Need<BuildingModel>().GetHeadquarter(LocalPlayer);
    int stone = 0;
    for (const ResourceKeyPairDelta& change : TheMatch().Need<BuildingWorth>().GetBuildingUpgradeProfit({hall}))
        if (change.key == "stone") stone = change.deltaChange;
    EXPECT_GT(stone, 3) << "as the tables say without the buff";
    const auto& greater = *tables.Get<BuildingConfig>().Find("headquarter_1");
    EXPECT_THAT(DescribeFigures(Scene(), greater).brings,
                testing::HasSubstr(fmt::format("<sprite name=stone>+{}", stone)));
}

TEST_F(ChoicesTest, AnOpenHandFollowsTheStores) {
    TheMatch().Need<LevelUpModel>().AddExp(100);
    OpenResearch();
    auto& stock = TheMatch().Need<ResourceModel>();
    const auto& card = *app.Need<Scenes>().Find<LevelUpTabResources>();
    const std::string noRoom = app.Need<Localization>().GetLocalizedStr("gift_lost_all", {"30"});
    EXPECT_THAT(card.resText->ParsedText(), testing::HasSubstr("+30"));
    stock.OnMakeResourceModification({{"wood", 10000}});
    Wait(0.6);
    EXPECT_THAT(card.resText->ParsedText(), testing::HasSubstr(noRoom));

    Tap("level_up_tab_resource");
    const auto& question = *app.Need<Scenes>().Find<LabLevelUpPanel>()->selectedIntroText;
    EXPECT_THAT(question.ParsedText(), testing::HasSubstr(noRoom));
    stock.OnMakeResourceModification({{"wood", -50}});
    Wait(0.6);
    EXPECT_THAT(question.ParsedText(), testing::HasSubstr("×30"));
}

TEST_F(ChoicesTest, AnotherTapOnTheCardChangesNothing) {
    TheMatch().Need<LevelUpModel>().AddExp(100);
    OpenResearch();
    Tap("level_up_tab_resource");
    Wait(0.5);
    Tap("level_up_tab_resource");
    Wait(1);
    EXPECT_TRUE(IsOpen<LabLevelUpPanel>());
    EXPECT_EQ(Levels().CurrentLevel(), 0);
}

TEST_F(ChoicesTest, ThePlayerMayLookAtTheCardsAndLeave) {
    TheMatch().Need<LevelUpModel>().AddExp(10);
    OpenResearch();
    Tap("level_up_tab_lab");
    Wait(0.3);
    Tap("back");
    Wait(0.3);
    Tap("level_up_tab_resource");
    Wait(0.3);
    TapAt({20, 700});  // A tap beside the card.
    Wait(0.3);
    EXPECT_TRUE(Named("level_up_tab_lab").IsActive());
    DoubleTap("later");
    ExpectNothingLeftBehind();
    EXPECT_EQ(Levels().CurrentLevel(), 0);

    // Without enough experience, the player cannot take a research card.
    OpenResearch();
    TheMatch().Need<LevelUpModel>().AddExp(-5);
    Tap("level_up_tab_resource");
    Wait(0.3);
    Tap("take");
    Wait(0.3);
    EXPECT_TRUE(IsOpen<LabLevelUpPanel>());
}

TEST_F(ChoicesTest, ATapBesideSaysThatAChoiceIsWanted) {
    TheMatch().Need<LevelUpModel>().AddExp(10);
    OpenResearch();
    TapAt({20, 30});
    Frame();
    EXPECT_EQ(Named("hint_text").GetWithin<Label>()->ParsedText(),
              app.Need<Localization>().GetLocalizedStr("panel_choose_first"));
    EXPECT_TRUE(IsOpen<LabLevelUpPanel>());
}

TEST_F(ChoicesTest, TheBackKeyTakesTheVisibleWayBack) {
    const auto goBack = [this] {
        Frame([](Input& input) { input.strokes = {{KeyStroke::Escape}}; });
        Wait(0.5);
    };
    TheMatch().Need<LevelUpModel>().AddExp(10);
    OpenResearch();
    Tap("level_up_tab_resource");
    Wait(0.5);
    goBack();
    EXPECT_TRUE(IsOpen<LabLevelUpPanel>() && Named("level_up_tab_lab").IsActive()) << "back to all cards";
    goBack();
    ExpectNothingLeftBehind();
    EXPECT_EQ(Levels().CurrentLevel(), 0);

    for (const bool isPaid : {false, true}) {
        LevelUpContentDao hand;
        hand.paid = isPaid;
        hand.selections.emplace_back(LevelUpSelectionInfoAddNewSoldierGroupDao{{}, 2});
        Panels().Show<SoldierLevelUpPanel>("soldier_level_up_panel", hand);
        Wait(1);
        goBack();
        ExpectNothingLeftBehind();
    }
}

TEST_F(ChoicesTest, ResearchOffersTheHallsUpgradeOnceAllHaveResearchedItAndUntilItIsOrdered) {
    LabModel& lab = TheMatch().Need<LabModel>();
    for (int id = 0; const LabItemConfig* item = lab.GetLabItemConfigByIndex(id); ++id) lab.UnlockLabItem(*item);
    TheMatch().Need<LevelUpModel>().AddExp(10);
    BuildingDao& hall = *TheMatch().Need<BuildingModel>().GetHeadquarter(LocalPlayer);
    const auto isOffered = [this] {
        OpenResearch();
        const bool isShown = app.Need<Scenes>().Find<LabLevelUpPanel>()->HeadquarterHints->IsActive();
        Panels().PopPanel();
        Wait(1);
        return isShown;
    };
    EXPECT_FALSE(isOffered()) << "a player has yet to permit it";
    for (const LocalPlayerInfo& player : TheMatch().Need<MatchSetup>().players)
        lab.PermitHeadquarterLevel(player.PlayerId, TheMatch().Need<BuildingModel>().Data().headquarterLevel + 1);
    EXPECT_TRUE(isOffered());
    hall.building_state = BuildingStateType::WAIT_UPGRADING;
    EXPECT_FALSE(isOffered());
}

}  // namespace choices_test
