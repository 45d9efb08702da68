#include "meta/screens/story/story_map_node.h"

#include "engine/base/scope.h"
#include "engine/text/rich_text.h"
#include "engine/ui/core/ui_tweens.h"
#include "online/player/match_player.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/framework/animation/ui_animator.h"

void StoryMapNode::Init(const StoryMapConfig& row) {
    _storyMap = row.id;
    const bool isLocked = IsLocked(), isPassed = IsPassed();
    if (isLocked)
        TextName->SetText("???");
    else
        TextName->SetKey("map_name_" + row.desc_key);
    TextName->SetThemeColor(isLocked ? "ink_soft" : isPassed ? "ink_good" : "ink");
    TextPassed->SetText(isLocked ? "" : Miscs::ToSpriteName(isPassed ? "level_star" : "level_star_empty"));

    const auto icon = GetScope().Need<PrefabManager>().GetStoryMapIcon(row.icon);
    for (const Ref<Image>& image : {IconNormal, IconPassed, IconLocked}) image->SetSprite(icon);
    IconNormal->GetObject().SetActive(!isLocked && !isPassed);
    IconPassed->GetObject().SetActive(isPassed);
    IconLocked->GetObject().SetActive(isLocked);
    ButtonClick->SetInteractable(!isLocked, "请先完成前面的课程");
}

void StoryMapNode::SetSelected(bool selected) { GetObject().Get<UIAnimator>()->SetFlag("Marking", selected); }

StoryMapUnlockState StoryMapNode::State() const {
    const auto* story = PlayerScope(GetScope()).Find<GameMapManager>();
    return story ? story->GetStoryMapUnlockState(_storyMap) : StoryMapUnlockState::CanPlay;
}

// Animates the icon like a stamp.
void StoryMapNode::PlayPass() {
    constexpr float StartScale = 5, Seconds = 0.5f;
    IconPassed->GetObject().SetActive(true);
    PassAnimationHolder->GetObject().SetLocalScale({StartScale, StartScale, 1});
    UiTweens::Scale(*PassAnimationHolder, 1, Seconds).Eased(EaseKind::InOutQuint);
}
