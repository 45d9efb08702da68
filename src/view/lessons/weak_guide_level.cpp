/*
 * Runs the hints of a match, one at a time. Started builds a list of steps whose keys and parent
 * keys form chains; ChooseStep enters the first one that may start, and Updated then drives it
 * until it finishes or breaks. Both outcomes go through SetGuideFinishStatus, whose notes unlock
 * child steps and feed later conditions. The predicates further down decide when a hint is due,
 * some by comparing a clock with a noted time. Started must run before Updated, which relies on
 * the stage it creates.
 */
#include "view/lessons/weak_guide_level.h"

#include "engine/object/scenes.h"
#include "engine/time/frame_clock.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/match_player.h"
#include "sim/building/building_controller.h"
#include "sim/building/building_model.h"
#include "sim/building/resource_controller.h"
#include "sim/building/resource_model.h"
#include "sim/building/town_notes.h"
#include "sim/core/data_util.h"
#include "sim/core/game_timer.h"
#include "sim/units/enemies/enemy_model.h"
#include "view/battle/siege.h"
#include "view/hud/building/building_operation_view.h"
#include "view/hud/map/fog_searcher_confirm_view.h"
#include "view/lessons/steps/building_steps.h"
#include "view/lessons/steps/camera_steps.h"
#include "view/lessons/steps/dialog_steps.h"
#include "view/lessons/steps/enemy_steps.h"
#include "view/lessons/steps/waiting_steps.h"

using enum GuideMarkType;
using Key = UserRemoteDataUtils::Key;

namespace {

constexpr int NoParent = -1;
constexpr std::string_view LastPauseTimeKey = "LAST_PAUSE_TIME";
constexpr std::string_view MaxInkSpeedKey = "GUIDE_MAX_INK_PRODUCTION_SPEED";
// This is the name SetGuideFinishStatus writes for step 80, so it has to change along with that
// key.
constexpr std::string_view EnemyHintTimeKey = "GUIDE_STEP_80_FINISHED_GAME_TIME";

// Hints with this key or a higher one are interrupted by a fight.
constexpr int FirstTalkingKey = 70;

// In the first step the player taps the fog, in the second he confirms the price of the land.
constexpr int ChooseLandKey = 83, ExploreLandKey = 85;

std::string FinishedKey(int key) { return fmt::format("GUIDE_STOP_FINISHED_{}", key); }

}  // namespace

void WeakGuideLevel::Started() {
    _stage.emplace(GetScope());
    AddHints();
    AddEnemyHints();
}

void WeakGuideLevel::NotePause() {
    const bool isPaused = IsPausedByPlayer();
    // Notes only the moment a pause begins. Written at each update, the note would always be fresh
    // and the 15 seconds in IsIdlyPaused would never pass.
    if (isPaused && !_wasPaused) _stage->match.Notes().SetFloatByKey(LastPauseTimeKey, RealTime());
    _wasPaused = isPaused;
}

// Among steps of the same pass in ChooseStep, the one added first wins. A key must be unique,
// because the finish notes and FindStep go by it. AddHints keeps references while it adds more
// steps, so the list must not move them.
template <std::derived_from<GuideStepBase> Step, typename... Arguments>
Step& WeakGuideLevel::Add(int key, int parentKey, Arguments&&... arguments) {
    Step& step = _guideSteps.Add<Step>(std::forward<Arguments>(arguments)...);
    step.Key = key;
    step.ParentKey = parentKey;
    return step;
}

