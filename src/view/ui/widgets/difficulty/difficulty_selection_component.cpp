/*
 * Shows one difficulty with a row of its level tags and lets the player step through both. The
 * scroll handlers lead to ChangeDifficulty, while a click on a tag moves the select view, which
 * reports to OnDifficultyLevelChanged. Both paths end in TellStep, which stores the choice and
 * calls the listener; SetDifficulty draws the same way but stays silent. A new difficulty redraws
 * the model, marks, particles and tags, a new level just the selection and the texts. Without an
 * account there is no progress, so choices start at level 0 with no stars.
 */
#include "view/ui/widgets/difficulty/difficulty_selection_component.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/model/models.h"
#include "engine/motion/tweens.h"
#include "engine/template/templates.h"
#include "engine/text/strings.h"
#include "engine/ui/core/ui_tweens.h"
#include "online/player/assets/difficulty_manager.h"
#include "online/player/match_player.h"
#include "sim/core/consts.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/difficulty_lookups.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

constexpr char NoEasier[] = "无法继续降低难度", NoHarder[] = "无法继续增加难度";
constexpr int MostLevels = 1000;  // The most levels that an endless difficulty shows.

// Returns the player's progress, or null without an account.
DifficultyManager* ProgressOf(Scope& scope) { return PlayerScope(scope).Find<DifficultyManager>(); }

// Returns the camera's distance at which this enemy looks as large as all others.
float DistanceOf(const Model& enemy) {
    // The distance follows the longest side: an extent of 1 x 3 x 2 is seen from 15.
    constexpr float DistanceOfSize = 5;
    const Vector3 size = enemy.extent.Size();
    return std::max({size.x, size.y, size.z}) * DistanceOfSize;
}

}  // namespace

void DifficultySelectionComponent::Created() {
    constexpr char PreviewKey[] = "ui_render_camera_enemy_selection";
    const auto preview = UICamaraControllerRenderTexture::Instantiate(PreviewKey, *UiCameraHolder);
    _preview = preview->GetObject().Get<UICamearControllerEnemySelection>();
    _preview->RegisterHandler([this] { OnScrollLeft(); }, [this] { OnScrollRight(); });
    // Comes last because it uses _preview.
    RefreshDifficultyControl();
}

// Dereferences the row without a check, so _difficulty must be a known one. SetDifficulty makes
// sure of that before it stores a value, but until its first call _difficulty is -1 and Row must
// not be called.
const DifficultyConfig& DifficultySelectionComponent::Row() const {
    return *GetScope().Need<Configurator>().Get<DifficultyConfig>().At(_difficulty);
}

int DifficultySelectionComponent::HighestDifficulty() const {
    const auto* progress = ProgressOf(GetScope());
    // Without an account, the right arrow cannot go beyond difficulty 0.
    return progress ? progress->GetCurrentMaxDifficulty() : 0;
}

// Returns the last level to show. Levels up to `level` are shown even if the player has not opened them.
int DifficultySelectionComponent::LastLevelFor(int level) const {
    const auto* progress = ProgressOf(GetScope());
    // With level 4 opened and 10 entries in enemy_hp, a request for level 2 gives 4, one for 7
    // gives 7, and one for 12 is cut to 9.
    const int last = std::max({level, progress ? progress->GetDifficultyLevel(_difficulty) : 0, 0});
    return std::min(last, Row().endless ? MostLevels - 1 : int(Row().enemy_hp.size()) - 1);
}

void DifficultySelectionComponent::SetDifficulty(int difficulty, int level) {
    // The same difficulty keeps its model, marks and particles, so their animations do not start
    // again.
    if (difficulty == _difficulty) return SetDifficultyLevel(level);
    if (!GetScope().Need<Configurator>().Get<DifficultyConfig>().At(difficulty)) return;
    // Stored before the calls below, because they read the difficulty through Row or directly.
    _difficulty = difficulty;
    UpdateModel();
    UpdateButtonState();
    ShowDifficultyMarks();
    ShowDifficultyParticle(_difficulty);
    InitSetDifficultyLevel(level);
}

void DifficultySelectionComponent::UpdateModel() {
    // Difficulties beyond the end of the colour table share its last colour.
    const Color color = Consts::ColorByDifficulty[std::min(size_t(Row().level), Consts::ColorByDifficulty.size() - 1)];
    _preview->SetModel(Row().enemy_prefab, UICameraControllerBase::PresetEuler::Enemy,
                       DistanceOf(GetScope().Need<Models>().Get(Row().enemy_prefab)));
    _preview->PlayAnimation("idle");
    _preview->Background.SetColor(color);
    _preview->Frontground.SetColor(color);
}

