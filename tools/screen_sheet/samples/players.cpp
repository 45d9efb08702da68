#include "meta/screens/players/change_views.h"
#include "meta/screens/players/naming_view.h"
#include "screen_sheet/samples/sample_lists.h"

namespace {

// As wide as they may be.
void FillName(Object& view) { view.GetWithin<InputField>()->SetText("MMMMMMMMMMMM"); }
void FillSignature(Object& view) {
    std::string signature;
    while (signature.size() < 200) signature += "Builds by day, holds the wall by night. ";
    view.GetWithin<InputField>()->SetText(signature);
}

void ChooseHead(Object& view) {
    for (const Ref<Object> heads = view.FindWithin("heads"); const int head : {1, 5})
        heads->Child(head)->Get<PlayerIconSelectTab>()->OnClickTab();
}

}  // namespace

SampleList PlayersSamples() {
    return {
        {"naming_view", [](Object& view) { view.GetWithin<InputField>()->SetText("Mayor4711"); }},
        {"naming_view:wide", FillName},
        {"change_name_view:odd", [](Object& view) { view.GetWithin<InputField>()->SetText("<b>🙂</b>"); }},
        {"change_signature_view:long", FillSignature},
        {"change_icon_view:chosen", ChooseHead},
    };
}
