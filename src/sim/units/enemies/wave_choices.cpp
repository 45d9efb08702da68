/*
 * Handles the players' choices before a wave: accepting a boss's offer, or skipping the wait. Each
 * choice has two steps: a Request method checks it and sends a command, and the handler registered
 * in the constructor applies it. The handlers repeat the check, because another player's command
 * may have changed the state in between.
 */
#include "sim/units/enemies/wave_choices.h"

#include "sim/building/resource_model.h"
#include "sim/building/sent_orders.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/units/enemies/enemy_model.h"

WaveChoices::WaveChoices(Scope& match)
    : ControllerBasic(match),
      _tables(match.Need<MatchTables>().Of(LocalPlayer)),
      _timer(match.Need<GameTimer>()),
      _buffs(match.Need<GameBuffController>()),
      _stock(match.Need<ResourceModel>()),
      _orders(match.Need<SentOrders>()),
      _model(match.Need<EnemyModel>()),
      _commands(match.Need<Commands>()),
      _cues(match.Need<Cues>()),
      _skipTime(match.Need<Configurator>().GetParameters().SKIP_TIME_BUTTON_SHOW_TIME) {
    _commands.Handle<ChooseBossEvent>([this](const ChooseBossEvent& command) { OnInputChooseBossEvent(command); });
    _commands.Handle<SkipToBattle>([this](const SkipToBattle& command) {
        // The check also ensures that GetSkippableWave() isn't null here. Once the clock has
        // reached the wave, a second command for it does nothing.
        if (CanSkipTo(command.waveId)) _timer.SkipToTime(GetSkippableWave()->time);
    });
}

bool WaveChoices::RequestBossEvent(int waveId, int offer) const {
    const BossEventConfig* event = FindOpenOffer(waveId, offer);
    if (!event) return Refuse("操作已失效");
    const ResourceCost cost = {event->Resources()};
    // Only tests the cost and sends it along with the order. The stock itself changes in
    // OnInputChooseBossEvent().
    if (!_orders.CanPay(cost)) return Refuse("所需资源不足，无法选择该选项");
    return _orders.Send(ChooseBossEvent{.waveId = waveId, .offer = offer}, {cost});
}

int WaveChoices::EstimateEnemyCount(const EnemyGenerateConfig& wave, int offer) const {
    Fix rate = 1;
    // An offer of -1 becomes the largest size_t and fails this test, so the rate stays 1.
    const bool isOffered = size_t(offer) < wave.boss_events.size();
    if (const BossEventConfig* event =
            isOffered ? _model.GetBossEventConfigById(wave.boss_events[size_t(offer)]) : nullptr) {
        for (const int id : event->buffs) {
            const GameBuffConfig* buff = _tables.Get<GameBuffConfig>().At(id);
            // Rates are added, not multiplied: buffs of 0.25 and 0.5 give 1.75. With 40 enemies
            // and 2 entries in day_list, the estimate is 1.75 * 40 * 2 = 140.
            if (buff && buff->type == GameBuffType::ENEMY_AMOUNT_NEXT_WAVE) rate += buff->Number(0);
        }
    }
    return Mathd::CeilToInt(rate * wave.EnemyCount() * int(wave.day_list.size()));
}

const BossEventConfig* WaveChoices::FindOpenOffer(int waveId, int offer) const {
    const EnemyGenerateConfig* next = _model.GetNextEnemyGenerateConfig();
    // The id of the last answered wave closes that wave and all earlier ones. The size_t cast also
    // rejects negative offers.
    if (!next || next->id != waveId || _model.GetBossEventId() >= waveId || size_t(offer) >= next->boss_events.size())
        return nullptr;
    return _model.GetBossEventConfigById(next->boss_events[size_t(offer)]);
}

void WaveChoices::OnInputChooseBossEvent(const ChooseBossEvent& command) {
    const BossEventConfig* event = FindOpenOffer(command.waveId, command.offer);
    if (!event) return;
    // The handler runs for other players' commands too, but only the sender's own stock may
    // change. The buffs and the answer below apply whoever sent it.
    if (IsSelf(command.playerId)) _stock.OnMakeResourceModification(event->Resources());
    for (const int buffId : event->buffs) _buffs.AddBuff(buffId, command.playerId, "", command.waveId);
    // Closes the offer, so that FindOpenOffer() turns down any later answer for this wave.
    _model.SetBossEventId(command.waveId);
    BossAnsweredArg answer = {command.playerId, command.offer};
    _events.Dispatch<ON_BOSS_ANSWERED>(answer);
}

const EnemyGenerateConfig* WaveChoices::GetSkippableWave() const {
    const EnemyGenerateConfig* next = _model.GetNextEnemyGenerateConfig();
    if (_setup.mapType != GameMapType::EndlessMap || !next) return nullptr;
    const Fix left = next->time - _timer.CurrentTime();
    // With a _skipTime of 30, a wave 30 seconds away can be skipped and one 31 away can't. A wave
    // that is due now can't either.
    return left > Fix::Zero && left <= _skipTime ? next : nullptr;
}

bool WaveChoices::RequestSkipToBattle(int waveId) const {
    return CanSkipTo(waveId) ? _commands.Send(SkipToBattle{.waveId = waveId}) : Refuse("操作已失效");
}

bool WaveChoices::CanSkipTo(int waveId) const {
    const EnemyGenerateConfig* wave = GetSkippableWave();
    return wave && wave->id == waveId;
}

// Returns false so that a Request method can show the hint and fail in one statement.
bool WaveChoices::Refuse(const char* reason) const {
    _cues.Tell<SHOW_HINT>({reason});
    return false;
}
