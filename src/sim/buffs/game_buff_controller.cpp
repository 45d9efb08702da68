#include "sim/buffs/game_buff_controller.h"

#include <algorithm>

#include "sim/commands/commands.h"
#include "sim/core/achievement_events.h"
#include "sim/core/cues.h"
#include "sim/map/map_events.h"

namespace {

// Returns the chosen target, or else the one in the buff's row. Empty if the buff has no target.
std::string TargetOfBuff(const GameBuffConfig& config, std::string chosen) {
    if (!IsForFightUnit(config.type) && config.type != GameBuffType::ADD_FIGHT_UNIT) return "";
    if (!chosen.empty() && chosen != "empty") return chosen;
    return IsForFightUnit(config.type) ? config.Text(0) : "";
}

}  // namespace

GameBuffController::GameBuffController(Scope& match)
    : ControllerBasic(match),
      _tables(match.Need<MatchTables>()),
      _timer(match.Need<GameTimer>()),
      _model(match),
      _globalBuffData(_setup.players.size()) {
    ListenEvent<ON_WEATHER_CHANGE>([this] { UpdateWeather(); });
    ListenEvent<ON_GENERATE_ENEMY_FINISH>([this](const WaveArg& wave) {
        for (GameBuffBase& buff : _model.Change().BuffList)
            buff.Destroyed |= buff.ConfigId != -1 && buff.ConfigId == wave.Value;
    });
    ListenEvent<GRAB_AUTO_UNLOCK_TILE_COUNT>([this](AutoUnlockTileCountArg& count) {
        for (const GlobalBuffData& player : _globalBuffData) count.Value += player.AutoUnlockTileCount;
    });
    auto& commands = match.Need<Commands>();

    // In a room, these commands would be cheating.
    commands.Handle<::AddBuff>([this](const auto& command) {
        if (!_setup.IsRemoteServer()) AddBuff(command.buffId, command.playerId);
    });
    commands.Handle<::RemoveBuff>([this](const auto& command) {
        if (!_setup.IsRemoteServer()) RemoveBuff(command.buffId, command.playerId);
    });
    RestoreBuffs();
}

void GameBuffController::CheckSavedUnits(size_t units) const {
    constexpr size_t MostCopies = 4'000'000;  // They take 0.5 GB.
    if (units * GetBuffList().size() > MostCopies) throw JsonError("the save has too many units with too many buffs");
}

int GameBuffController::AddBuff(int buffId, int64_t playerId, std::string target, int waveId, std::string tag) {
    if (playerId == LocalPlayer) playerId = PlayerId();
    const GameBuffConfig* config = _tables.Of(playerId).Get<GameBuffConfig>().At(buffId);
    if (!config || config->type == GameBuffType::NONE) {
        LogError("BuffType not found: {}, please define it in GameBuffType.GameBuffTypeDictionary",
                 config ? config->buff_key : std::to_string(buffId));
        return 0;
    }
    GameBuffModelDao& dao = _model.Change();
    GameBuffBase buff{.UniqueId = ++dao.IdAccumulate,
                      .PlayerId = playerId,
                      .ActiveTime = _timer.CurrentTime(),
                      .UpdateTime = _timer.CurrentTime(),
                      .BuffId = buffId,
                      .Target = TargetOfBuff(*config, std::move(target)),
                      .ConfigId = IsForEnemyGenerate(config->type) ? waveId : -1,
                      .Tag = config->type == GameBuffType::ADD_EXTRA_TAG ? std::move(tag) : "",
                      .config = config};
    dao.BuffList.push_back(buff);
    UpdateEffects();
    LogTrace("[Add buff] id: {}, key : {}", buffId, config->buff_key);
    _events.Dispatch<ON_GAME_BUFF_ADDED>(buff);
    return buff.UniqueId;
}

void GameBuffController::OnChangeBuffs(const std::vector<int>& before, const std::vector<int>& after,
                                       int64_t playerId) {
    for (const int buffId : before) {
        if (std::ranges::count(after, buffId) == 0) RemoveBuff(buffId, playerId);
    }
    for (const int buffId : after) {
        if (std::ranges::count(before, buffId) == 0) AddBuff(buffId, playerId);
    }
}

BuffContainer GameBuffController::PreviewBuffs(const FightUnit& unit, const std::vector<int>& ending,
                                               const std::vector<int>& beginning, const std::string& target) const {
    std::vector<GameBuffBase> buffs = GetBuffList();
    std::erase_if(buffs, [](const GameBuffBase& buff) { return buff.Destroyed; });
    for (const int id : ending) {
        const auto ended = std::ranges::find_if(
            buffs, [&](const GameBuffBase& buff) { return buff.BuffId == id && buff.PlayerId == unit.playerId; });
        if (ended != buffs.end()) buffs.erase(ended);
    }
    int uniqueId = 0;
    for (const int id : beginning) {
        const GameBuffConfig* config = _tables.Of(unit.playerId).Get<GameBuffConfig>().At(id);
        if (!config) continue;
        buffs.push_back({.UniqueId = --uniqueId,
                         .PlayerId = unit.playerId,
                         .BuffId = id,
                         .Target = TargetOfBuff(*config, target),
                         .config = config});
    }
    return BuffContainer(unit, buffs, _timer.CurrentTime());
}