void DifficultySelectionComponent::SetDifficultyLevel(int level) {
    const int last = LastLevelFor(level);
    // There is one tag for each level from 0 to last, so 5 tags fit a last level of 4. If last
    // becomes 6, the row is rebuilt with 7 tags; otherwise the present tags stay and only the
    // selection moves.
    if (last + 1 != int(_levels.size())) return InitSetDifficultyLevel(level);
    if (std::min(level, last) == _level) return;
    // Stored before the view moves, so that a report of this index would find no change in
    // OnDifficultyLevelChanged and would not count as a choice of the player.
    _level = std::min(level, last);
    LevelSelectView->SetCurrentSelectIndex(_level, false, false);
    ShowLevel();
}

// Rebuilds the whole row of tags. It is needed when the difficulty or the number of levels
// changes, and it reads the stars anew.
void DifficultySelectionComponent::InitSetDifficultyLevel(int level) {
    const auto* progress = ProgressOf(GetScope());
    const auto& tables = GetScope().Need<Configurator>();
    const int last = LastLevelFor(level);
    LevelContent->DestroyChildren();
    // Drops the references to the tags destroyed above, so that ShowLevel and the count in
    // SetDifficultyLevel see only the new ones.
    _levels.clear();
    for (int index = 0; index <= last; ++index) {
        // The pair holds the stars earned and the stars needed; without an account none are
        // earned.
        const std::pair stars = progress ? progress->GetStarCount(_difficulty, index)
                                         : std::pair(0, GetNeedStars(tables, _difficulty, index));
        _levels.push_back(GetScope()
                              .Need<Templates>()
                              .Instantiate("difficulty_selection_node", *LevelContent)
                              ->Get<DifficultyLevelSelectionNode>());
        _levels.back()->Init(index, stars.first, stars.second);
        // The index is captured by value, so each tag reports its own level.
        _levels.back()->AddClickCallback(*this, [this, index] { OnClickLevelNode(index); });
    }
    // A negative level becomes 0 and one that is too high becomes last. The range is never empty,
    // because LastLevelFor counts 0 as a candidate.
    _level = std::clamp(level, 0, last);
    LevelSelectView->Init(_level, [this](int index) { OnDifficultyLevelChanged(index); });
    ShowLevel();
}

// Call this after each change of _level: the tags and the texts do not follow it by themselves.
void DifficultySelectionComponent::ShowLevel() {
    for (size_t index = 0; index < _levels.size(); ++index) _levels[index]->SetSelected(int(index) == _level);
    ShowDifficultyDesc();
}

void DifficultySelectionComponent::ShowDifficultyDesc() {
    const auto& texts = GetScope().Need<Localization>();
    const auto& tables = GetScope().Need<Configurator>();
    DifficultyTitleText->SetKey(fmt::format("game_difficulty_title_{}", _difficulty));
    DifficultyDescText->SetKey(fmt::format("game_difficulty_description_{}", _difficulty));
    DifficultyDetailText->SetText(
        texts.Translate("难度等级：{0} - {1}", {std::to_string(_difficulty + 1), std::to_string(_level + 1)}) + '\n' +
        texts.Translate("分数加成：×{0}", {fmt::format("{:.2f}", GetScoreMult(tables, _difficulty, _level))}));

    std::string help = texts.Translate("<sprite name=card>推荐卡牌等级：{0}",
                                       {Miscs::NumberText(GetRecommondCardLevel(tables, _difficulty, _level), "0.#")});
    const bool isFirstStep = _difficulty == 0 && _level == 0;  // This level's match is much shorter than Row().time.
    if (!isFirstStep)
        help += '\n' + texts.Translate("<sprite name=time>预计游戏时长：{0}分钟", {std::to_string(Row().time)});
    // Only wins at the player's highest open level count towards unlocking the next one.
    const auto* progress = ProgressOf(GetScope());
    const bool counts = progress && progress->GetDifficultyLevel(_difficulty) == _level;
    // With 3 stars needed and 1 earned, the text asks for 2 more wins. At other levels this is 0,
    // which leaves the line out.
    const int missing = counts ? GetNeedStars(tables, _difficulty, _level) - progress->GetStarCount(_difficulty) : 0;
    // The last level of a difficulty has no next one to unlock, so it gets no such line.
    if (missing > 0 && HasDifficultyLevel(tables, _difficulty, _level + 1))
        help += '\n' + texts.Translate("<sprite name=level_star>再胜利{0}场解锁下一层", {std::to_string(missing)});
    DifficultyHelpText->SetText(help);

    RectTransform& detail = DifficultyDetailText->GetRectTransform();
    // Ends a pulse still running from the previous change. Otherwise, on quick changes, the old
    // tween would overwrite the scale set below.
    GetScope().Need<Tweens>().Complete(detail);
    DifficultyDetailText->GetObject().SetLocalScale({1.3f, 1.3f, 1});
    UiTweens::Scale(detail, 1, 0.2f).Eased(EaseKind::InOutBack);
}