void WeakGuideLevel::AddHints() {
    using enum TargetNullAction;
    using enum TipDirection;
    const auto* remote = PlayerScope(GetScope()).Find<UserRemoteDataUtils>();
    // Without remote data the player counts as one who has never won, which decides the tile of
    // step 12.
    const bool hasWon = remote && remote->GetInt(Key::GAME_WIN_COUNT) >= 1;
    const auto hasFarm = [this] { return Note(FirstBuiltFarmTimeKey) > 0; };
    const auto hasHouse = [this] { return Note(FirstBuiltHouseTimeKey) > 0; };

    auto& start = Add<GuideStepFingerClickButton>(0, NoParent, BuildingRepairConfirmButton, NullBreak);
    start.filterRaycast = false;  // The player may also tap elsewhere.
    start.SetPrerequisite([this] { return Note("GAME_START_VIEW_SHOW_TIME") >= 0; });
    // Steps 10 to 12 form the farm chain. If the farm gets built in some other way, hasFarm
    // finishes the current step, and each later one ends at its first check.
    Add<GuideStepFingerClickButtonWithTooltip>(10, NoParent, BuildingButton, "weak_guide_dialog_4", Null)
        .SetPrerequisite([this] { return IsFarmMissing(); })
        .SetForceFinished(hasFarm);
    Add<GuideStepFingerClickBuildBuilding>(11, 10, "").SetForceFinished(hasFarm);
    Add<GuideStepBuildBuilding>(12, 11, "farmland_0", hasWon ? TileIndex{105, 114} : TileIndex{119, 114}, false)
        .SetForceFinished(hasFarm);

    auto& house = Add<GuideStepFingerClickButtonWithTooltip>(20, NoParent, BuildingButton, "weak_guide_dialog_5", Null);
    house.SetPrerequisite([this] { return IsHouseMissing(); }).SetForceFinished(hasHouse);
    Add<GuideStepWaitForRealSeconds>(21, 20, 0.1f);
    auto& tab = Add<GuideStepFingerClickButton>(22, 21, BuildingTabHouse, NullBreak);
    tab.SetForceFinished(hasHouse);
    auto& confirm = Add<GuideStepFingerClickBuildBuilding>(23, 22, "");
    // The step also ends when the player starts the placement without this button.
    confirm.SetForceFinished([this, hasHouse] { return _stage->PlaceHolder() || hasHouse(); });

    auto& goOn = Add<GuideStepFingerClickButton>(30, NoParent, TimePauseButton, NullBreak);
    goOn.SetPrerequisite([this] { return IsIdlyPaused(); }).SetForceFinished([this] { return !IsPausedByPlayer(); });
    auto& army = Add<GuideStepFingerClickMilitaryButton>(50, NoParent, NullBreak);
    // The hint ends at the first click on the button, even if the click only shows the price.
    army.SetPrerequisite([this] { return IsArmyForgotten(); }).SetForceFinished([this] { return HasFoundArmy(); });
    // With ShowSpotLight off, HoldsTaps is false, so these hints do not block taps elsewhere. The
    // casts are there because a braced list needs one common pointer type.
    for (GuideStepFingerClickButton* quiet :
         {&static_cast<GuideStepFingerClickButton&>(house), &tab, &static_cast<GuideStepFingerClickButton&>(confirm),
          &goOn, &static_cast<GuideStepFingerClickButton&>(army)})
        quiet->ShowSpotLight = false;

    Add<GuideStepShowUITips>(70, NoParent, ResourceIconInk, "weak_guide_dialog_0", BottomRight, true, true)
        .SetPrerequisite([this] { return IsInkShort(); });
}

