#include "server/server_fixture.h"

// A day on which strangers make as many guesses as the server allows.
namespace guess_test {

using namespace UserAuthService;
using namespace std::chrono_literals;
using testing::AllOf;
using testing::Ge;
using testing::Le;

class GuessingStrangers : public ServerFixture {
protected:
    static constexpr int Addresses = 8;

    // Guesses from each address until the server refuses to check more. Returns the number of guesses before that.
    template <typename Guess>
    int GuessFromEverywhere(Guess guess) const {
        int guesses = 0;
        for (unsigned i = 1; i <= Addresses; ++i) {
            while (guess(NewStranger(i)) != 10009) ++guesses;
        }
        return guesses;
    }

    template <typename Step>
    void PassADay(Step step) {
        for (int i = 0; i < 24 * 2; ++i, server.clock.Advance(30min)) step();
    }
};

TEST_F(GuessingStrangers, HaveAHundredTriesAtANumbersCodesAndLeaveThemToItsOwner) {
    RegisterPhone();
    int guesses = 0;
    PassADay([&] {
        const std::string code = SentCode(Phone);
        guesses += GuessFromEverywhere([&](const RawClient& stranger) {
            stranger.Call(SendVerificationCode, {VerificationKind::Phone, Phone});
            return stranger.Call(ValidateVerificationCode, {Phone, "wrong"}).Error();
        });
        ASSERT_EQ(client.Call(ValidateVerificationCode, {Phone, code}).status, 200);
    });
    EXPECT_THAT(guesses, AllOf(Ge(70), Le(100)));
}

TEST_F(GuessingStrangers, DoNotKeepAPlayerFromHisAccount) {
    RegisterPhone();
    PassADay([&] {
        GuessFromEverywhere([&](const RawClient& stranger) {
            return stranger.Call(Password, {{}, Phone, "wrong4horse"}).Error();
        });
        ASSERT_EQ(LogIn(Phone, FirstPassword).Error(), Accepted);
    });
}

TEST_F(GuessingStrangers, OneAloneLeavesTriesToAPlayerWhoIsAwayFromHome) {
    RegisterPhone();
    const RawClient stranger = NewStranger(1), away = NewStranger(2);
    const auto logIn = [&](const RawClient& from, const std::string& password) {
        return from.Call(Password, {{}, Phone, password}).Error();
    };
    PassADay([&] {
        while (logIn(stranger, "wrong4horse") != 10009) {
        }
    });
    EXPECT_EQ(logIn(away, FirstPassword), Accepted);
}

}  // namespace guess_test
