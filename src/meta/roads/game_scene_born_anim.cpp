#include "meta/roads/game_scene_born_anim.h"

#include <fmt/format.h>

#include "engine/base/log.h"
#include "engine/files/preferences.h"
#include "engine/template/templates.h"
#include "engine/ui/core/ui_tweens.h"
#include "online/multiplayer/last_match.h"
#include "online/player/match_player.h"
#include "sim/building/building_model.h"
#include "sim/core/consts.h"
#include "sim/core/game_timer.h"
#include "sim/core/match_setup.h"
#include "sim/match/match_view.h"
#include "view/guide/guide_system.h"
#include "view/hud/status/leader_buff_cards.h"
#include "view/map/day_and_night.h"
#include "view/panels/start/game_start_view.h"
#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/screens/ui_view_system.h"
#include "view/ui/framework/transitions/intro_look.h"
#include "view/ui/widgets/flying/flying_icon_holder.h"

namespace {

constexpr float BarSeconds = 0.2f, DaySeconds = 1, BarFadeSeconds = 0.3f, BuffSeconds = 2.5f;

}  // namespace

void GameSceneBornAnim::Create(Scope& scene) {
    scene.Need<Templates>().Instantiate("game_scene_born_anim", CanvasUtil::GameCanvas(scene)->GetObject());
}

CanvasGroup& GameSceneBornAnim::MainCanvasGroup() const { return CanvasGroup::Of(*GetObject().Parent()); }

void GameSceneBornAnim::Created() {
    Scope& scene = GetScope();
    const auto& match = scene.Need<MatchView>();
    auto& camera = scene.Need<CameraHolder>();
    _camDefaultDistance = camera.CameraDistance();

    const int day = int(match.Read<GameTimer>().CurrentTime() / Consts::GameUpdateDuration) + 1;
    _dayText->SetKey("第{0}天", {fmt::format("{}", day)});
    MainCanvasGroup().alpha = 0;
    MainCanvasGroup().interactable = false;
    for (const Ref<Image>& edge : {_topEdgeImg, _bottomEdgeImg}) edge->GetObject().SetLocalScale({1, 0, 1});
    _dayBg->GetObject().SetLocalScale({0, 1, 1});
    _dayText->SetAlpha(0);
    _buffCanvasGroup->alpha = 0;
    ShowLeaderBuffs();

    scene.Need<MatchView>().LockPause();
    scene.Get<GuideSystem>().LockGuideStep.SetLocked(true);
    scene.Need<DayAndNight>().SetGradeWeight(0);
    camera.SetCameraDistance(camera.GetCameraDistanceRange().max);
    camera.LockMoving.SetLocked(true);
    camera.LockCameraRotationAs(camera.GetObject().Rotation().Euler(), false);
}

void GameSceneBornAnim::ShowLeaderBuffs() {
    const std::vector<int> buffs = GetLastingLeaderBuffs(GetScope());
    _hasBuffs = !buffs.empty();
    _leaderBuffHolder->SetActive(_hasBuffs);
    for (const int buff : buffs) {
        const Ref<Object> card = GetScope().Need<Templates>().Instantiate("game_info_leader_buff", *_leaderBuffHolder);
        card->Get<GameInfoLeaderBuffNode>()->Init(buff);
    }
}

void GameSceneBornAnim::Started() {
    if (IsReturn())
        ShowAtOnce();
    else if (_autoPlayOnStart)
        Play(GetScope().Need<Preferences>().GetFloat(DelayKey));
    GetScope().Need<IntroLook>() = {};
}

// Whether the player rejoins a match in a room. He then sees no intro.
bool GameSceneBornAnim::IsReturn() const {
    const auto* last = PlayerScope(GetScope()).Find<LastMatch>();
    return last && last->HasRejoined() && GetScope().Need<MatchView>().Read<MatchSetup>().IsPlayedInRoom();
}

void GameSceneBornAnim::ShowAtOnce() {
    GetScope().Need<DayAndNight>().SetGradeWeight(1);
    _rootCanvasGroup->alpha = 0;
    Finish();
}

