#include "sim/match/resource_exchange.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "sim/building/resource_model.h"
#include "sim/core/cues.h"
#include "sim/data/rows/building_rows.h"
#include "sim/match/test_room.h"

namespace resource_exchange_test {

using testing::ElementsAre;

class ResourceExchangeTest : public testing::Test {
protected:
    ResourceExchangeTest() {
        for (int player : {1, 2, 3}) room.Of(player).Start();
    }

    static Configurator Tables() {
        Configurator tables;
        tables.Set<ResourceConfig>({{.key = "wood"}});
        tables.Set<Parameters>({{.ASK_FOR_RESOURCE_CD = 30}});
        return tables;
    }

    ResourceExchange& Of(int player) { return room.Of(player).Need<ResourceExchange>(); }

    int WoodOf(int player) { return room.Of(player).Need<ResourceModel>().GetResourceLeftByKey("wood"); }
    void GiveWood(int player) {
        auto& stock = room.Of(player).Need<ResourceModel>();
        stock.OnModifyResourceCapacity({{"wood", 100}});
        stock.OnMakeResourceModification({{"wood", 50}});
    }

    // The request, which must be the same on all devices.
    std::optional<AskForResourceRecord> Request() {
        for (int player : {2, 3}) EXPECT_EQ(room.Of(player).Hash().SharedValue(), room.Of(1).Hash().SharedValue());
        return Of(1).CurrentRequest();
    }

    // The player's hints of the last tick.
    std::vector<std::string> Hints(int player) {
        std::vector<std::string> hints;
        EventBus screen;
        Owner listener;
        screen.Listen<SHOW_HINT>(listener, [&](const HintArg& hint) {
            hints.push_back(Localization().Translate(hint.text, hint.arguments));
        });
        room.Of(player).Need<Cues>().RaiseOn(screen);
        return hints;
    }

    TestRoom room{GameMode::Cooperation, 3, Tables()};
};

TEST_F(ResourceExchangeTest, OneRequestAtATimeUntilAllHaveAnswered) {
    GiveWood(2);
    Of(1).InputAskForResource("wood", 5);
    Of(2).InputAskForResource("wood", 6);
    room.Run();
    ASSERT_TRUE(Request());
    EXPECT_EQ(Request()->PlayerId, 1);
    EXPECT_THAT(Hints(2), ElementsAre("同一时间只能存在一个资源索要请求"));
    EXPECT_TRUE(Hints(1).empty());

    Of(2).InputReplyAskForResource(1, true);
    room.Run();
    Of(2).InputReplyAskForResource(1, true);
    Of(1).InputReplyAskForResource(1, true);  // Nobody can answer his own request.
    room.Run();
    EXPECT_THAT(Hints(2), ElementsAre("已经处理过该索要请求"));
    EXPECT_EQ(Request()->PlayerState.size(), 1u);
    Of(3).InputReplyAskForResource(1, false);
    room.Run();
    EXPECT_FALSE(Request());

    Of(1).InputAskForResource("wood", 5);
    room.Run();
    EXPECT_FALSE(Request());
    EXPECT_THAT(Hints(1), ElementsAre("需等待30秒后才能再次索要资源"));
}

TEST_F(ResourceExchangeTest, ARequestRunsOutAndNonsenseIsNone) {
    Of(1).InputAskForResource("wood", -5);
    Of(1).InputAskForResource("gold", 5);
    room.Run();
    EXPECT_FALSE(Request());
    Of(3).InputAskForResource("wood", 5);
    room.Run();
    EXPECT_TRUE(Request());
    std::vector<std::string> told, toldOthers;
    for (int tick = 0; tick < 310; ++tick) {
        room.Run();
        std::ranges::move(Hints(3), std::back_inserter(told));
        std::ranges::move(Hints(1), std::back_inserter(toldOthers));
    }
    EXPECT_FALSE(Request());
    EXPECT_THAT(told, ElementsAre("没有人回应您的索要请求"));
    EXPECT_TRUE(toldOthers.empty());
    Of(2).InputReplyAskForResource(3, true);
    room.Run();
    EXPECT_THAT(Hints(2), ElementsAre("索要请求已失效"));
}

TEST_F(ResourceExchangeTest, AGiftWaitsForRoomAlsoWhenTheGameStartsAgain) {
    room.Of(1).Need<Commands>().Send(GiveResource{.targetPlayerId = 2, .key = "wood", .count = 30});
    room.Run();
    Match& again = room.Rejoin(2);
    again.Start();
    auto& stock = again.Need<ResourceModel>();
    for (const int left : {0, 20, 30, 30}) {
        room.Run();
        EXPECT_EQ(stock.GetResourceLeftByKey("wood"), left);
        stock.OnModifyResourceCapacity({{"wood", 20}});
    }
}

TEST_F(ResourceExchangeTest, NobodyGivesTheSameTwice) {
    GiveWood(1);
    Of(2).InputAskForResource("wood", 30);
    room.Run();
    EXPECT_TRUE(Of(1).InputGiveResource(3, "wood", 30));
    EXPECT_FALSE(Of(1).InputGiveResource(2, "wood", 30));
    EXPECT_FALSE(Of(1).InputReplyAskForResource(2, true)) << "of 50 wood 30 are promised";
    room.Run();
    EXPECT_THAT(Hints(1), testing::Contains("资源不足"));
    EXPECT_EQ(WoodOf(1), 20);
    EXPECT_TRUE(Of(1).InputReplyAskForResource(2, false)) << "he can still refuse";
}

// A player who has lost the connection might never get the frame with the gift. The giver would pay for nothing.
TEST_F(ResourceExchangeTest, WhoeverIsAwayGetsNothing) {
    for (int player : {1, 2}) GiveWood(player);
    const auto give = [&] {
        room.Of(1).Need<Commands>().Send(GiveResource{.targetPlayerId = 2, .key = "wood", .count = 10});
        room.Run();
    };
    Of(2).InputAskForResource("wood", 10);
    room.Run();
    room.SetConnected(2, false);
    for (int tick = 0; tick < 45; ++tick) room.Run();
    give();
    EXPECT_THAT(Hints(1), ElementsAre(testing::HasSubstr("暂时不在，收不到资源")));
    EXPECT_FALSE(Of(1).InputReplyAskForResource(2, true));
    room.Run();
    EXPECT_THAT(Hints(1), ElementsAre(testing::HasSubstr("暂时不在，收不到资源")));
    room.Of(1).Need<Commands>().Send(ReplyAskForResource{.targetPlayerId = 2, .give = true});
    room.Run();
    EXPECT_THAT(Hints(1), ElementsAre(testing::HasSubstr("暂时不在，收不到资源")));
    EXPECT_EQ(WoodOf(1), 50);

    room.SetConnected(2, true);
    for (int tick = 0; tick < 20; ++tick) room.Run();
    EXPECT_EQ(WoodOf(2), 50);
    give();
    EXPECT_EQ(WoodOf(1), 40);
    EXPECT_EQ(WoodOf(2), 60);
}

}  // namespace resource_exchange_test