// Adds the hints on the first enemies in the fog. Each account sees them once.
void WeakGuideLevel::AddEnemyHints() {
    using enum TipDirection;
    Add<GuideStepShowGuideDialog>(80, NoParent, std::vector<std::string>{"weak_guide_dialog_1_0"})
        .SetPrerequisite([this] { return HasSeenEnemies(); });
    Add<GuideStepCameraFocusOnEnemyHint>(81, 80);
    Add<GuideStepShowUITips>(82, 81, EnemyHint, "weak_guide_dialog_1_1", BottomRight, true, true);
    Add<GuideStepUnlockTileByEnemyHint>(ChooseLandKey, 82, "weak_guide_dialog_6");
    Add<GuideStepAddResearchResourceIfNotEnough>(84, ChooseLandKey);
    Add<GuideStepFingerClickButton>(ExploreLandKey, 84, FogSearchConfirmButton, TargetNullAction::NullBreak)
        .filterRaycast = false;
    Add<GuideStepShowGuideDialog>(86, ExploreLandKey, std::vector<std::string>{"weak_guide_dialog_7"});
    // Needs these steps to be added already, since FindStep returns null for an absent key. The
    // flag makes SetGuideFinishStatus write the result to the account too.
    for (int key = 80; key <= 86; ++key) FindStep(key)->AllGameFinish = true;
    // These hints wait while the player cannot read them.
    for (int key = 81; key <= 86; ++key) FindStep(key)->SetPrerequisite([this] { return CanRead(); });
    // The last hint points out the army button. It is left out if the player has already used the button.
    FindStep(86)->SetPrerequisite([this] { return CanRead() && !HasFoundArmy(); });
}

void WeakGuideLevel::Updated() {
    SpeedUpBuilding();
    NotePause();
    // Stands before the returns below, so that the hold is kept up to date in those cases too.
    _stage->match.SetTimeHeld(this, HasToRead());
    if (_stage->StandBackForSettings()) return;
    GuideStepBase* step = _currentGuideStep;
    // Game over breaks whichever step is current, a fight only those from key 70 on. A farm hint
    // such as 10 goes on through a fight.
    if (_stage->panels.GameOver || (step && step->Key >= FirstTalkingKey && _stage->scene.Get<Siege>().IsFighting())) {
        if (step) BreakCurrentStep();
        _stage->StopTalking();
        return;
    }
    if (!step) return ChooseStep();
    // Finish is tested before break, so a step that meets both at once counts as done and its
    // children may start.
    if (step->CheckFinish() || step->CheckWeakForceFinished()) {
        step->OnStepFinish();
        SetGuideFinishStatus(*step, true);
        _currentGuideStep = nullptr;
    } else if (step->CheckBreak() || IsMisplaced(*step)) {
        BreakCurrentStep();
    } else {
        step->OnUpdate();
    }
}

// Chooses the next step. Chains that have begun come before new ones.
void WeakGuideLevel::ChooseStep() {
    const double now = GetScope().Need<FrameClock>().UnscaledTime();
    // The first pass takes child steps, the second takes roots. With 10 finished, 11 goes ahead of
    // 0, though 0 was added first.
    for (const bool isRoot : {false, true}) {
        for (int place = 0; place < _guideSteps.Count(); ++place) {
            GuideStepBase& step = *_guideSteps.At(place);
            const auto nextTry = _nextTries.find(step.Key);
            const bool mustWait = nextTry != _nextTries.end() && now < nextTry->second;
            if ((step.ParentKey == NoParent) != isRoot || mustWait || !CanStart(step)) continue;
            _currentGuideStep = &step;
            return step.OnStepEnter(*_stage);
        }
    }
}

bool WeakGuideLevel::CanStart(const GuideStepBase& step) const {
    // A parent stays finished when its child breaks, so a chain resumes at the broken step, not at
    // its start.
    return !IsGuideStepFinished(step.Key) && (step.ParentKey == NoParent || IsGuideStepFinished(step.ParentKey)) &&
           !IsMisplaced(step) && step.CheckWeakPrerequisite();
}

// Whether the step would point at the wrong land, or at a button behind an open panel.
bool WeakGuideLevel::IsMisplaced(const GuideStepBase& step) const {
    // Step 85 depends on the land alone. For the others, an open panel matters only to roots below
    // key 70; a child such as 22 may start with a panel open.
    if (step.Key == ExploreLandKey) return !ExploresWhereShown();
    return step.ParentKey == NoParent && step.Key < FirstTalkingKey && _stage->panels.CurrentHasPanelShow();
}

GuideStepBase* WeakGuideLevel::FindStep(int key) const {
    for (int place = 0; place < _guideSteps.Count(); ++place) {
        if (_guideSteps.At(place)->Key == key) return _guideSteps.At(place);
    }
    return nullptr;
}

