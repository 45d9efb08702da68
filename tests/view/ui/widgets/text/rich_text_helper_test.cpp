#include "view/ui/widgets/text/rich_text_helper.h"

#include "engine/ui/ui_fixture.h"
#include "support/allocation_counter.h"
#include "view/view_components.h"

namespace rich_text_helper_test {

struct RichTextHelperTest : UiFixture {
    RichTextHelperTest() {
        RegisterTextWidgets(app.Get<ComponentTypes>(), app.Get<Handlers>());
        const Object& made = Show(R"({"rect": [400, 50], "Label": {"fontSize": 20}, "RichTextHelper": {}})");
        label = made.Get<Label>();
        helper = made.Get<RichTextHelper>();
        helper->OnTypewriteComplete(app, [this] { ++completions; });
    }

    void Say(std::string_view text) {
        label->SetText(text);
        Frame();
    }

    // The text, with a dot for each letter that is still to appear.
    std::string Revealed() const {
        std::string text = label->ParsedText();
        for (size_t index = 0; index < text.size(); ++index) {
            if (label->PoseOf(index).scale == 0) text[index] = '.';
        }
        return text;
    }

    Ref<Label> label;
    Ref<RichTextHelper> helper;
    int completions = 0;
};

TEST_F(RichTextHelperTest, OnlyWhatIsInsideTheTagsMoves) {
    Say("<b>a</b><wave>bc</wave><shake>d</shake>e");
    EXPECT_EQ(label->Text(), "<b>a</b>bcde");
    for (int frame = 0; frame < 10; ++frame) {
        const Vector2 before = label->PoseOf(3).offset;
        Frame();
        const double phase = 5 * app.Need<FrameClock>().UnscaledTime();
        EXPECT_NEAR(label->PoseOf(1).offset.y, 2.5 * std::sin(phase + 0.3), 0.001);
        EXPECT_NEAR(label->PoseOf(2).offset.y, 2.5 * std::sin(phase + 0.6), 0.001);
        EXPECT_NE(label->PoseOf(3).offset, before);
        EXPECT_LE(Length(label->PoseOf(3).offset), 0.801f);
        EXPECT_EQ(label->PoseOf(0), CharacterPose{});
        EXPECT_EQ(label->PoseOf(4), CharacterPose{});
    }
    helper->ClearAllEffectTween();
    Frame();
    for (size_t index = 0; index < 5; ++index) EXPECT_EQ(label->PoseOf(index), CharacterPose{});
}

TEST_F(RichTextHelperTest, TypesLetterByLetterWithoutWaitingForSpaces) {
    Say("a<typewrite>b c <wave>d");
    for (const char* expected : {"a. . .", "ab . .", "ab c ."}) {
        EXPECT_EQ(Revealed(), expected);
        EXPECT_EQ(completions, 0);
        Frame({}, 0.061);
    }
    EXPECT_EQ(Revealed(), "ab c d");
    const AllocationCounter allocations;
    Frames(3);
    EXPECT_EQ(allocations.Count(), 0);
    EXPECT_EQ(completions, 1);
}

TEST_F(RichTextHelperTest, AnotherTextBeginsAnewAndASkipEndsItWithTheNextFrame) {
    Say("<typewrite>one</typewrite>");
    Frames(3);
    Say("<typewrite>three</typewrite>");
    EXPECT_EQ(Revealed(), ".....");
    helper->ClearAllTypewriteTween();
    EXPECT_EQ(Revealed(), "three");
    EXPECT_EQ(completions, 0);
    Frame();
    EXPECT_EQ(completions, 1);
}

TEST_F(RichTextHelperTest, TagsThatOnlySeemOrBreakEachOtherDoNoHarm) {
    for (const char* text :
         {"x<wave>", "</wave>a<wave>b", "<lt>wave>a", "<wave>abc<si<shake>ze=20>", "<wa<b>ve>a<typewrite>"})
        Say(text);
    Say("x<wave>");
    EXPECT_EQ(label->Text(), "x");
}

TEST_F(RichTextHelperTest, AKeyThatIsNotSetLeavesTheTemplatesText) {
    const auto textOf = [&](const char* json) { return Show(json).Get<Label>()->Text(); };
    EXPECT_EQ(textOf(R"({"Label": {"text": "own"}, "LocalizationLabel": {}})"), "own");
    EXPECT_EQ(textOf(R"({"Label": {"text": "own"}, "LocalizationLabel": {"key": "a_key"}})"), "a_key");
    EXPECT_EQ(textOf(R"({"LocalizationText": {"text": "own", "key": "key_not_set"}})"), "own");
    EXPECT_EQ(textOf(R"({"LocalizationText": {"text": "own", "key": "a_key"}})"), "a_key");
}

}  // namespace rich_text_helper_test
