#include <gmock/gmock.h>

#include "engine/ui/controls/selectable.h"
#include "engine/ui/ui_fixture.h"
#include "support/expected_log.h"
#include "view/sound/heard_sounds.h"
#include "view/sound/sound_start.h"

namespace button_sound_player_test {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

class ButtonSounds : public UiFixture {
protected:
    ButtonSounds() : UiFixture(Start) {}

    static void Start(Scope& app) {
        StartEngine(app);
        StartSound(app);
    }
};

TEST_F(ButtonSounds, AnswerAPressAndAReleaseOverTheButton) {
    const ExpectedLog noButton("没找到按钮，请检查 ok");
    Show(R"({"name": "ok", "rect": ["center", 0, 0, 100, 100], "Image": "panel", "ButtonSoundPlayer":
             {"ClickSound": "LoginBtnClick", "PressDownSound": "Selection", "PressUpSound": "BuyBtnClick"}})");
    Drag(MiddleOf("ok"), {200, 0}, 1);
    EXPECT_THAT(HeardSounds(app), ElementsAre("basic_button_click_negative"));
    Wait(1);
    EXPECT_THAT(HeardSounds(app), IsEmpty());
    Tap("ok");
    EXPECT_THAT(HeardSounds(app),
                UnorderedElementsAre("basic_button_click_negative", "sfk_buy_btn_clicked", "sfk_enter_game"));
}

TEST_F(ButtonSounds, AButtonClicksByItselfUnlessItHasAPlayer) {
    Show(R"({"Row": 8, "children": [{"name": "plain", "base": "kit_button"},
        {"name": "buy", "base": "kit_button", "ButtonSoundPlayer": {"ClickSound": "BuyBtnClick"}}]})");
    Tap("plain");
    EXPECT_THAT(HeardSounds(app), ElementsAre("sfx_basic_button_click"));
    Wait(1);
    Tap("buy");
    EXPECT_THAT(HeardSounds(app), ElementsAre("sfk_buy_btn_clicked"));

    Wait(2);
    Named<Selectable>("buy").interactable = false;
    Tap("buy");
    EXPECT_THAT(HeardSounds(app), ElementsAre("basic_button_click_negative")) << "a refusal is no purchase";
}

}  // namespace button_sound_player_test
