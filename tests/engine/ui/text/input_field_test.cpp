#include "engine/ui/text/input_field.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/ui/core/canvas_group.h"
#include "engine/ui/ui_fixture.h"
#include "support/allocation_counter.h"

namespace input_field_test {

using testing::ElementsAre;

struct InputFieldTest : UiFixture {
    InputFieldTest() {
        field = Show(R"({"name": "field", "base": "kit_field", "Placeholder/Label": "hint"})").Get<InputField>();
        field->onValueChanged.Listen(listener, [this](const std::string& text) { told.push_back(text); });
        field->onEndEdit.Listen(listener, [this](const std::string&) { told.push_back("end"); });
        field->onSubmit.Listen(listener, [this](const std::string& text) { told.push_back("submit " + text); });
    }

    void Press(std::vector<KeyStroke> strokes) {
        Frame([&](Input& input) { input.strokes = strokes; });
    }
    void Type(const std::string& text) { Press({{KeyStroke::Text, text}}); }
    std::string Shown() const { return field->TextLabel()->ParsedText(); }

    Vector2 PixelBefore(size_t character) const {
        const Label& label = *field->TextLabel();
        return label.GetRectTransform().ToScreen(label.LayoutOrigin() + label.Layout().CaretBefore(character).Center());
    }

    Ref<InputField> field;
    std::vector<std::string> told;
    Owner listener;
};

TEST_F(InputFieldTest, TakesTheKeysFromATapUntilEnter) {
    Type("x");
    EXPECT_TRUE(Named("Placeholder").IsActive());
    Tap("field");
    Frame([](Input& input) { input.keysHeld.set('q'); });
    EXPECT_FALSE(app.Need<Input>().IsHeld('q'));
    Press({{KeyStroke::Text, "<b>城墙"},
           {KeyStroke::Left},
           {KeyStroke::Backspace},
           {KeyStroke::Enter},
           {KeyStroke::Text, "x"}});
    EXPECT_THAT(told, ElementsAre("<b>城墙", "<b>墙", "end", "submit <b>墙"));
    EXPECT_EQ(Shown(), "<b>墙");
    EXPECT_FALSE(Named("Placeholder").IsActive());
    EXPECT_TRUE(app.Need<Input>().IsHeld('q'));
}

TEST_F(InputFieldTest, HandsTheKeysOnWithTab) {
    const auto below = [&](const char* place, const char* more) {
        return Show(fmt::format(R"({{"base": "kit_field", "rect": ["bottom", 0, {}, 200, 48]{}}})", place, more))
            .Get<InputField>();
    };
    const Ref<InputField> covered = below("100", ""),
                          locked = below("200", R"(, "InputField": {"interactable": false})"), other = below("300", "");
    Show(R"({"rect": ["bottom", 0, 90, 300, 70], "TouchArea": {}})");
    field->SetText("old");
    Tap("field");
    Press({{KeyStroke::Text, "\t"}, {KeyStroke::Text, "a"}});
    EXPECT_EQ(other->Text(), "a") << "typed in the same frame";
    EXPECT_FALSE(field->IsFocused());
    Press({{KeyStroke::Text, "\t"}, {KeyStroke::Text, "new"}, {KeyStroke::Text, "\t", true}, {KeyStroke::Text, "b"}});
    EXPECT_EQ(field->Text(), "new");
    EXPECT_EQ(other->Text(), "b");
    EXPECT_EQ(covered->Text() + locked->Text(), "");
}

TEST_F(InputFieldTest, GivesTheKeysBackHoweverItGoes) {
    const Ref<InputField> other = Show(R"({"base": "kit_field", "rect": ["top", 0, 0, 200, 48]})").Get<InputField>();
    Object& object = field->GetObject();
    const std::function<void()> ways[] = {
        [&] {
            TapAt({5, 5});
            EXPECT_TRUE(app.Need<Input>().typing) << "a double click may have opened its window";
            TapAt({100, 5});
        },
        [&] { Press({{KeyStroke::Escape}}); },
        [&] { other->Focus(), other->Unfocus(); },
        [&] { field->interactable = false, Frame(), field->interactable = true; },
        [&] { CanvasGroup::Of(object).blocksRaycasts = false, Frame(), CanvasGroup::Of(object).blocksRaycasts = true; },
        [&] {
            object.SetLocalScale({}), Frame(), object.SetLocalScale({1, 1, 1});
        },
        [&] { object.Destroy(), Frame(); },
    };
    TapAt({5, 5});
    for (const auto& way : ways) {
        field->Focus();
        EXPECT_TRUE(app.Need<Input>().typing);
        way();
        EXPECT_FALSE(app.Need<Input>().typing) << &way - ways;
    }
    EXPECT_EQ(told, std::vector<std::string>(std::size(ways), "end"));
}

TEST_F(InputFieldTest, SelectsByDraggingAndPastesUpToItsLimit) {
    field->characterLimit = 10;
    field->SetText("one two");
    TapAt(PixelBefore(0));
    Drag(PixelBefore(3), PixelBefore(7) - PixelBefore(3));
    Press({{KeyStroke::Cut}, {KeyStroke::Home}, {KeyStroke::Paste}, {KeyStroke::Paste}});
    EXPECT_EQ(screen.Clipboard(), " two");
    EXPECT_EQ(field->Text(), " two twone");

    TapAt(PixelBefore(2));
    TapAt(PixelBefore(2));
    Type("2");
    EXPECT_EQ(field->Text(), " 2 twone") << "a double tap selects a word";
}

TEST_F(InputFieldTest, HomeAndEndFollowTheWritingDirection) {
    field->multiline = true;
    field->Focus();
    Press({{KeyStroke::Text, "דוד\nשלום\nAnn"}, {KeyStroke::Up}});
    Press({{KeyStroke::Home}, {KeyStroke::Text, "1"}, {KeyStroke::End}, {KeyStroke::Text, "2"}});
    EXPECT_EQ(field->Text(), "דוד\n1שלום2\nAnn");
    Press({{KeyStroke::Home, "", false, true}, {KeyStroke::Text, "3"}, {KeyStroke::End, "", false, true}});
    Type("4");
    EXPECT_EQ(field->Text(), "3דוד\n1שלום2\nAnn4");
}

TEST_F(InputFieldTest, TheCaretFollowsHebrew) {
    field->Focus();
    Type("שלום ");
    EXPECT_LT(PixelBefore(5).x, PixelBefore(4).x) << "behind a space, as behind a letter";
    Press({{KeyStroke::Right},
           {KeyStroke::Right},
           {KeyStroke::Text, "1"},
           {KeyStroke::Home},
           {KeyStroke::Left, "", true}});
    Type("2");
    EXPECT_EQ(field->Text(), "2לו1ם ");
    Press({{KeyStroke::Left, "", false, true}, {KeyStroke::Text, "3"}});
    EXPECT_EQ(field->Text(), "2לו1ם3 ");
}

TEST_F(InputFieldTest, ASuggestionGivesWayToWhatIsTyped) {
    field->suggests = true;
    field->SetText("Mayor");
    Tap("field");
    Type("Ann");
    EXPECT_EQ(field->Text(), "Ann");
    TapAt(PixelBefore(0));
    Type("Jo");
    EXPECT_EQ(field->Text(), "JoAnn") << "a later press sets the caret";

    field->Unfocus();
    for (const size_t place : {3, 3}) TapAt(PixelBefore(place));
    Type("Max");
    EXPECT_EQ(field->Text(), "Max") << "a double press selects all, too";
}

TEST_F(InputFieldTest, ACompositionIsShownButIsNoTextYet) {
    field->characterLimit = 3;
    field->SetText("ab");
    field->Focus();
    Press({{KeyStroke::Left}});
    Frame([](Input& input) { input.composition = "cheng qiang"; });
    EXPECT_EQ(Shown(), "acheng qiangb");
    EXPECT_EQ(field->Text(), "ab");
    Frame([](Input& input) { input.composition = "", input.strokes = {{KeyStroke::Text, "城墙"}}; });
    EXPECT_EQ(Shown(), "a城b");

    field->Unfocus();
    field->Focus();
    EXPECT_FALSE(field->IsInUse());
    Frame([](Input& input) { input.composition = "x"; });
    EXPECT_TRUE(field->IsInUse()) << "the key that ends it must not close the window";
    field->Unfocus();
    EXPECT_EQ(Shown(), "a城b");
}

TEST_F(InputFieldTest, KeepsAnUnfinishedCompositionWhenThePlayerGoesOn) {
    field->SetText("홍길");
    field->Focus();
    for (const char* composed : {"동", "wang xiao"}) {
        field->Focus();
        Frame([&](Input& input) { input.composition = composed; });
        TapAt({5, 5});
        EXPECT_EQ(app.Need<Input>().composition, "");
    }
    EXPECT_THAT(told, ElementsAre("홍길", "홍길동", "end", "홍길동wang xiao", "end"));
}

TEST_F(InputFieldTest, APasswordIsNeitherShownNorCopied) {
    field->SetMasked(true);
    field->Focus();
    Press({{KeyStroke::Text, "密 a"}, {KeyStroke::SelectAll}, {KeyStroke::Copy}, {KeyStroke::Cut}});
    EXPECT_EQ(Shown(), "•••");
    EXPECT_EQ(screen.Clipboard(), "");
    field->SetMasked(false);
    EXPECT_EQ(Shown(), "密 a");
    Press({{KeyStroke::Left}});
    EXPECT_TRUE(screen.takesPassword) << "also while the player looks at it";
}

TEST_F(InputFieldTest, KeepsTheCaretInSight) {
    field->Focus();
    for (const bool multiline : {false, true}) {
        field->multiline = multiline;
        Press({{KeyStroke::Text, std::string(200, 'm')}});
        EXPECT_TRUE(RectOf("field").Contains(PixelBefore(200)));
        EXPECT_FALSE(RectOf("field").Contains(PixelBefore(0)));
        Press({{KeyStroke::Home, "", false, true}});
        EXPECT_TRUE(RectOf("field").Contains(PixelBefore(0)));
        Press({{KeyStroke::SelectAll}, {KeyStroke::Delete}});
    }
    Press(
        {{KeyStroke::Text, "a"}, {KeyStroke::Enter}, {KeyStroke::Text, "b"}, {KeyStroke::Up}, {KeyStroke::Text, "c"}});
    EXPECT_EQ(field->Text(), "ac\nb");

    const AllocationCounter allocations;
    Wait(1);
    EXPECT_EQ(allocations.Count(), 0);
}

TEST_F(InputFieldTest, NoCharacterLeavesItsLineWhileOneTypesOn) {
    field->multiline = true;
    field->Focus();
    const auto& lines = field->TextLabel()->Layout().Lines();
    for (size_t longest = 0; lines.size() < 3; longest = std::max(longest, lines[0].endCharacter)) {
        Type("城");
        ASSERT_GE(field->TextLabel()->Layout().Lines()[0].endCharacter, longest);
    }
}

TEST_F(InputFieldTest, OneThatTakesTheFocusBackHasItAlone) {
    const Ref<InputField> other = Show(R"({"base": "kit_field", "rect": ["top", 0, 0, 200, 48]})").Get<InputField>();
    field->onEndEdit.Listen(listener, [this](const std::string&) { field->Focus(); });
    field->Focus();
    other->Focus();
    EXPECT_TRUE(field->IsFocused());
    EXPECT_FALSE(other->IsFocused());
}

}  // namespace input_field_test
