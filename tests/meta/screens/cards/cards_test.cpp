#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/text/rich_text.h"
#include "meta/game_at_the_menu.h"
#include "meta/screens/cards/card_figures.h"
#include "meta/screens/cards/card_upgrade_result_view.h"
#include "meta/screens/cards/preset_card_detail_view.h"
#include "meta/screens/cards/preset_card_select_view.h"
#include "meta/screens/cards/preset_edit_panel.h"
#include "online/backend/game_client_event.h"
#include "online/backend/game_match_client.h"
#include "online/backend/server_time_manager.h"
#include "online/backend/store_messages.h"
#include "online/lossy_road.h"
#include "online/platform/http/http_client.h"
#include "online/platform/http/http_stack.h"
#include "online/platform/kit/log/analytics.h"
#include "online/player/assets/difficulty_manager.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"
#include "online/player/cards/hero_manager.h"
#include "online/player/cards/user_card_manager.h"
#include "server/test_server.h"
#include "view/ui/framework/screens/screens_fixture.h"
#include "view/ui/widgets/menu_events.h"

namespace cards_test {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr int Gatekeeper = 4, Heron = 5, OakWarden = 7, ArrowTower = 8, GoodFields = 12, Reaper = 19, Harpooner = 20,
              TeaHouse = 34;

// A player without a server. The tests give him his cards.
struct Cards : MenuScreensFixture {
    Cards() {
        StartMeta(app);
        app.Get<Analytics>();
        app.Get<ServerTimeManager>();
        auto& server = app.Make<HttpClient>(app.Get<HttpStack>(), app.Need<Device>(), "http://127.0.0.1");
        app.Make<GameMatchClient>(server);
        app.Get<HeroManager>();
        app.Get<UserCardManager>();
        app.Get<GamePaymentManager>().SetHeroes({0});
    }

