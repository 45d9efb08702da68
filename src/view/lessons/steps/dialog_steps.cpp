#include "view/lessons/steps/dialog_steps.h"

#include "engine/template/templates.h"
#include "engine/ui/core/canvas_group.h"
#include "sim/data/localization.h"
#include "view/guide/guide_events.h"
#include "view/guide/guide_finger.h"
#include "view/guide/guide_moving_finger.h"
#include "view/guide/guide_spotlight.h"
#include "view/hud/alerts/enemy_hits_view.h"
#include "view/hud/status/operation_select_panel.h"
#include "view/panels/boss/boss_dialog_panel.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/screens/alert_views.h"
#include "view/ui/widgets/followers/scene_follower_inside_screen.h"
#include "view/ui/widgets/hints/hint_view.h"

void GuideStepShowGuideDialog::OnEnter() {
    Stage().Say(_keys);
    const Ref<GuideMark> mark = _markType == GuideMarkType::None ? Ref<GuideMark>() : FindMark(_markType);
    if (mark) Show("guide_arrow", Stage().hud.PanelHolder).Get<GuideFinger>()->followTarget = mark->GetObject();
}

void GuideStepShowGuideDialogAutoClose::OnEnter() {
    constexpr float ReadingTime = 5;
    GuideStepShowGuideDialog::OnEnter();
    AfterRealSeconds(ReadingTime, [this] {
        if (!finished && !breaked) Stage().StopTalking();
    });
}

void GuideStepShowBossDialog::OnEnter() { ShowGuideBossDialogByLocalizationKeys(Stage().scene, _keys); }

bool GuideStepShowBossDialog::CheckFinish() {
    return !breaked && !Stage().panels.IsPanelVisible(typeid(BossDialogPanel));
}

Ref<GuideMark> GuideStepShowUITips::FindShown() const {
    const Ref<GuideMark> mark = FindMark(_markType);
    return mark && mark->GetObject().IsActive() ? mark : Ref<GuideMark>();
}

void GuideStepShowUITips::OnEnter() {
    const Ref<GuideMark> mark = FindShown();
    if (!mark) {
        finished = true;
        return;
    }
    if (_showSpotLight)
        Show("guide_spotlight", Stage().hud.PanelHolder).Get<GuideSpotlight>()->FocusOn(mark->GetObject(), true, true);
    ShowTip(*mark);
}

// Breaks if the player has closed the element's panel, so that an earlier step reopens the panel.
void GuideStepShowUITips::OnBackEnter() {
    if (FindShown())
        OnEnter();
    else
        breaked = true;
}

void GuideStepShowUITips::ShowTip(const GuideMark& mark) {
    Scope& scene = Stage().scene;
    const Ref<ToolTipsView> tip = ShowToolTipView(scene, mark.GetObject().Get<RectTransform>(),
                                                  scene.Need<Localization>().GetLocalizedStr(_key), _clickClose, _key);
    tip->SetTipsDirection(_direction);
    tip->OnManuallyClose = [this] { OnFinishDialog(); };
    if (_showSpotLight) ShowWayOut();
}

// Shows the tip again after an alert has replaced it, or ends the step if the tip's element has disappeared.
void GuideStepShowUITips::OnUpdate() {
    const UIViewSystem& views = Stage().views;
    if (views.IsViewVisible<ToolTipsView>() || views.IsViewVisible<CommonAlterView>() ||
        views.IsViewVisible<WarningAlertView>())
        return;
    if (const Ref<GuideMark> mark = FindShown())
        ShowTip(*mark);
    else
        finished = true;
}

void GuideStepShowUITips::OnBreak() { Stage().views.HideUIView(typeid(ToolTipsView)); }