void GameSceneBornAnim::Play(float delay) {
    constexpr float ClearSeconds = 1, SettledSeconds = 0.05f;
    const auto& look = GetScope().Need<IntroLook>();
    _cloudBg->GetObject().SetActive(look.ShowCloud);
    _dayBg->GetObject().SetActive(look.ShowDay);
    _dayText->GetObject().SetActive(look.ShowDay);

    const float farthest = GetScope().Need<CameraHolder>().GetCameraDistanceRange().max;
    const float middle = farthest - 0.2f * (farthest - _camDefaultDistance);
    auto& tweens = GetScope().Need<Tweens>();

    const float daySeconds = 1.5f * BarSeconds + DaySeconds + 3 * BarFadeSeconds + (_hasBuffs ? BuffSeconds : 0);
    const TweenSequence intro = tweens.Sequence(*this);
    intro.Interval(delay + SettledSeconds);
    intro.Append(MoveView(farthest, middle, ClearSeconds, EaseKind::InCubic));
    intro.Join(GradePicture(ClearSeconds));
    intro.Join(UiTweens::Fade(*_cloudBg, 0, ClearSeconds).Eased(EaseKind::InCubic));
    intro.Append(ShowDay());
    intro.Join(MoveView(middle, _camDefaultDistance, daySeconds, EaseKind::OutCubic));
    intro.Unscaled().OnComplete([this] { Finish(); });
}

TweenSequence GameSceneBornAnim::ShowDay() {
    const TweenSequence show = GetScope().Need<Tweens>().Sequence(*this);
    show.Call([this] { _uiParticle->Play(); });
    const auto scale = [](const Ref<Image>& image, Vector3 to, float seconds) {
        return UiTweens::Scale(image->GetRectTransform(), to, seconds).Eased(EaseKind::OutCubic);
    };
    show.Append(scale(_topEdgeImg, {1, 1, 1}, BarSeconds));
    show.Join(scale(_bottomEdgeImg, {1, 1, 1}, BarSeconds));
    show.Join(scale(_dayBg, {1, 1, 1}, BarSeconds));
    show.Insert(BarSeconds / 2, UiTweens::Fade(*_dayText, 1, BarSeconds).Eased(EaseKind::InCubic));
    show.Interval(DaySeconds);
    show.Append(UiTweens::Fade(*_dayBg, 0, BarFadeSeconds));
    show.Join(UiTweens::Fade(*_dayText, 0, BarFadeSeconds));
    if (_hasBuffs) {
        show.Join(UiTweens::Fade(*_buffCanvasGroup, 1, BarFadeSeconds));
        show.Interval(BuffSeconds);
    }
    show.Append(scale(_topEdgeImg, {1, 0, 1}, BarFadeSeconds));
    show.Join(scale(_bottomEdgeImg, {1, 0, 1}, BarFadeSeconds));
    show.Append(UiTweens::Fade(*_rootCanvasGroup, 0, BarFadeSeconds));
    return show;
}

Tween GameSceneBornAnim::MoveView(float from, float to, float seconds, EaseKind ease) {
    const auto set = [&camera = GetScope().Need<CameraHolder>()](float distance) {
        camera.SetCameraDistance(distance);
    };
    return GetScope().Need<Tweens>().Run(*this, from, to, seconds, set).Eased(ease);
}

Tween GameSceneBornAnim::GradePicture(float seconds) {
    const auto set = [&day = GetScope().Need<DayAndNight>()](float weight) { day.SetGradeWeight(weight); };
    return GetScope().Need<Tweens>().Run(*this, 0.0f, 1.0f, seconds, set).Eased(EaseKind::InCubic);
}

void GameSceneBornAnim::Finish() {
    constexpr float AppearSeconds = 0.2f;
    Scope& scene = GetScope();
    auto& camera = scene.Need<CameraHolder>();
    camera.SetCameraDistance(_camDefaultDistance);
    camera.LockMoving.SetLocked(false);
    camera.UnlockCameraRotation();
    scene.Need<MatchView>().UnlockPause();
    scene.Get<GuideSystem>().LockGuideStep.SetLocked(false);
    MainCanvasGroup().interactable = true;
    UiTweens::Fade(MainCanvasGroup(), 1, AppearSeconds);
    scene.Need<Tweens>()
        .After(*this, AppearSeconds,
               [this] {
                   if (OnComplete) OnComplete();
                   OfferStart();
                   GetObject().Destroy();
               })
        .Unscaled();
}

// If the match waits for the player to start a new town, opens the view where he does so.
void GameSceneBornAnim::OfferStart() {
    const auto& match = GetScope().Need<MatchView>();
    if (!match.Read<BuildingModel>().GetHeadquarter(match.Read<MatchSetup>().localPlayerId))
        return LogError("未找到城镇中心！");
    const bool isNew =
        match.Read<GameTimer>().TimeFreeze() && !match.IsScripted() && !match.Read<MatchSetup>().lesson.inLesson;
    if (!isNew || match.Read<MatchSetup>().mapType == GameMapType::OnlineMap) return;
    // Behind the cover of the settings. Otherwise, its buttons could be pressed while the settings are open.
    Object& holder = FlyingIconHolder::In(GetScope())->GetObject();
    GetScope().Need<UIViewSystem>().ShowUIView<GameStartView>("game_start_view", false, holder);
}