    void Give(std::vector<UserCard> cards, int coins = 10'000) {
        app.Get<GamePaymentManager>().UnpackAssetChange(
            UserAssetsChange{.NewCoin = coins, .CardChange = CardChange{.AddList = std::move(cards)}});
    }
    PresetEditPanel& OpenAlbum() {
        PresetEditPanel& album = *menuViews.Show<PresetEditPanel>("preset_edit_panel");
        Wait(0.5);
        return album;
    }
    std::vector<int> Shown(PresetEditPanel& album) {
        std::vector<int> items;
        RecyclingList& list = *album.cards->GetObject().Get<RecyclingList>();
        for (int index = 0; index < list.Count(); ++index) {
            if (!list.RowAt(index)) list.ScrollToRow(index);
            items.push_back(list.RowAt(index)->Get<PresetCardItem>()->ItemData.ItemId);
        }
        return items;
    }
    std::vector<int> ShownAndOwned(PresetEditPanel& album) {
        std::vector<int> items = Shown(album);
        std::erase_if(items, [this](int item) { return !app.Get<GamePaymentManager>().GetUserCardById(item); });
        return items;
    }
};

TEST_F(Cards, StandInTheirGroupsInTheChosenOrder) {
    Give({{.CardId = Gatekeeper, .CardLevel = 2},
          {.CardId = Heron, .CardLevel = 2},
          {.CardId = OakWarden},
          {.CardId = ArrowTower, .CardExp = 100},
          {.CardId = GoodFields},
          {.CardId = Harpooner}});
    PresetEditPanel& album = OpenAlbum();
    EXPECT_THAT(ShownAndOwned(album), ElementsAre(OakWarden, Gatekeeper, Heron, ArrowTower, GoodFields, Harpooner));
    const auto all = Shown(album);
    EXPECT_EQ(std::ranges::count(all, Reaper), 2) << "the hero's, and still to be found";

    album.OnClickSort();
    EXPECT_EQ(album.sort->textTitle->Key(), "bag_card_sort_type_2");
    EXPECT_THAT(ShownAndOwned(album), ElementsAre(ArrowTower, Gatekeeper, Heron, OakWarden, GoodFields, Harpooner));
    album.OnClickSort();
    EXPECT_THAT(ShownAndOwned(album), ElementsAre(OakWarden, Gatekeeper, Heron, ArrowTower, GoodFields, Harpooner));

    album.OnClickHeroTab(2);
    Wait(0.3);
    EXPECT_EQ(album.CurrentHeroConfig()->key, "qingyuzhe") << "also one whom the player lacks";
    EXPECT_THAT(ShownAndOwned(album), ElementsAre(Heron, ArrowTower, Harpooner, GoodFields, OakWarden, Gatekeeper));
}

TEST_F(Cards, ThatWereSortedComeIntoSightBelowThoseOfTheDay) {
    const int64_t now = app.Need<ServerTimeManager>().GetCurrentTimeStamp();
    Give({{.CardId = Gatekeeper, .Timestamp = now}, {.CardId = Harpooner, .Timestamp = now}});
    PresetEditPanel& album = OpenAlbum();
    const ScrollRect& scroll = *album.cards->GetObject().Get<ScrollRect>();
    const float start = album.cards->GetObject().Get<RecyclingList>()->StartOfSection(1);
    EXPECT_GT(start, 0);
    EXPECT_EQ(scroll.Offset().y, 0);
    album.OnClickSort();
    Wait(1);
    EXPECT_NEAR(scroll.Offset().y, start, 0.5f);
}

TEST_F(Cards, TheOneToRaiseIsBroughtIntoSight) {
    Give({{.CardId = Gatekeeper}, {.CardId = GoodFields, .CardExp = 5}}, 0);
    PresetEditPanel& album = OpenAlbum();
    EXPECT_FALSE(album.FindUpgradableCardItem()) << "no coins";
    Give({}, 100);
    const Ref<PresetCardItem> found = album.FindUpgradableCardItem();
    ASSERT_TRUE(found);
    EXPECT_EQ(found->ItemData.ItemId, GoodFields);
    Wait(0.1);
    const Rect window = album.cards->GetObject().Get<ScrollRect>()->Viewport().WorldRect();
    const Rect cell = RectTransform::Of(found->GetObject()).WorldRect();
    EXPECT_GE(cell.Min().y, window.Min().y - 0.01f);
    EXPECT_LE(cell.Max().y, window.Max().y + 0.01f);
}

TEST_F(Cards, AreExplainedOnceAfterTheGuideHasLedToThem) {
    using Key = UserRemoteDataUtils::Key;
    for (const bool isLed : {false, true, true}) {
        app.Need<UserRemoteDataUtils>().SetDicInt(Key::MENU_GUIDE_DIC, 53, isLed);
        const bool wasShown = app.Need<UserRemoteDataUtils>().GetInt(Key::SHOWED_PRESET_HELP_VIEW) > 0;
        PresetEditPanel& album = OpenAlbum();
        EXPECT_EQ(Exists("preset_edit_help_view"), isLed && !wasShown);
        menuViews.HideAllUI();
        menuViews.HideUI(album);
        Wait(0.5);
    }
}

TEST_F(Cards, TheActionsFollowTheirCardAndLeaveWithIt) {
    Give({{.CardId = Gatekeeper, .CardExp = 100}, {.CardId = Heron}});
    PresetEditPanel& album = OpenAlbum();
    RecyclingList& list = *album.cards->GetObject().Get<RecyclingList>();
    const auto tapFirst = [&] {
        TapAt(RectTransform::Of(*list.RowAt(0)).WorldRect().Center());
        Wait(0.6);
        return menuViews.GetVisibleUI<PresetCardSelectView>();
    };
    const Ref<PresetCardSelectView> actions = tapFirst();
    ASSERT_TRUE(actions);
    const auto distance = [&] {
        return actions->lifted->WorldRect().Center().y - RectTransform::Of(*list.RowAt(0)).WorldRect().Center().y;
    };
    ScrollRect& scroll = *album.cards->GetObject().Get<ScrollRect>();
    scroll.SetOffset({0, 30});
    Frames(2);
    EXPECT_NEAR(distance(), 0, 0.1);
    EXPECT_TRUE(actions->ButtonUpgrade->interactable && actions->ButtonOneKeyUpgrade->GetObject().IsActive());

    scroll.SetNormalizedPosition({});
    Frames(3);
    EXPECT_FALSE(menuViews.GetVisibleUI<PresetCardSelectView>()) << "out of sight";

    scroll.SetOffset({});
    Frames(2);
    ASSERT_TRUE(tapFirst());
    menuViews.HideUI(album);
    EXPECT_FALSE(menuViews.GetVisibleUI<PresetCardSelectView>());
}

TEST_F(Cards, TellWhyTheyCannotBeRaised) {
    struct Case {
        UserCard card;
        int coins;
        const char *label, *whyNot;
        bool hasOneKey;
    };
    const Case cases[] = {
        {{.CardId = Gatekeeper, .CardLevel = 7, .CardExp = 90}, 10'000, "exp_max", "exp_max", false},
        {{.CardId = Gatekeeper, .CardExp = 1}, 10'000, "", "preset_card_detail_view_exp_lacking", false},
        {{.CardId = Gatekeeper, .CardExp = 9}, 39, "", "preset_card_detail_view_coin_lacking", false},
        {{.CardId = Gatekeeper, .CardExp = 9}, 40, "", "", false},  // Enough for one level only.
        {{.CardId = GoodFields, .CardExp = 9}, 140, "", "", true},
    };
    for (const auto& [card, coins, label, whyNot, hasOneKey] : cases) {
        Give({card}, coins);
        menuViews.ShowUIView<PresetCardDetailView>("preset_card_detail_view")
            ->Init(UserItemParser::ToCardItemData(card));
        const auto view = menuViews.GetVisibleUI<PresetCardDetailView>();
        EXPECT_EQ(view->CostCoinText->Key(), label);
        EXPECT_EQ(view->ButtonUpgrade->reason, whyNot);
        EXPECT_EQ(view->ButtonUpgrade->interactable, std::string_view(whyNot).empty());
        EXPECT_EQ(view->ButtonOneKeyUpgrade->GetObject().IsActive(), hasOneKey);
    }
    MenuBus(app).Ask<SHOW_CARD>({{{.ItemId = TeaHouse}, 0}, {}});
    const auto missing = menuViews.GetVisibleUI<PresetCardDetailView>();
    EXPECT_EQ(missing->CostCoinText->Key(), "basic_unlocked");
    EXPECT_GT(missing->ItemHolder->ChildCount(), 2) << "of its first level";
}

// Each line as "key text", without markup.
std::vector<std::string> Lines(const CardFigures& figures) {
    std::vector<std::string> lines;
    for (const auto& [key, text, type] : figures.lines) lines.push_back(key + ' ' + Miscs::StripMarkup(text));
    return lines;
}

TEST_F(Cards, ShowWhatTheNextMatchPlaysWith) {
    EXPECT_THAT(Lines(GetCardChanges(app, {GoodFields, 7}, 0)),
                ElementsAre("wood 1612", "food 1~18/day1~24/day", "exp 1~91~18"));
    EXPECT_THAT(Lines(GetCardFigures(app, {GoodFields, 7})),
                ElementsAre("population 2", "wood 12", "food 1~24/day", "exp 1~18"));
    EXPECT_THAT(Lines(GetCardChanges(app, {Gatekeeper, 4}, 4)), IsEmpty());
    const auto soldier = Lines(GetCardChanges(app, {Gatekeeper, 3}, 2));
    ASSERT_EQ(soldier.size(), 3u);
    EXPECT_TRUE(soldier[0].starts_with("health ") && soldier[1].starts_with("dmg") &&
                soldier[2].starts_with("soldier_count "));

    const auto health = [this] { return Lines(GetCardFigures(app, {ArrowTower})).front(); };
    const std::string before = health();
    app.Get<DifficultyManager>().SetUnlockInfo(std::vector(4, 0), std::vector(4, 0));
    EXPECT_NE(health(), before) << "the highest difficulty strengthens his buildings";

    const CardFigures teaHouse = GetCardChanges(app, {TeaHouse, 7}, 6);
    EXPECT_THAT(teaHouse.lines, IsEmpty());
    EXPECT_NE(teaHouse.buffs, GetCardFigures(app, {TeaHouse, 6}).buffs);
}

// Players pay for each level, so each one must change something.
TEST_F(Cards, GetBetterWithEachLevel) {
    const auto& tables = app.Need<Configurator>();
    for (const ItemConfig& item : tables.Get<ItemConfig>()) {
        for (int level = 0; GetUpgradeNeedExpAndCoin(tables, {item.id, level}).exp > 0; ++level) {
            const CardFigures changes = GetCardChanges(app, {item.id, level + 1}, level);
            const std::string buffs = GetCardChanges(app, {item.id, level}, level).buffs;
            EXPECT_TRUE(!changes.lines.empty() || changes.buffs != buffs) << item.detailed_key << ' ' << level + 1;
        }
    }
}

TEST_F(Cards, TellTheirNewLevelStepByStep) {
    menuViews.ShowUIView<CardUpgradeResultView>("preset_card_upgrade_view")->Show({{Gatekeeper, 3}, 1}, 2);
    const auto view = menuViews.GetVisibleUI<CardUpgradeResultView>();
    const auto lines = [&] {
        return std::ranges::count_if(view->ItemHolder->Children(),
                                     [](const Ref<Object>& line) { return line->IsActive(); });
    };
    const auto wayOut = [this] { return Named("CloseButtonHolder").LocalScale().x; };
    Wait(1.1);
    EXPECT_EQ(lines(), 0);
    Wait(0.2);
    EXPECT_EQ(lines(), 1);
    Wait(0.3);
    EXPECT_EQ(lines(), 3);
    EXPECT_EQ(wayOut(), 0);
    Wait(0.5);
    EXPECT_EQ(wayOut(), 1);

    int closed = 0;
    app.Need<GameClientEvent>().OnCardUpgradViewClosed.Listen(app, [&] { ++closed; });
    Tap("CloseButtonHolder/close");
    Wait(0.5);
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(view);
}

// The cards' page, opened from the menu.
struct CardJourney : testing::Test {
    CardJourney() {
        game.SignIn(road.Url());
        using Key = UserRemoteDataUtils::Key;
        game.Account().Need<UserRemoteDataUtils>().SetInt(Key::GAME_WIN_COUNT, 1);  // Unlocks the page.
        GiveAtLevel(0);
        game.Tap("signs/cards");
        game.Wait(0.5);
    }
    void GiveAtLevel(int level) {
        server.Sql(
            fmt::format("UPDATE players SET state = json_set(state, '$.assets.CoinCount', 10000, '$.assets.UserCards', "
                        "json('[{{\"CardId\": 4, \"CardLevel\": {}, \"CardExp\": 9, \"Timestamp\": 0}}]'))",
                        level));
        game.FetchAll();
    }
    UserCardItemData Card() { return *Assets().GetUserCardById(Gatekeeper); }
    GamePaymentManager& Assets() { return game.Account().Need<GamePaymentManager>(); }
    EUIViewManager& Views() { return game.app.Need<EUIViewManager>(); }

    // Upgrades the card that is ready for it, and confirms twice in one frame.
    void Upgrade() {
        const auto album = game.app.Need<Scenes>().Find<PresetEditPanel>();
        game.TapAt(RectTransform::Of(album->FindUpgradableCardItem()->GetObject()).WorldRect().Center());
        game.Wait(0.6);
        game.Tap("preset_card_selected_view/lifted/buttons/ButtonUpgrade");
        game.Wait(0.5);
        const auto question = Views().GetVisibleUI<NewConfirmView>();
        ASSERT_TRUE(question);
        EXPECT_EQ(question->Buffer, Gatekeeper);
        question->OnClickConfirm();
        if (question) question->OnClickConfirm();
        game.WaitForAnswers();
    }

    TestServer server;
    LossyRoad road{server.Port()};
    GameAtTheMenu game;
};

TEST_F(CardJourney, TheBackKeyPutsALiftedCardDown) {
    const auto album = game.app.Need<Scenes>().Find<PresetEditPanel>();
    game.TapAt(RectTransform::Of(album->FindUpgradableCardItem()->GetObject()).WorldRect().Center());
    game.Wait(0.6);
    ASSERT_TRUE(game.IsThere("preset_card_selected_view"));
    game.Frame([](Input& input) { input.strokes = {{KeyStroke::Escape}}; });
    game.Wait(0.5);
    EXPECT_FALSE(game.IsThere("preset_card_selected_view"));
    EXPECT_TRUE(album);
}

TEST_F(CardJourney, ACardIsRaisedOnceAndShowsWhatHasChanged) {
    Upgrade();
    const auto result = Views().GetVisibleUI<CardUpgradeResultView>();
    ASSERT_TRUE(result);
    EXPECT_EQ(Card().Level, 1);
    EXPECT_EQ(Assets().Coin(), 10'000 - 40);
    EXPECT_EQ(road.CountRequests(UserCardApi::UpgradeCard), 1);
    EXPECT_EQ(result->ItemHolder->ChildCount(), 2) << "health and damage";
    game.Wait(3);
    game.Tap("CloseButtonHolder/close");
    game.Wait(0.5);
    EXPECT_FALSE(Views().GetVisibleUI<CardUpgradeResultView>());
    const auto album = game.app.Need<Scenes>().Find<PresetEditPanel>();
    EXPECT_EQ(album->FindUpgradableCardItem()->ItemData.Level, 1);

    MenuBus(game.app).Ask<SHOW_CARD>({Card(), {}});
    const auto detail = Views().GetVisibleUI<PresetCardDetailView>();
    const std::string health = detail->ItemHolder->Child(0)->Get<PresetCardDetailItem>()->textContent->Text();
    detail->OnClickUpgrade();
    detail->OnClickUpgrade();
    Views().GetVisibleUI<NewConfirmView>()->OnClickConfirm();
    EXPECT_FALSE(Views().GetVisibleUI<NewConfirmView>()) << "asked once";
    ASSERT_TRUE(game.WaitFor([this] { return bool(Views().GetVisibleUI<CardUpgradeResultView>()); }));
    Views().HideUI<CardUpgradeResultView>();
    EXPECT_EQ(detail->CardData.Level, 2);
    EXPECT_NE(detail->ItemHolder->Child(0)->Get<PresetCardDetailItem>()->textContent->Text(), health);
}

TEST_F(CardJourney, NobodyPaysAnotherPriceThanHeWasTold) {
    MenuBus(game.app).Ask<SHOW_CARD>({Card(), {}});
    Views().GetVisibleUI<PresetCardDetailView>()->OnClickUpgrade();
    GiveAtLevel(1);  // The card gets upgraded before the player confirms.
    Views().GetVisibleUI<NewConfirmView>()->OnClickConfirm();
    game.WaitForAnswers();
    EXPECT_EQ(game.Hint(), "The price has changed. Please look again.");
    EXPECT_EQ(road.CountRequests(UserCardApi::UpgradeCard), 0);
}

TEST_F(CardJourney, NobodyPaysAnotherPriceBecauseOfHisOtherDevice) {
    MenuBus(game.app).Ask<SHOW_CARD>({Card(), {}});
    server.Sql("UPDATE players SET state = json_set(state, '$.assets.UserCards[0].CardLevel', 1)");
    for (const auto lost : {LossyRoad::Loses::Replies, LossyRoad::Loses::Nothing}) {
        road.Lose(UserPaymentApi::GetUserAssets, lost);
        Views().GetVisibleUI<PresetCardDetailView>()->OnClickUpgrade();
        Views().GetVisibleUI<NewConfirmView>()->OnClickConfirm();
        game.WaitForAnswers();
        EXPECT_EQ(road.CountRequests(UserCardApi::UpgradeCard), 0);
    }
    EXPECT_EQ(game.Hint(), "The price has changed. Please look again.");
    EXPECT_EQ(Card().Level, 1);
}

// With more coins, an upgrade to the highest level that he can pay goes further.
TEST_F(CardJourney, NobodyPaysMoreBecauseHisOtherDeviceHasEarnedCoins) {
    const auto have = [this](int coins) {
        server.Sql(
            fmt::format("UPDATE players SET state = json_set(state, '$.assets.CoinCount', {}, "
                        "'$.assets.UserCards[0].CardExp', 1000)",
                        coins));
    };
    have(200);
    game.FetchAll();
    MenuBus(game.app).Ask<SHOW_CARD>({Card(), {}});
    have(10'000);
    Views().GetVisibleUI<PresetCardDetailView>()->OnClickOneKeyUpgrade();
    Views().GetVisibleUI<NewConfirmView>()->OnClickConfirm();
    game.WaitForAnswers();
    EXPECT_EQ(game.Hint(), "The price has changed. Please look again.");
    EXPECT_EQ(Assets().Coin(), 10'000);
}

TEST_F(CardJourney, AfterALostAnswerThePageShowsWhatIsTrue) {
    for (const LossyRoad::Loses lost : {LossyRoad::Loses::Requests, LossyRoad::Loses::Replies}) {
        const int level = Card().Level;
        road.Lose(UserCardApi::UpgradeCard, lost);
        Upgrade();
        EXPECT_FALSE(Views().GetVisibleUI<CardUpgradeResultView>());
        game.Await(game.Account().Need<AccountCalls>().Settled());
        EXPECT_EQ(Card().Level, level + (lost == LossyRoad::Loses::Replies));
        const auto album = game.app.Need<Scenes>().Find<PresetEditPanel>();
        EXPECT_EQ(album->FindUpgradableCardItem()->ItemData.Level, Card().Level);
    }
    road.Refuse(UserCardApi::UpgradeCard, ErrorKind::INVALID_ARGUMENT);
    Upgrade();
    EXPECT_FALSE(Views().GetVisibleUI<CardUpgradeResultView>());
    game.Tap("preset_edit_panel/sheet/close");
    game.Wait(0.5);
    EXPECT_FALSE(Views().GetTopPanel());
}

}  // namespace cards_test
