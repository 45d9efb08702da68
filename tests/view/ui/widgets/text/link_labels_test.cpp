#include <gmock/gmock.h>

#include "engine/text/rich_text.h"
#include "engine/ui/ui_fixture.h"
#include "support/expected_log.h"
#include "view/ui/widgets/text/hyper_link_label.h"
#include "view/ui/widgets/text/pandrel_hyperlink_text.h"
#include "view/view_components.h"

namespace link_labels_test {

using testing::ElementsAre;

struct LinkLabels : UiFixture {
    LinkLabels() { RegisterTextWidgets(app.Get<ComponentTypes>(), app.Get<Handlers>()); }

    template <typename T>
    T& ShowLabel(const std::string& component, std::string_view text) {
        T& label = *Make(R"({"rect": [150, 200], ")" + component + R"(": {}})").Get<T>();
        label.SetText(text);
        Frame();
        return label;
    }

    void TapLetter(const Label& label, char32_t letter) {
        const Vector2 place = label.Layout().CaretBefore(label.Parsed().characters.find(letter)).Center();
        TapAt(label.GetRectTransform().ToScreen(label.LayoutOrigin() + place + Vector2{2, 0}));
    }

    std::vector<std::string> tapped;
};

TEST(LinkPreprocessor, RewritesEveryFormOfALink) {
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {R"(<a href = "u" >x</a>)", R"(<link="pdlink_0">x</link>)", "u"},
        {"<pdlink=u>x</pdlink>!", R"(<link="pdlink_0">x</link>!)", "u"},
        {"<pdlink “u”><b>x</b></pdlink >", R"(<link="pdlink_0"><b>x</b></link>)", "u"},
        {"<a href=u>x\ny", "<link=\"pdlink_0\">x</link>\ny", "u"},
        {"<a href=no <a href=\nu>x", R"(<a href=no <link="pdlink_0">x</link>)", "u"},
        {"<a href=u>x</a><a href=u>x</a><a href=u>xy</a>",
         R"(<link="pdlink_0">x</link><link="pdlink_0">x</link><link="pdlink_2">xy</link>)", "u"},
        {"<a href>x <link=n>y</link>", "<a href>x <link=n>y</link>", "none"},
    };
    PandrelLabelTextPreprocessor links;
    for (const auto& [text, rewritten, address] : cases) {
        EXPECT_EQ(links.PreprocessText(text), rewritten);
        EXPECT_EQ(links.GetLinkInfoByLinkId("pdlink_0").value_or("none"), address) << text;
    }
    EXPECT_EQ(links.GetLinkInfoByLinkId(""), "");

    const ExpectedLog taken("pdlink_");
    links.PreprocessText(R"(<link = "pdlink_3">x</link>)");
}

TEST_F(LinkLabels, AnAnnouncementTellsTheAddressOfWhatIsTapped) {
    auto& label = ShowLabel<HyperLinkLabel>("HyperLinkLabel",
                                            "See <a href='https://a'>the <b>list</b></a> or <link=own>mine</link>.");
    for (int twice = 0; twice < 2; ++twice)
        label.AddHyperLinkClickListener(
            app, [&](const auto& link) { tapped.push_back(link.linkUrl + " " + link.linkText); });
    for (const char32_t letter : {U'S', U'l', U'o', U'm'}) TapLetter(label, letter);
    EXPECT_THAT(tapped, ElementsAre("https://a the list", "own mine"));
}

TEST_F(LinkLabels, BlanksAndTagsDoNotShiftTheLinksOfAConsent) {
    auto& label = ShowLabel<PandrelHyperlinkText>(
        "PandrelHyperlinkText", R"(<b>I read</b> <a href="t">t h e  t e r m s</a>& <a href=p>隐私</a>!)");
    label.onHrefClick.Listen(app, [&](const auto& link) { tapped.push_back(link.linkUrl + " " + link.linkText); });
    for (const char32_t letter : {U'd', U's', U'&', U'隐', U'私', U'!'}) TapLetter(label, letter);
    EXPECT_THAT(tapped, ElementsAre("\"t\" t h e  t e r m s", "p 隐私", "p 隐私"));

    EXPECT_EQ(label.GetDealedText("<a href=u>x</a> <a href=a b>y</a>"), "<color=#4376e2>x</color> <a href=a b>y</a>");
    label.SetHyperLinkColorHtml(Color::Hex(0x102030));
    EXPECT_EQ(label.Parsed().LookOf(label.HrefInfos().at(1).startIndex).color, Color::Hex(0x102030));
}

TEST_F(LinkLabels, HugeTextsNeitherCrashNorStall) {
    auto& consent = ShowLabel<PandrelHyperlinkText>("PandrelHyperlinkText", "");
    for (const char* piece : {"x", "<", "<a href=", "<a href=u>", "<a href=u>x</a>", "<pdlink ", "</a", "<link="}) {
        const std::string text = "<a href=first>" + Miscs::Repeat(piece, 100'000) + "</a>";
        EXPECT_THAT(PandrelLabelTextPreprocessor().PreprocessText(text), testing::StartsWith("<link="));
        EXPECT_THAT(consent.GetDealedText(text), testing::StartsWith("<color="));
    }
}

}  // namespace link_labels_test
