#include "engine/ui/text/label.h"

#include "engine/ui/ui_fixture.h"
#include "support/allocation_counter.h"

namespace label_test {

struct LabelTest : UiFixture {
    Label& ShowLabel(const std::string& fields, const std::string& rect = "[200, 50]") {
        return *Show(R"({"rect": )" + rect + R"(, "Label": )" + fields + "}").Get<Label>();
    }
    size_t QuadCount() { return app.Need<Painter>().Quads().quads.size(); }
};

TEST_F(LabelTest, AKeyFollowsTheLanguageUntilATextIsSet) {
    std::string language = "en";
    auto& keys = app.Need<TextKeys>();
    keys.lookUp = [&](std::string_view key, const auto& arguments) {
        return language + std::string(key) + (arguments.empty() ? "" : arguments[0]);
    };
    Label &keyed = ShowLabel(R"("_ok")"), &hidden = ShowLabel("{}"), &set = ShowLabel(R"("_ok")");
    hidden.SetKey("_day", {"3"});
    EXPECT_EQ(hidden.ParsedText(), "en_day3");
    hidden.GetObject().SetActive(false);
    set.SetText("en_ok");

    language = "zh";
    keys.languageChanged.Raise();
    EXPECT_EQ(keyed.ParsedText(), "zh_ok");
    EXPECT_EQ(hidden.ParsedText(), "zh_day3");
    EXPECT_EQ(set.ParsedText(), "en_ok");
}

TEST_F(LabelTest, DrawsItsStyleAndShowsTypedTextAsItIs) {
    Label& label = ShowLabel(R"({"text": "<b>ab</b>", "style": "floating"})");
    EXPECT_EQ(QuadCount(), 2 * 2u) << "with an outline";
    label.SetStyle("body");
    label.SetRichText(false);
    Frame();
    EXPECT_EQ(QuadCount(), 9u);
    EXPECT_EQ(label.GetColor(), app.Need<Theme>().ColorOf("ink"));
}

TEST_F(LabelTest, FollowsItsBox) {
    Label& label = ShowLabel(R"({"text": "建造城墙守住小镇"})");
    EXPECT_EQ(label.PreferredWidth(), 8 * 18);
    EXPECT_EQ(label.PreferredHeight(), 23);
    label.GetRectTransform().SetSize({60, 50});
    EXPECT_EQ(label.PreferredHeight(), 90);
    EXPECT_TRUE(label.Overflows());
    label.SetFontSize(15);
    EXPECT_FALSE(label.Overflows());
}

TEST_F(LabelTest, FindsALinkOnEachOfItsLines) {
    const Label& label = ShowLabel(R"({"text": "城与<link=7>山与</link>水", "fontSize": 20, "align": "top_left"})",
                                   R"(["bottom_left", 100, 100, 60, 50])");
    const auto idAt = [&](Vector2 pixel) { return label.LinkAt(pixel) ? label.LinkAt(pixel)->id : "none"; };
    EXPECT_EQ(idAt({130, 140}), "none");
    EXPECT_EQ(idAt({150, 140}), "7");
    EXPECT_EQ(idAt({110, 110}), "7");
    EXPECT_EQ(idAt({130, 110}), "none");
}

TEST_F(LabelTest, TheSameTextAgainCostsNothingAndKeepsThePoses) {
    const std::string text = "A long line of <b>text</b> with <sprite name=coin> and 城墙";
    Label& label = ShowLabel("{}");
    label.SetText(text);
    label.PoseOf(0).visible = false;
    Frame();
    const AllocationCounter allocations;
    label.SetText(text);
    Frame();
    EXPECT_EQ(allocations.Count(), 0);
    EXPECT_FALSE(label.PoseOf(0).visible);
    label.SetText("B");
    EXPECT_TRUE(label.PoseOf(0).visible);
}

TEST_F(LabelTest, IsRasterisedAnewOnlyWhenItsScaleHasComeToRest) {
    Label& label = ShowLabel(R"({"text": "W"})");
    const auto& glyphs = app.Need<GlyphCache>();
    for (int step = 1; step <= 30; ++step) {
        label.GetObject().SetLocalScale(Vector3{1, 1, 1} * (1 + float(step) / 30));
        Frame();
    }
    const size_t whileMoving = glyphs.Count();
    EXPECT_LE(whileMoving, 4u);
    Frame();
    EXPECT_EQ(glyphs.Count(), whileMoving + 1);
}

}  // namespace label_test
