#include "engine/ui/text/text_editor.h"

#include <gmock/gmock.h>

namespace text_editor_test {

TEST(TextEditor, TheLimitCountsCharactersAndMakesRoomForWhatIsReplaced) {
    TextEditor editor;
    editor.limit = 4;
    editor.Insert(U"城墙😀abc");
    EXPECT_EQ(editor.Characters(), U"城墙😀a");
    editor.MoveTo(1);
    editor.MoveTo(3, true);
    editor.Insert(U"xyz");
    EXPECT_EQ(editor.Characters(), U"城xya");
    EXPECT_EQ(editor.Caret(), 3u);
}

TEST(TextEditor, ASingleLineTakesNoLineBreaks) {
    TextEditor editor;
    editor.Insert(U"a\r\nb\tc\x1B");
    editor.multiline = true;
    editor.Insert(U"\r\nd");
    EXPECT_EQ(editor.Characters(), U"a b c\nd");
}

TEST(TextEditor, APastedNumberLosesItsSpacesBeforeTheLimitCutsIt) {
    TextEditor editor;
    editor.limit = 6;
    editor.dropsSpaces = true;
    editor.Insert(U" 123\u00A0456\n");
    EXPECT_EQ(editor.Characters(), U"123456");
}

TEST(TextEditor, MovesAndErasesByCharactersAndWords) {
    TextEditor editor;
    editor.Insert(U"one two  cafe\u0301");
    editor.Erase(TextEditor::Back);
    EXPECT_EQ(editor.Characters(), U"one two  caf") << "an accent goes with its letter";
    editor.Erase(TextEditor::Forward);
    editor.Erase(TextEditor::Back, true);
    editor.Move(TextEditor::Back, true, true);
    EXPECT_EQ(editor.Selected(), U"two  ");
    editor.Move(TextEditor::Back, false, false);
    EXPECT_EQ(editor.Caret(), 4u);
    editor.SelectWordAt(1);
    editor.Erase(TextEditor::Forward);
    editor.Erase(TextEditor::Back);
    EXPECT_EQ(editor.Characters(), U" two  ");
}

}  // namespace text_editor_test
