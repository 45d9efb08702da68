#include "meta/screens/story/endless_page.h"
#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"

SampleList StorySamples() {
    return {
        {"endless_panel", [](Object& page) { page.Get<EndlessPage>()->ShowRun(&LongRun()); }},
    };
}