void GameBuffController::RemoveBuff(int buffId, int64_t playerId) {
    if (playerId == LocalPlayer) playerId = PlayerId();
    for (GameBuffBase& buff : _model.Change().BuffList) {
        if (buff.BuffId != buffId || buff.PlayerId != playerId || buff.Destroyed) continue;
        buff.Destroyed = true;
        return;
    }
}

const GlobalBuffData& GameBuffController::GetGlobalBuffData(int64_t playerId) const {
    return _globalBuffData[size_t(_setup.GetPlayerTeamId(playerId == LocalPlayer ? PlayerId() : playerId))];
}

void GameBuffController::OnStart() { UpdateWeather(); }

void GameBuffController::OnFixedUpdate(Fix currentTime, Fix) {
    const auto hasEnded = [currentTime](const GameBuffBase& buff) {
        const Fix lifeTime = buff.config->life_time;
        return buff.Destroyed || (lifeTime != Fix(-1) && buff.ActiveTime + lifeTime < currentTime);
    };
    if (std::ranges::none_of(GetBuffList(), hasEnded)) return;

    std::vector<GameBuffBase>& buffs = _model.Change().BuffList;
    std::vector<GameBuffBase> ended;
    std::ranges::copy_if(buffs, std::back_inserter(ended), hasEnded);
    std::erase_if(buffs, hasEnded);
    for (GameBuffBase& buff : buffs)
        buff.Destroyed |= std::ranges::find(ended, buff.ParentId, &GameBuffBase::UniqueId) != ended.end();
    UpdateEffects();
    for (const GameBuffBase& buff : ended) {
        LogTrace("[Remove buff] id: {}, key : {}", buff.BuffId, buff.config->buff_key);
        _events.Dispatch<ON_GAME_BUFF_REMOVED>(buff);
    }
}

void GameBuffController::OnInitHeadquarter() {
    if (_model.IsRestored()) return;
    for (int leaderBuff : _setup.randomBuffs) {
        if (const auto* config = _tables.Of(LocalPlayer).Get<LeaderBuffConfig>().At(leaderBuff)) AddLeaderBuff(*config);
    }
    for (const EndlessBuffData& bought : _setup.endlessBuffs) {
        const EndlessBuffConfig* config = _tables.Of(LocalPlayer).Get<EndlessBuffConfig>().At(bought.id);
        if (!config) continue;
        for (int buffId : config->buffs) AddBuff(buffId, LocalPlayer, bought.target);
    }
}

void GameBuffController::AddLeaderBuff(const LeaderBuffConfig& config) {
    for (const LocalPlayerInfo& player : _setup.players) {
        for (int buffId : config.buffs) AddBuff(buffId, player.PlayerId);
    }
    if (!_setup.lesson.inLesson) _events.Ask<RECORD_ACHIEVEMENT_PROGRESS>({"map_buff_use", std::to_string(config.id)});
}

void GameBuffController::OnEnemyWaveEnd() {
    const std::vector<GameBuffBase> buffs = GetBuffList();  // A copy, because the loop adds buffs to the list.
    for (const GameBuffBase& buff : buffs) {
        if (buff.Destroyed) continue;
        if (buff.Type() == GameBuffType::ADD_BUFF_EVERY_WAVE) AddExtraBuffOf(buff);
        if (buff.Type() != GameBuffType::LEVEL_UP_EVERY_WAVE) continue;
        BuffUpgradeFightUnitArg upgrade = {buff.PlayerId, buff.Target};
        _events.Dispatch<ON_BUFF_UPGRADE_FIGHT_UNIT>(upgrade);
    }
}

void GameBuffController::AddExtraBuffOf(const GameBuffBase& parent) {
    const int buffId = parent.Integer(1);
    const GameBuffConfig* config = _tables.Of(parent.PlayerId).Get<GameBuffConfig>().At(buffId);
    if (!config || !IsForFightUnit(config->type))
        return LogError("buff Id [{}], is not a GameBuffForFightUnit", buffId);
    const int uniqueId = AddBuff(buffId, parent.PlayerId, parent.Target);
    std::ranges::find(_model.Change().BuffList, uniqueId, &GameBuffBase::UniqueId)->ParentId = parent.UniqueId;
}

// Drops buffs whose row is no longer in the table.
void GameBuffController::RestoreBuffs() {
    std::erase_if(_model.Change().BuffList, [this](GameBuffBase& buff) {
        buff.config = _tables.Of(buff.PlayerId).Get<GameBuffConfig>().At(buff.BuffId);
        return !buff.config;
    });
    UpdateEffects();
}

void GameBuffController::UpdateWeather() {
    _weathers = _events.Ask<GRAB_CURRENT_WEATHER_SET>().WeatherSet;
    UpdateEffects();
}

void GameBuffController::UpdateEffects() {
    std::ranges::fill(_globalBuffData, GlobalBuffData());
    _enemyBuff = {};
    for (const GameBuffBase& buff : GetBuffList()) {
        if (NeedsWeather(buff.Type()) && std::ranges::find(_weathers, buff.Text(0)) == _weathers.end()) continue;
        GlobalBuffData& owner = _globalBuffData[size_t(_setup.GetPlayerTeamId(buff.PlayerId))];
        AddBuffEffect(buff, _tables.Of(buff.PlayerId).Get<ResourceConfig>(), owner, _enemyBuff);
    }
}
