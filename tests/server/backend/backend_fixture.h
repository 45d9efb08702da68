#pragma once

#include "engine/text/uri.h"
#include "online/backend/division_messages.h"
#include "online/backend/game_end_records.h"
#include "server/server_fixture.h"
#include "sim/data/tables/configurator.h"

// Players who call the game's backend directly, without the game.
class BackendFixture : public ServerFixture {
protected:
    BackendFixture() {
        tables.Load(PackedDataFolder() / "Common.json");
        client = NewPlayer("Ann");
    }

    RawClient NewPlayer(std::string name) {
        const RawClient player = NewGuest();
        EXPECT_EQ(Call(player, UserInfoApi::AddUserInfo, {}, {.Name = std::move(name)}).Error(), Accepted);
        return player;
    }

    template <typename Reply>
    struct Answer : RawAnswer {
        Reply Value() const {
            if (status != 200) throw std::runtime_error(fmt::format("no reply, but {} {}", status, body));
            Reply reply{};
            ReadJson(body, reply, BackendJson);
            return reply;
        }
    };

    template <typename Body, typename Reply, typename Query>
    Answer<Reply> Call(const RawClient& player, const Operation<Body, Reply, Query>& operation,
                       const std::type_identity_t<Query>& query = {},
                       const std::type_identity_t<Body>& body = {}) const {
        std::string target(operation.path), json;
        if constexpr (!std::is_same_v<Query, Nothing>) {
            char separator = '?';
            ForEachField<Query>([&](auto field) {
                const auto& value = field.Of(query);
                if (!value) return;
                target += separator + std::string(field.name) + '=' + EscapeUriData(Text(*value));
                separator = '&';
            });
        }
        if constexpr (!std::is_same_v<Body, Nothing>) json = WriteJson(body, BackendJson);
        return {player.Request("POST", target, json)};
    }
    template <typename Body, typename Reply, typename Query>
    Answer<Reply> Call(const Operation<Body, Reply, Query>& operation, const std::type_identity_t<Query>& query = {},
                       const std::type_identity_t<Body>& body = {}) const {
        return Call(client, operation, query, body);
    }

    int64_t Now() const { return server.clock.UtcNow().UnixSeconds(); }
    UserAssets Assets() const { return Call(UserPaymentApi::GetUserAssets).Value(); }

    // `levels` is a JSON array with the level that the player has reached in each difficulty.
    void OpenDifficulties(const std::string& levels) const {
        server.Sql(
            fmt::format("UPDATE players SET state = json_set(state, '$.assets.DifficultyLevels', json('{0}'), "
                        "'$.assets.DifficultyStars', json('{0}')) WHERE player = 1",
                        levels));
    }

    GameEndMessage WonMatch() const {
        GameEndMessage match;
        match.TimeStamp = Now();
        match.GameStartTime = Now() - 900;
        match.KillCount = 400;
        match.GameTime = 900;
        match.Win = true;
        match.MapUnlockRatio = 0.25f;
        match.AchievementRecords = {{"map_clear", "forest", 1}};
        return match;
    }
    Answer<OnGameEndReply> Send(const RawClient& player, const GameEndMessage& match) const {
        return Call(player, GameApi::OnGameEnd, Seal(PackMessage(match)));
    }

    Configurator tables;

private:
    static std::string Text(const std::string& value) { return value; }
    static std::string Text(const Guid& value) { return value.ToString(); }
    static std::string Text(bool value) { return value ? "true" : "false"; }
    static std::string Text(int value) { return std::to_string(value); }
    static std::string Text(int64_t value) { return std::to_string(value); }
};