void DifficultySelectionComponent::ShowDifficultyMarks() {
    const auto marks = GetDifficultySelectionsByDifficulty(GetScope().Need<Configurator>(), _difficulty, _mode);
    // The title and the list are hidden together when the difficulty has no marks in this mode.
    DifficultySelectionTitle->SetActive(!marks.empty());
    DifficultySelectionHolder->SetActive(!marks.empty());
    DifficultySelectionHolder->DestroyChildren();
    float scoreMult = 1;
    for (const DifficultySelectionConfig* mark : marks) {
        const Ref<Object> line =
            GetScope().Need<Templates>().Instantiate("difficulty_mark", *DifficultySelectionHolder);
        line->GetWithin<Label>()->SetKey("game_difficulty_mark_" + mark->key);
        // The marks' factors multiply: 1.2 and 1.5 show as 1.80, and without marks the product
        // stays 1.
        scoreMult *= mark->score_mult;
    }
    DifficultySelectionTitle->GetWithin<Label>()->SetKey("difficulty_marks_score", {fmt::format("{:.2f}", scoreMult)});
}

void DifficultySelectionComponent::ShowDifficultyParticle(int difficulty) {
    constexpr float SecondsToFade = 3;
    if (_particles) {
        _particles->Stop();
        // The old particles get a few seconds to die out after Stop, while the new ones may
        // already play. Clearing _particles below makes sure that the next change does not stop
        // them again.
        _particles->GetObject().Destroy(SecondsToFade);
        _particles = {};
    }
    const std::string key = fmt::format("uips_level_selection_panel_lv{}", difficulty);
    auto& templates = GetScope().Need<Templates>();
    // A difficulty without a particle template is a normal case: it shows none, and _particles
    // stays empty.
    if (templates.IndexOf(key) < 0) return;
    _particles = templates.Instantiate(key, *ParticleHolder)->Get<CanvasParticles>();
    _particles->Play();
}

void DifficultySelectionComponent::SetIsOwner(bool isOwner) {
    _isOwner = isOwner;
    RefreshDifficultyControl();
}

void DifficultySelectionComponent::SetIsNewGame(bool isNewGame) {
    _isNewGame = isNewGame;
    RefreshDifficultyControl();
}

void DifficultySelectionComponent::EnableOutsideControl() {
    _outsideControl = true;
    RefreshDifficultyControl();
}

// Call this after a change of any flag that CanChangeDifficulty reads, so that the preview, the
// blocker and the arrows agree.
void DifficultySelectionComponent::RefreshDifficultyControl() {
    _preview->SetDisableScroll(!CanChangeDifficulty());
    ClickBlocker->GetObject().SetActive(!CanChangeDifficulty());
    UpdateButtonState();
}

void DifficultySelectionComponent::UpdateButtonState() {
    // Before the first SetDifficulty, _difficulty is -1, so this arrow is off then too.
    ButtonLeft->SetInteractable(CanChangeDifficulty() && _difficulty > 0, NoEasier);
    // HighestDifficulty is itself allowed: if it is 2, the arrow works at 1 and is off at 2.
    ButtonRight->SetInteractable(CanChangeDifficulty() && _difficulty < HighestDifficulty(), NoHarder);
}

// The blocker is active only while CanChangeDifficulty is false. If there is no outside control
// and the player is the owner, the one reason left is a match that is not new, which is the last
// text.
void DifficultySelectionComponent::OnClickBlocker() {
    HintView::ShowHint(GetScope(), _outsideControl ? "暂时无法调整难度"
                                   : !_isOwner     ? "只有房主可以调整难度"
                                                   : "无法在游戏中途调整难度");
}

void DifficultySelectionComponent::OnScrollLeft() {
    // The preview calls this as well as the arrow, so the limit is checked here again, whatever
    // the arrow's state.
    if (_difficulty <= 0) return HintView::ShowHint(GetScope(), NoEasier);
    ChangeDifficulty(_difficulty - 1);
}

void DifficultySelectionComponent::OnScrollRight() {
    if (_difficulty >= HighestDifficulty()) return HintView::ShowHint(GetScope(), NoHarder);
    ChangeDifficulty(_difficulty + 1);
}

void DifficultySelectionComponent::ChangeDifficulty(int difficulty) {
    const auto* progress = ProgressOf(GetScope());
    // Returns to the level that the player's progress has selected for this difficulty, not to the
    // level number shown before.
    SetDifficulty(difficulty, progress ? progress->GetSelectedLevel(difficulty) : 0);
    TellStep();
}

void DifficultySelectionComponent::OnClickLevelNode(int index) {
    // _level is left alone here. It changes when the view reports the index to
    // OnDifficultyLevelChanged, which also tells the listener.
    if (CanChangeDifficulty() && index != _level) LevelSelectView->SetCurrentSelectIndex(index, true, true);
}

void DifficultySelectionComponent::OnDifficultyLevelChanged(int level) {
    // A report of the level already shown is dropped, so the listener hears of real changes only.
    if (level == _level) return;
    _level = level;
    ShowLevel();
    TellStep();
}

void DifficultySelectionComponent::TellStep() {
    // Stored before the callback runs, so a listener that reads the progress finds the new choice
    // there.
    if (auto* progress = ProgressOf(GetScope())) progress->RememberSelection(_difficulty, _level);
    if (_onChanged) _onChanged(_difficulty, _level);
}
