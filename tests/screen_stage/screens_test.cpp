#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/ui/text/input_field.h"
#include "engine/ui/ui_fixture.h"
#include "screen_sheet/screen_checks.h"
#include "screen_sheet/screen_stage.h"
#include "sim/data/localization.h"
#include "support/allocation_counter.h"
#include "view/scenes/view_start.h"

namespace screens_test {

using testing::HasSubstr;

using Size = std::pair<int, int>;

struct EveryTemplate : testing::TestWithParam<std::tuple<Size, std::string_view>> {};

// An unknown field, handler, sprite, colour or style is logged, which fails the test, too.
TEST_P(EveryTemplate, Fits) {
    const auto [size, language] = GetParam();
    Screen screen(size.first, size.second);
    ScreenStage stage(screen, language, {});
    ASSERT_THAT(stage.AllKeys(), testing::Contains("sample_hud"));
    for (const std::string& key : stage.AllKeys()) EXPECT_THAT(FlawsOf(stage.Show(key)), testing::IsEmpty());
}

// To a new player, most things are locked or empty.
TEST_P(EveryTemplate, FitsWithANewAccount) {
    const auto [size, language] = GetParam();
    Screen screen(size.first, size.second);
    ScreenStage stage(screen, language, {.player = SamplePlayer::New});
    for (const std::string& key : stage.MenuKeys()) EXPECT_THAT(FlawsOf(stage.Show(key)), testing::IsEmpty());
}

// After a year of playing, lists are full and numbers are long.
TEST_P(EveryTemplate, FitsWithAVeteran) {
    const auto [size, language] = GetParam();
    Screen screen(size.first, size.second);
    ScreenStage stage(screen, language, {.player = SamplePlayer::Veteran});
    for (const std::string& key : stage.MenuKeys()) EXPECT_THAT(FlawsOf(stage.Show(key)), testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Screens, EveryTemplate,
                         testing::Combine(testing::Values(Size{1280, 720}, Size{1920, 1080}, Size{2400, 1080},
                                                          Size{1280, 800}, Size{1024, 768}),
                                          testing::Values(Localization::English, Localization::Chinese)),
                         [](const auto& run) {
                             const Size size = std::get<Size>(run.param);
                             return fmt::format("{}x{}_{}", size.first, size.second, std::get<1>(run.param));
                         });

TEST(PagesOfTheMenu, AllocateNothingAtRest) {
    Screen screen(1280, 720);
    ScreenStage stage(screen, Localization::English, {});
    for (const std::string& key : stage.MenuKeys()) {
        stage.Show(key);
        stage.Run(60, 0.1);
        stage.Run(3, 0.001);
        const auto allocations = [&] {
            const AllocationCounter counter;
            stage.Run(3, 0.001);
            return counter.Count();
        };
        const bool isAtRest = allocations() == 0 || allocations() == 0;  // The first run may still load a picture.
        EXPECT_TRUE(isAtRest) << key;
    }
}

struct ScreenChecks : UiFixture {
    ScreenChecks() : UiFixture(StartView) {}
};

TEST_F(ScreenChecks, NameEachFlawWithItsPath) {
    const std::pair<std::string, std::string> cases[] = {
        {R"("rect": [60, 20], "Label": {"text": "Far too long for this box"})", "leaves its box"},
        {R"("Label": {"text": "Small print", "fontSize": 12})", "size 12"},
        {R"("Label": {"text": "{put_in_by_code}"})", "{put_in_by_code}"},
        {R"("Label": "no_such_key")", "{no_such_key}"},
        {R"("rect": [200, 40], "Image": {}, "Button": {})", "only 40"},
        {R"("rect": ["right", 10, 0, 50, 50], "Image": {}, "Button": {})", "off the screen"},
        {R"("rect": [100, 50], "Row": 4, "children": [{"rect": [60, 20]}, {"rect": [60, 20]}])", "24 longer than it"},
        {R"("rect": [100, 50], "Column": {"align": "center"}, "children": [{"rect": [9, 30]}, {"rect": [9, 30]}])",
         "10 longer than it"},
    };
    for (const auto& [members, flaw] : cases) {
        Object& shown = Show(R"({"name": "screen", "children": [{"name": "odd", )" + members + "}]}");
        EXPECT_THAT(FlawsOf(canvas->GetObject()),
                    testing::ElementsAre(AllOf(HasSubstr("screen/odd: "), HasSubstr(flaw))));
        shown.DestroyNow();
    }
}

TEST_F(ScreenChecks, LookIntoListsButLetThemAndFieldsScroll) {
    Show(R"({"base": "kit_scroll", "content/children": [{"rect": [0, 2000]}, {"name": "field", "base": "kit_field"},
        {"name": "odd", "rect": [60, 20], "Label": {"text": "Far too long for this box"}}]})");
    Named<InputField>("field").SetText("{" + std::string(100, 'm') + "}");
    Frame();
    EXPECT_THAT(FlawsOf(canvas->GetObject()), testing::ElementsAre(AllOf(HasSubstr("odd: "), HasSubstr("its box"))));
}

}  // namespace screens_test
