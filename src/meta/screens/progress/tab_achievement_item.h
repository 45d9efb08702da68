#pragma once

#include "engine/task/task.h"
#include "meta/screens/progress/achievement_data.h"
#include "view/ui/widgets/basic/progress_bar.h"
#include "view/ui/widgets/canvas_particles.h"
#include "view/ui/widgets/nodes/common_icon_node.h"

// An achievement in the list. Until any progress is counted, a silhouette replaces the icon.
class TabAchievementItem : public Component {
public:
    Ref<CommonIconNode> _iconNode;
    Ref<CanvasParticles> _completeUIParticle;
    Ref<Button> TaskButton, _emptyButton;
    Ref<Label> _taskText, _progressText, _expCountText;
    Ref<ProgressBar> _progressBar;
    Ref<Object> _receiveHolder, done;
    Ref<Image> shape;  // A silhouette, shown while the achievement is locked.
    Ref<Label> whyLocked;

    void Init(AchievementData data);
    void Refresh();
    bool CheckClaimable() const;

    void OnClickReward();
    void OnClickEmpty();

    RECORD(TabAchievementItem, _iconNode, _completeUIParticle, TaskButton, _emptyButton, _taskText, _progressText,
           _expCountText, _progressBar, _receiveHolder, done, shape, whyLocked)
    HANDLERS(TabAchievementItem, OnClickReward, OnClickEmpty)

private:
    void Started() override;
    const UserAchievement* State() const;
    bool IsCounting() const;
    Task<> Claim();

    AchievementData _achievementData;
};
