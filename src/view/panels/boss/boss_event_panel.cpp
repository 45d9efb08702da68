#include "view/panels/boss/boss_event_panel.h"

#include <algorithm>
#include <iterator>
#include <ranges>

#include "engine/template/templates.h"
#include "sim/data/localization.h"
#include "sim/data/text_colors.h"
#include "sim/match/match_view.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/enemies/wave_choices.h"
#include "view/resources/prefab_manager.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/timers/match_timers.h"

namespace {

constexpr float SpeakingSeconds = 5;

constexpr std::string_view Greeting = "吾将发起进攻，尔何时求饶受降啊？";
constexpr std::string_view Answers[] = {
    "喵哈哈！尔竟如此软弱！速将吃的用的打包送来，吾倒是可以勉为其难，略减攻势！",
    "好！吾将依照原本之计划，讨伐尔等之罪过！",
    "倒是有些骨气！这些物资赏赐给尔用作最后抵抗，好教所有人心服口服，明白以卵击石的下场！",
};

struct AttackSize {
    int moreThan;
    const char* words;
};
constexpr AttackSize AttackSizes[] = {
    {0, "少量敌人"}, {300, "较少敌人"}, {600, "较多敌人"}, {1000, "大量敌人"}, {1500, "潮水般的敌人"}};

}  // namespace

void BossEventPanel::OnAwake() {
    btnConfirm->onClick.Listen(*this, [this] { Confirm(); });
}

void BossEventPanel::Init(const EnemyGenerateConfig& wave) {
    _enemyGenerateConfig = &wave;
    ShowAttackSize();
    for (const int eventId : wave.boss_events) AddOffer(eventId);
    GetScope().Need<MatchTimers>().KeepUpToDate(*this, [this] {
        if (IsClosed()) return;  // A closing panel keeps showing the stock from before the deal.
        for (const Ref<TabBossEventItem>& offer : _tabBossEventUIItems) offer->Refresh();
    });
    btnConfirm->SetInteractable(false, "请先选择一个条件");

    const MonoEnemyConfig* boss = GetScope().Need<MatchView>().Read<EnemyModel>().GetBossConfig();
    if (boss) bossImage->SetSprite(GetScope().Need<PrefabManager>().GetEnemyIcon(boss->key));
    Speak(Greeting);
    if (uiAnim) uiAnim->PlayShowAnimation();
}

void BossEventPanel::AddOffer(int eventId) {
    const BossEventConfig* event = GetScope().Need<MatchView>().Read<EnemyModel>().GetBossEventConfigById(eventId);
    const int index = int(_tabBossEventUIItems.size());
    TabBossEventItem& item = *_tabBossEventUIItems.emplace_back(
        GetScope().Need<Templates>().Instantiate("tab_boss_event", *content)->Get<TabBossEventItem>());
    item.Init(*event, index);
    item.OnClicked.Listen(*this, [this, index] { Select(index); });
    item.SetSelected(false, true);
}

void BossEventPanel::Select(int index) {
    if (index == selectingTab) return;
    selectingTab = index;
    for (int i = 0; i < int(_tabBossEventUIItems.size()); ++i) _tabBossEventUIItems[size_t(i)]->SetSelected(i == index);
    btnConfirm->SetInteractable(true);
    ShowAttackSize();
    if (index < std::ssize(Answers)) Speak(Answers[index]);
}

void BossEventPanel::ShowAttackSize() const {
    const int count = Choices().EstimateEnemyCount(*_enemyGenerateConfig, selectingTab);
    const auto size = std::ranges::find_if(AttackSizes | std::views::reverse,
                                           [&](const AttackSize& one) { return one.moreThan < count; });
    const auto& texts = GetScope().Need<Localization>();
    const char* words = size == std::rend(AttackSizes) ? AttackSizes[0].words : size->words;
    textTitle->SetKey("{0}即将发起进攻！请做出决定！", {Miscs::SetEmphasizeColor(texts.Translate(words))});
}

void BossEventPanel::Speak(std::string_view text) {
    talkingText->SetKey(text);
    if (!uiAnim) return;
    uiAnim->PlaySpecialAnimation1();
    _falling.Kill();
    _falling =
        GetScope().Need<Tweens>().After(*this, SpeakingSeconds, [this] { uiAnim->PlaySpecialAnimation2(); }).Unscaled();
}

void BossEventPanel::Confirm() {
    if (IsClosed() || selectingTab < 0 || !Choices().RequestBossEvent(_enemyGenerateConfig->id, selectingTab)) return;
    _tabBossEventUIItems[size_t(selectingTab)]->Confirm();
    GetScope().Need<AudioManager>().Play("level_up_confirm");
    Close();
}

const WaveChoices& BossEventPanel::Choices() const { return GetScope().Need<MatchView>().Read<WaveChoices>(); }
