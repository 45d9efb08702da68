/*
 * Opens the hero details for heroes 0, 1 and 2, and hero 0's second tag.
 */
#include "meta/screens/heroes/hero_info_view.h"
#include "screen_sheet/samples/sample_lists.h"

namespace {

// The hero number is a template argument, so each instance fits the list as a plain function.
template <int Hero>
void ShowHeroInfo(Object& view) {
    view.Get<HeroInfoView>()->Init(Hero);
}

void TellHeroStory(Object& view) {
    ShowHeroInfo<0>(view);
    view.FindWithin("TagHolder")->Child(1)->Get<Button>()->onClick.Raise();
}

}  // namespace

SampleList HeroesSamples() {
    return {
        {"hero_info_view", ShowHeroInfo<0>},
        {"hero_info_view:locked", ShowHeroInfo<1>},
        {"hero_info_view:gift", ShowHeroInfo<2>},
        {"hero_info_view:story", TellHeroStory},
    };
}