void GuideStepShowBuildingHeadTips::OnEnter() {
    if (Stage().Stands(_wanted.BuildingKey, _wanted.BuildingIndex)) {
        finished = true;
        return;
    }
    GuideStepShowUITips::OnEnter();
    On<EXIT_BUILDING_PLACE_HOLDER>([this] {
        if (!finished) breaked = true;
    });
    On<UPDATE_BUILDING_PLACE_HOLDER>([this](const PlaceHolderArg& placed) {
        if (placed.config.key == _wanted.BuildingKey && placed.index != _wanted.BuildingIndex) breaked = true;
    });
}

void GuideStepUseMiniMap::OnEnter() {
    _dragged = false;
    const Ref<GuideMark> map = FindMark(GuideMarkType::MiniMap);
    if (!map || !Stage().events.Ask<GRAB_MINIMAP_STATE>().isEnlarged) {
        breaked = true;
        return;
    }
    const Ref<Object> way = map->GetObject().Parent()->Child("Guide");
    auto& finger = *Show("guide_moving_finger", Stage().hud.PanelHolder).Get<GuideMovingFinger>();
    finger.startTarget = {way->Child(_isDragAway ? "Start" : "End")};
    finger.endTarget = {way->Child(_isDragAway ? "End" : "Start")};
    finger.moveTime = 1;
    GuideStepShowUITips::OnEnter();
    On<ON_DRAG_MINI_MAP>([this] { _dragged = true; });
    On<ON_CLICK_MINI_MAP>([this] { _dragged = true; });
    On<SHRINK_MINI_MAP>([this] { breaked = true; });
}

bool GuideStepUseMiniMap::CheckFinish() {
    if (finished || !_dragged) return finished;
    const Vector3 center = GuideStage::PositionOf(Stage().CenterTile());
    const float distance = Length(Stage().camera.GetObject().Position() - center);
    return _cameraDistanceMin <= distance && distance <= _cameraDistanceMax;
}

void GuideStepPlayVocal::Act() { Stage().scene.Need<AudioManager>().Play(_vocalKey); }

void GuideStepHideAllUI::OnEnter() {
    constexpr float Seconds = 0.1f, NearlyGone = 0.01f;
    CanvasGroup& all = *Stage().panels.GetObject().Get<CanvasGroup>();
    Stage().tweens.Kill(all);  // The intro may be fading it in.
    Stage().tweens.To(all, all.alpha, NearlyGone, Seconds).Unscaled();
    Stage().match.Resume();
    AfterRealSeconds(Seconds, [this] { finished = true; });
}

void GuideStepShowAttackAlertView::Act() {
    Stage().views.ShowCommonAlertView(Stage().scene.Need<Localization>().Translate("敌人开始进攻！\n敌人倾巢而出！！"));
}

void GuideStepShowEnemyAttackHint::Act() {
    Ref<Object>& hint = Stage().enemyAttackHint;
    if (!hint) {
        Object& arrows = Stage().scene.Need<Scenes>().Find<EnemyHitsView>()->GetObject();
        hint = Stage().scene.Need<Templates>().Instantiate("enemyAttackHints", arrows);
        GuideMarkUtil::AddGuideMarkByKey(*hint, "enemy_hint");
    }
    const auto follower = hint->Get<SceneFollowerInsideScreen>();
    follower->hide = false;
    follower->SetInsideScreen(true);
    follower->followConstantPos = true;
    follower->constantPos = GuideStage::PositionOf(_index);
}

void GuideStepHideEnemyAttackHint::Act() {
    Ref<Object>& hint = Stage().enemyAttackHint;
    if (hint) hint->Destroy();
    hint = {};
}

void GuideStepShowOperationSelectionPanel::OnEnter() { Stage().panels.InstantiatePanelByKey("operation_select_panel"); }

void GuideStepShowOperationSelectionPanel::OnUpdate() {
    finished = !Stage().panels.IsPanelVisible(typeid(OperationSelectPanel));
}

void GuideStepShowOperationSelectionPanel::OnFinish() {
    Scope& scene = Stage().scene;
    HintView::ShowHint(scene, "您稍后可以在设置中修改此选项");
}