void WeakGuideLevel::BreakCurrentStep() {
    constexpr double Patience = 5;  // Seconds.
    // Callers make sure that there is a current step, as it is used below without a test.
    GuideStepBase* step = std::exchange(_currentGuideStep, nullptr);
    step->OnStepBreak();
    SetGuideFinishStatus(*step, false);
    // Counts in unscaled time, so a slowed match does not lengthen the wait. Broken at 100
    // seconds, the step may be tried again from 105 on.
    _nextTries[step->Key] = GetScope().Need<FrameClock>().UnscaledTime() + Patience;
}

bool WeakGuideLevel::IsGuideStepFinished(int key) const {
    const auto* remote = PlayerScope(GetScope()).Find<UserRemoteDataUtils>();
    return _stage->match.Read<DataUtil>().GetIntegerByKey(FinishedKey(key), 0) == 1 ||
           (remote && remote->GetDicInt(Key::ALL_GAME_GUIDE_FINISHING_STATUS, key) > 0);
}

void WeakGuideLevel::SetGuideFinishStatus(const GuideStepBase& step, bool finished) {
    RunNotes& notes = _stage->match.Notes();
    // Stores true as 1 and false as 0, which IsGuideStepFinished compares with 1. The times are
    // noted after a break too, so they tell that a step has ended, not that it was completed.
    notes.SetIntegerByKey(FinishedKey(step.Key), finished);
    notes.SetFloatByKey(fmt::format("GUIDE_STEP_{}_FINISHED_REAL_TIME", step.Key), RealTime());
    notes.SetFloatByKey(fmt::format("GUIDE_STEP_{}_FINISHED_GAME_TIME", step.Key), GameTime());
    auto* remote = PlayerScope(GetScope()).Find<UserRemoteDataUtils>();
    if (step.AllGameFinish && remote) remote->SetDicInt(Key::ALL_GAME_GUIDE_FINISHING_STATUS, step.Key, finished);
}

// A missing note reads as -1, so a test against zero tells whether the event has been noted.
float WeakGuideLevel::Note(std::string_view key) const { return _stage->match.Read<DataUtil>().GetFloatByKey(key, -1); }
float WeakGuideLevel::RealTime() const { return float(_stage->match.Read<GameTimer>().GetCurrentRealTime()); }
float WeakGuideLevel::GameTime() const { return float(_stage->match.Read<GameTimer>().CurrentTime()); }

bool WeakGuideLevel::IsPausedByPlayer() const { return _stage->match.Read<GameTimer>().IsPausedByPlayer(); }

bool WeakGuideLevel::IsFree() const {
    return !_stage->views.IsInBuildOrModifyState() && !_stage->panels.CurrentHasPanelShow();
}

// Whether the player has time to read.
bool WeakGuideLevel::CanRead() const {
    return IsFree() && !_stage->scene.Get<Siege>().IsFighting() && !_stage->hands.IsFingerDown();
}

// The time passed in must come from the clock that wrote the note, real or game time. With a note
// of 20 and 15 seconds to wait, the result is true from 35 on. A missing note gives false.
bool WeakGuideLevel::IsSince(std::string_view note, float now, float seconds) const {
    const float then = Note(note);
    return then >= 0 && now - then >= seconds;
}

bool WeakGuideLevel::IsFarmMissing() const {
    return IsFree() && IsSince("LEADER_BUFF_CLOSE_TIME", RealTime(), 15) && Note(FirstBuiltFarmTimeKey) < 0;
}

bool WeakGuideLevel::IsHouseMissing() const {
    return IsFree() && _stage->match.Read<ResourceModel>().GetResourceLeftByKey("food", false) > 2 &&
           IsSince(FarmBuildFinishedGameTimeKey, GameTime(), 10) && Note(FirstBuiltHouseTimeKey) < 0;
}

