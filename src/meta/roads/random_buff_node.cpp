/*
 * Spins two icons through a window until one of them rests in the middle with the drawn buff. Init
 * starts a single tween that counts passes, and both icons' positions follow from that number.
 * When the tween ends, OnScrollComplete fills in the texts and enables the button, which then
 * switches between icon and description.
 */
#include "meta/roads/random_buff_node.h"

#include <cmath>

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/random/random.h"
#include "engine/ui/core/ui_tweens.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/buff_descriptions.h"

void RandomBuffNode::Init(int leaderBuffId, int loops) {
    const int count = int(GetScope().Need<Configurator>().Get<LeaderBuffConfig>().Rows().size());
    const int first = GetScope().Need<Random>().Int(0, count);
    clickButton->interactable = false;
    clickButton->chosen = true;  // Keeps the disabled button from turning gray.
    // A scale of zero hides an object while it stays active.
    descHolder->SetLocalScale({});
    helpHolder->SetLocalScale({});
    ShowIcon(*iconImage0, first);
    ShowIcon(*iconImage1, (first + 1) % count);
    const float window = RectTransform::Of(*iconHolder).Size().y, icon = iconImage0->GetRectTransform().Size().y;
    // With a window of 200 and an icon of 100 this is 150: the icon's lower edge then just touches
    // the window's upper edge.
    _way = (window + icon) / 2;

    // The first icon passes the window `loops` times, then stops in its middle.
    const float seconds = 2 * _way / scrollSpeed * (float(loops) + 0.5f);
    const auto show = [this, leaderBuffId, loops](float passes) {
        // The swap to the drawn buff is unseen, because at a whole number of passes the first icon
        // is just above the window.
        if (passes >= float(loops)) ShowIcon(*iconImage0, leaderBuffId);
        ShowPass(*iconImage0, passes);
        // The second icon runs half a pass behind, so at the end, when the first is in the middle,
        // it is just outside.
        ShowPass(*iconImage1, passes - 0.5f);
    };
    show(0);
    GetScope()
        .Need<Tweens>()
        .Run(*this, 0.0f, float(loops) + 0.5f, seconds, show)
        .Eased(easeCurve)
        .Unscaled()
        .OnComplete([this, leaderBuffId] { OnScrollComplete(leaderBuffId); });
}

// An id without a row leaves the slot's picture as it is.
void RandomBuffNode::ShowIcon(Image& slot, int leaderBuffId) const {
    const LeaderBuffConfig* buff = GetScope().Need<Configurator>().Get<LeaderBuffConfig>().At(leaderBuffId);
    if (buff) slot.SetSprite(GetScope().Need<PrefabManager>().GetGameBuffIconSprite(buff->icon));
}

// Moves an icon through the window from above, once in each pass.
void RandomBuffNode::ShowPass(Image& slot, float passes) const {
    // Before its first pass, an icon waits above the window. Later only the fraction counts: 0 is
    // above, 0.5 the middle, and near 1 below.
    const float part = passes < 0 ? 0 : passes - std::floor(passes);
    slot.GetRectTransform().SetAnchoredPosition({0, _way * (1 - 2 * part)});
}

void RandomBuffNode::OnScrollComplete(int leaderBuffId) {
    constexpr float SecondsToLand = 0.05f;
    const LeaderBuffConfig* buff = GetScope().Need<Configurator>().Get<LeaderBuffConfig>().At(leaderBuffId);
    if (buff) {
        descText->SetText(BuffDescriptions(GetScope()).GetLeaderBuffDesc(*buff));
        nameText->SetKey(buff->name_key);
    }
    const auto land = [](Object& object, float from) {
        object.SetLocalScale({from, from, 1});
        UiTweens::Scale(RectTransform::Of(object), 1, SecondsToLand).Eased(EaseKind::InOutBack);
    };
    land(nameText->GetObject(), 1.3f);
    land(iconImage0->GetObject(), 1.2f);
    land(*helpHolder, 1.5f);
    // Enabled only now, so a click can't hide the reel while it turns.
    clickButton->interactable = true;
}

void RandomBuffNode::OnClick() {
    _showIcon = !_showIcon;
    iconHolder->SetLocalScale(_showIcon ? Vector3{1, 1, 1} : Vector3{});
    descHolder->SetLocalScale(_showIcon ? Vector3{} : Vector3{1, 1, 1});
}
