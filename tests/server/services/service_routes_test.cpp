#include <future>
#include <set>

#include "engine/cipher/cipher.h"
#include "engine/files/zip_archive.h"
#include "engine/text/bytes.h"
#include "engine/text/strings.h"
#include "online/services/gift_code_messages.h"
#include "online/services/questionnaire_messages.h"
#include "online/services/start_messages.h"
#include "server/server_fixture.h"

namespace service_routes_test {

using testing::HasSubstr;
using testing::StartsWith;

using EmbeddedServer = ServerFixture;

struct ServerServices : ServerFixture {
    ServerServices() { server.RestartForFriends(); }
};

TEST_F(ServerServices, WhatAStartAsksIsAnsweredDespiteAStaleToken) {
    client.token = "stale";
    EXPECT_EQ(client.Call(TimeApi::UtcNow).body, R"({"time":"1700000000000"})");
    EXPECT_THAT(client.Call(DistroApi::Setting).body, StartsWith(R"({"AllowLogin":true)"));
    EXPECT_EQ(client.Get("/addr?game=any").body, fmt::format("127.0.0.1:{}", server.Port()));
    EXPECT_EQ(client.Call(ScheduleApi::RefreshStockInfoGet).status, 200);
    EXPECT_EQ(client.Call(ScheduleApi::RefreshStockInfoPost).status, 200);
    EXPECT_EQ(client.Request("POST", "/logs", "a line").body, R"({"err":0})");
    EXPECT_THAT(client.Get("/nowhere").head, AllOf(HasSubstr(" 404 "), HasSubstr("x-trace-id: ")));
}

TEST_F(ServerServices, ItsTablesAreListedAndServed) {
    const std::string listed = client.Call(ConfiguratorApi::Configurations).Value().Configurations;
    for (const char* name : {"Common", "Localization"}) {
        const std::string path = fmt::format("/game-data/{}.zip", name), archive = client.Get(path).body;
        EXPECT_THAT(listed,
                    HasSubstr(fmt::format(R"("cdn":"{}{}","md5":"{}","originName":"{}.zip","size":{})", server.Url(),
                                          path, Miscs::ToHex(Md5(archive)), name, archive.size())));
        EXPECT_EQ(UnzipToString(archive, 1 << 20), ReadFile(PackedDataFolder() / fmt::format("{}.json", name)));
    }
}

TEST_F(EmbeddedServer, AGameWithAServerOfItsOwnIsAskedAndToldNothing) {
    server.RestartForFriends();
    server.RestartWith([](ServerSettings& settings) { settings.isForFriends = false; });
    server.TellNews();
    client = NewGuest();
    EXPECT_THAT(client.Call(ConfiguratorApi::Configurations).Value().Configurations,
                HasSubstr(R"("configFileList":[])"));
    EXPECT_EQ(client.Call(AnnouncementApi::Announcements).body, "[]");
    EXPECT_EQ(client.Call(QuestionnaireApi::GetByUrl, {"/questionnaire/first-days"}).body, "{}");
}

TEST_F(ServerServices, AgreementsAndAnnouncementsComeInBothLanguages) {
    server.TellNews();
    for (const auto& [language, tag, word] : {std::tuple{"English", "en", "gates"}, {"Chinese", "zh", "城门"}}) {
        client.headers = fmt::format("x-game-lang: {}\r\n", language);
        const AgreementInfo document = client.Call(AgreementApi::AgreementsGet).Value();
        EXPECT_EQ(document.Agreements.size(), 2u);
        for (const Agreement& agreement : document.Agreements)
            EXPECT_THAT(client.Get(agreement.Url).body, AllOf(HasSubstr(agreement.Name), HasSubstr(tag)));
        const AnnouncementOpenAPIModel first = client.Call(AnnouncementApi::Announcements).Value().at(0);
        EXPECT_THAT(first.Title, HasSubstr(word));
        EXPECT_THAT(first.Payload, StartsWith(R"({"meshPro":")"));
    }

    server.RestartWith([](ServerSettings& settings) { settings.content = SourceFolder() / "content/server"; });
    EXPECT_EQ(client.Call(AnnouncementApi::Announcements).body, "[]") << "they are no longer in the file";
}

TEST_F(ServerServices, AFolderHasAManifestAndAnswersABareDigestWith304) {
    const auto md5 = [](const std::string& bytes) { return Miscs::ToUpper(Miscs::ToHex(Md5(bytes))); };
    const std::string file = client.Get("/game/RealNameVacation/VacationAndWorkdayConfig.data").body;
    const std::string manifest = client.Get("/game-test/RealNameVacation/manifest.json").body;
    EXPECT_EQ(manifest, R"({"files":[{"path":"VacationAndWorkdayConfig.data","md5":")" + md5(file) + "\"}]}");
    EXPECT_THAT(client.Get("/game/ardentide/RealName/manifest.json").body, StartsWith(R"({"files":[)"));
    EXPECT_EQ(client.Get("/game/RealName/../../gift_codes.json").status, 404);

    client.headers = "If-None-Match: " + md5(manifest) + "\r\n";
    EXPECT_EQ(client.Get("/game/RealNameVacation/manifest.json").status, 304);
    EXPECT_EQ(client.Get("/game/RealNameVacation/VacationAndWorkdayConfig.data").status, 200);
}

TEST_F(ServerServices, AGiftCodeIsRedeemedOnceByEachPlayer) {
    EXPECT_EQ(client.Call(GiftCodeApi::Exchange, {"FIRSTSTONE"}).status, 401);
    client = NewGuest();
    EXPECT_NE(client.Call(GiftCodeApi::Exchange, {" firstStone "}).Value().Content, "");
    EXPECT_EQ(client.Call(GiftCodeApi::Exchange, {"FIRSTSTONE"}).Error(), 20000);
    EXPECT_EQ(client.Call(GiftCodeApi::Exchange, {"HARVEST2020"}).Error(), 20004);
    EXPECT_EQ(client.Call(GiftCodeApi::Exchange, {"%"}).Error(), 20006);
    EXPECT_EQ(server.Sql("SELECT source FROM grants"), "1\n");
    client.headers = "x-game-lang: Chinese\r\n";
    EXPECT_THAT(client.Call(GiftCodeApi::Exchange, {""}).Refused().Msg, HasSubstr("礼包码"));
    client.headers.clear();
    for (int guess = 0; guess < 30; ++guess) client.Call(GiftCodeApi::Exchange, {std::to_string(guess)});
    EXPECT_THAT(client.Call(GiftCodeApi::Exchange, {"EARLYBIRD"}).Refused().Msg, HasSubstr("Too many tries"));
    EXPECT_NE(NewGuest().Call(GiftCodeApi::Exchange, {"FIRSTSTONE"}).Value().Content, "");  // A neighbour still can.
    server.clock.Advance(std::chrono::hours(1));
    EXPECT_NE(client.Call(GiftCodeApi::Exchange, {"EARLYBIRD"}).Value().Content, "");
}

TEST_F(ServerServices, AStockIsNeverOverdrawnNorFilledByARestart) {
    const auto redeem = [&] { return NewGuest().Call(GiftCodeApi::Exchange, {"EARLYBIRD"}).Error(); };
    std::vector<std::future<int>> players;
    for (int i = 0; i < 12; ++i) players.push_back(std::async(std::launch::async, redeem));
    std::multiset<int> errors;
    for (auto& player : players) errors.insert(player.get());
    EXPECT_EQ(errors.count(Accepted), 3u);
    EXPECT_EQ(errors.count(20003), 9u);
    server.Stop();
    server.Start();
    EXPECT_EQ(redeem(), 20003);
}

TEST_F(ServerServices, AQuestionnaireIsAnsweredOnItsPage) {
    client = NewGuest();
    for (const char* unknown : {"", "/elsewhere"})
        EXPECT_EQ(client.Call(QuestionnaireApi::GetByUrl, {unknown}).body, "{}");

    const QuestionnaireRequest which{"/questionnaire/first-days"};
    const std::string page = client.Call(QuestionnaireApi::GetByUrl, which).Value().Url.value();
    const std::string target = page.substr(server.Url().size());
    EXPECT_THAT(NewClient().Get(page).body, AllOf(HasSubstr(target), HasSubstr("answer2")));
    EXPECT_FALSE(client.Call(QuestionnaireApi::AnswerStatus, which).Value().Answered);

    EXPECT_THAT(NewClient().Request("POST", target, "answer0=The+walls%21&answer2=Rain").body, HasSubstr("Thank you"));
    NewClient().Request("POST", target, "answer0=Again");
    EXPECT_EQ(server.Sql("SELECT answers FROM answers"), "[\"The walls!\",\"\",\"Rain\"]\n");
    EXPECT_TRUE(client.Call(QuestionnaireApi::AnswerStatus, which).Value().Answered);
    EXPECT_FALSE(NewGuest().Call(QuestionnaireApi::AnswerStatus, which).Value().Answered);
}

TEST_F(ServerServices, AQuestionnaireIsOfferedOnceAWeekUntilItIsAnswered) {
    client = NewGuest();
    const auto offer = [this] {
        return client.Call(QuestionnaireApi::GetByUrl, {"/questionnaire/first-days"}).Value().Url.value_or("");
    };
    const std::string first = offer();
    server.clock.Advance(std::chrono::hours(6 * 24));
    EXPECT_EQ(offer(), "");
    EXPECT_THAT(NewClient().Get(first).body, HasSubstr("answer0")) << "the page may still be open";
    server.clock.Advance(std::chrono::hours(24));
    const std::string second = offer();
    NewClient().Request("POST", second.substr(server.Url().size()), "answer0=Rain");
    server.clock.Advance(std::chrono::hours(8 * 24));
    EXPECT_EQ(offer(), "");
}

TEST_F(ServerServices, FeedbackIsGivenAgainAndAgain) {
    client = NewGuest();
    for (const char* answer : {"Rain", "Sun"}) {
        const std::string page =
            client.Call(QuestionnaireApi::GetByUrl, {"/questionnaire/feedback"}).Value().Url.value();
        const std::string target = page.substr(server.Url().size());
        EXPECT_THAT(NewClient().Request("POST", target, fmt::format("answer0={}", answer)).body, HasSubstr("Tell us"));
    }
    EXPECT_EQ(server.Sql("SELECT answers FROM answers"), "[\"Rain\"]\n[\"Sun\"]\n");
}

TEST_F(ServerServices, AnAccessTokenStaysUntilItIsRefreshed) {
    client = NewGuest();
    const std::string first = client.Call(AccessTokenApi::Get).Value();
    EXPECT_EQ(client.Call(AccessTokenApi::Get).Value(), first);
    EXPECT_FALSE(IsSignedIn({server.Port(), first}));
    EXPECT_EQ(client.Call(AccessTokenApi::Refresh).status, 200);
    EXPECT_NE(client.Call(AccessTokenApi::Get).Value(), first);
}

}  // namespace service_routes_test