bool WeakGuideLevel::IsIdlyPaused() const {
    const MatchView& match = _stage->match;
    // With a maximum of 3 workers, 2 idle ones allow the hint and 3 do not.
    return IsPausedByPlayer() && IsFree() && IsSince(LastPauseTimeKey, RealTime(), 15) &&
           match.Read<BuildingController>().GetIdleWorkerCount(match.Read<MatchSetup>().localPlayerId) <
               match.Read<BuildingModel>().Data().MaxWorkerCount;
}

bool WeakGuideLevel::HasFoundArmy() const {
    return _stage->match.Read<DataUtil>().GetIntegerByKey("DID_CLICKED_MILITARY_BTN", 0) == 1;
}

bool WeakGuideLevel::IsArmyForgotten() const {
    return IsFree() && Note(EnemyHintTimeKey) >= 0 && !HasFoundArmy() && GameTime() >= 200;
}

bool WeakGuideLevel::IsInkShort() {
    constexpr int Plenty = 8;  // Ink per day.
    if (!CanRead()) return false;
    const int now = _stage->match.Read<ResourceController>().GetResProductionSpeed("ink");
    // Remembers the best speed seen. Once that was 9, a later drop to 3 brings no hint, because 9
    // is above Plenty. It is stored before the remaining conditions are tested, so a peak counts
    // even while the hint is not due.
    const int most = std::max(now, _stage->match.Read<DataUtil>().GetIntegerByKey(MaxInkSpeedKey, 0));
    _stage->match.Notes().SetIntegerByKey(MaxInkSpeedKey, most);
    const auto& stock = _stage->match.Read<ResourceModel>();
    // Half the capacity is enough: 50 of 100 counts as saved.
    const bool hasSaved = 2 * stock.GetResourceLeftByKey("ink", false) >= stock.GetResourceCapacity("ink");
    return most <= Plenty && !hasSaved && GameTime() > 180 && !_stage->hands.IsPlayerBusy();
}

// Whether it is time for the hints on enemies.
bool WeakGuideLevel::HasSeenEnemies() const {
    const UIViewSystem& views = _stage->views;
    const auto& match = _stage->match;
    const BuildingDao* hall = match.Read<BuildingModel>().GetHeadquarter(match.Read<MatchSetup>().localPlayerId);
    return hall && !hall->damaged && CanRead() && !views.IsViewVisible<BuildingOperationView>() &&
           !views.IsViewVisible<FogSearcherConfirmView>() && _stage->guide.GetGuideUIMark(EnemyHint) &&
           !_stage->hands.IsPlayerBusy();
}

bool WeakGuideLevel::ExploresWhereShown() const {
    const TileIndex shown = FindStep(ChooseLandKey)->TileUnlockTarget();
    const auto offer = _stage->scene.Need<Scenes>().Find<FogSearcherConfirmView>();
    // If step 83 has no target tile, any open offer will do. Without an offer the result is false,
    // so step 85 cannot start, and it breaks if the view closes before it is finished.
    return offer && (shown == GuideSystem::NoTile || offer->IsNear(shown));
}

// Whether the match must stop because the player is reading a text.
bool WeakGuideLevel::HasToRead() const {
    // The cast of a null pointer gives null, so having no current step needs no test of its own.
    const bool isRead = _stage->IsTalking() || dynamic_cast<const GuideStepShowUITips*>(_currentGuideStep);
    return isRead && !_stage->scene.Get<Siege>().IsFighting();
}

bool WeakGuideLevel::NeedBuildingSpeedUp() const {
    constexpr float Haste = 20;
    const float ordered = Note(HeadquarterRepairTimeKey);
    // Ordered at 100, the haste lasts up to, but not including, 120 seconds of real time. A
    // missing note gives false.
    return ordered >= 0 && RealTime() - ordered < Haste;
}

void WeakGuideLevel::SpeedUpBuilding() {
    if (std::exchange(_speedsUp, NeedBuildingSpeedUp()) != _speedsUp)
        _stage->match.Send(HalveBuildDurations{.halves = _speedsUp});
}
