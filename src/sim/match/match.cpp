#include "sim/match/match.h"

#include <algorithm>
#include <span>
#include <utility>

#include "engine/base/guarded.h"
#include "engine/base/log.h"
#include "engine/base/type_name.h"
#include "engine/ecs/world.h"
#include "sim/buffs/game_buff_controller.h"
#include "sim/building/building_controller.h"
#include "sim/building/building_health_controller.h"
#include "sim/building/building_life.h"
#include "sim/building/building_model.h"
#include "sim/building/building_payments.h"
#include "sim/building/building_worth.h"
#include "sim/building/placement_rules.h"
#include "sim/building/resource_controller.h"
#include "sim/building/resource_model.h"
#include "sim/commands/commands.h"
#include "sim/core/cues.h"
#include "sim/core/data_util.h"
#include "sim/core/fixed_coroutine.h"
#include "sim/core/game_timer.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/ecs/lockstep_systems.h"
#include "sim/map/map_controller.h"
#include "sim/match/achievement_controller.h"
#include "sim/match/building_requests.h"
#include "sim/match/controller_center.h"
#include "sim/match/exploration.h"
#include "sim/match/in_game_events.h"
#include "sim/match/lesson_controller.h"
#include "sim/match/match_end.h"
#include "sim/match/match_version.h"
#include "sim/match/order_balances.h"
#include "sim/match/resource_exchange.h"
#include "sim/match/room/battle_manager.h"
#include "sim/match/room/chat_messages.h"
#include "sim/match/room/frame_comparison.h"
#include "sim/match/room/online_player_info_manager.h"
#include "sim/match/room/room_signals.h"
#include "sim/match/run_saver.h"
#include "sim/match/summary_controller.h"
#include "sim/match/summary_model.h"
#include "sim/match/system_intros.h"
#include "sim/units/enemies/enemy_controller.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/enemies/enemy_trials.h"
#include "sim/units/enemies/mono_enemies.h"
#include "sim/units/enemies/wave_alerts.h"
#include "sim/units/enemies/wave_choices.h"
#include "sim/units/entities_model.h"
#include "sim/units/entities_save_system.h"
#include "sim/units/progress/lab_controller.h"
#include "sim/units/progress/lab_model.h"
#include "sim/units/progress/level_tasks.h"
#include "sim/units/progress/level_up_choices.h"
#include "sim/units/progress/level_up_controller.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/level_up_requests.h"
#include "sim/units/progress/soldier_offers.h"
#include "sim/units/soldiers/army_buffs.h"
#include "sim/units/soldiers/army_news.h"
#include "sim/units/soldiers/bonds.h"
#include "sim/units/soldiers/defence_towers.h"
#include "sim/units/soldiers/economy_rule.h"
#include "sim/units/soldiers/soldier_controller.h"
#include "sim/units/soldiers/soldier_groups.h"
#include "sim/units/soldiers/soldier_model.h"
#include "sim/units/soldiers/soldier_placement.h"
#include "sim/units/towers/tower_launchers.h"
#include "sim/units/towers/tower_rewards.h"
#include "sim/units/towers/tower_weapons.h"
#include "sim/weather/environment_controller.h"

namespace {

template <typename Hook, typename... Arguments>
void CallEach(std::span<ControllerBasic* const> controllers, Hook hook, Arguments... arguments) {
    for (ControllerBasic* controller : controllers) {
        Guarded(typeid(*controller), [&] { (controller->*hook)(arguments...); });
    }
}

}  // namespace

Match::Match(Scope& app, MatchSetup setup, RoomLink& room, RunSave save)
    : Scope(&app), _record{.rules = MatchRules(app.Need<Configurator>()), .setup = setup, .save = save} {
    if (setup.lesson.inLesson) save = {};  // Lessons always start anew.
    setup.isPlayBack |= room.IsPlayBack();
    _isPlayBack = setup.isPlayBack;
    Make<MatchSetup>(ContinueRun(save, std::move(setup)));
    Make<LessonRules>(Need<MatchSetup>().lesson);
    Make<MatchTables>(*this);
    Make<RunSave>(std::move(save));
    Make<EventBus>();
    Make<Cues>();
    _startSecond = int(Make<GameTimer>(*this).CurrentTime());
    Make<DataUtil>(*this);
    Make<SummaryModel>(*this);
    Make<FixedCoroutineManager>(Need<GameTimer>());
    Lend<RoomLink>(room);
    Make<FrameSyncService>(room);
    Make<BattleHistory>();
    Make<Commands>(*this);
    Make<World>(Need<JobWorkers>());
    Make<EntitiesModel>(*this);

    // The parts of the match. Each can use the parts before it.
    Make<MapGrid>();
    Make<MapModel>(*this);
    Add<MapController>(TickPlace::Map);

    Add<GameBuffController>(TickPlace::Buffs);

    Make<LockstepSystems>(*this);

    // SoldierModel is created before BuildingModel, which asks it for the tags of saved towers.
    Make<SoldierModel>(*this);
    Make<BuildingModel>(*this);
    Make<ResourceModel>(*this);
    Add<ResourceController>(TickPlace::Resources);
    Make<BuildingWorth>(*this);
    Make<SentOrders>(*this);
    Make<BuildingPayments>(*this);
    Make<BuildingLife>(*this);
    Make<PlacementRules>(*this);
    Add<BuildingController>(TickPlace::Buildings);
    Add<BuildingHealthController>(TickPlace::Buildings);

    Add<EntitiesSaveSystem>(TickPlace::Enemies);
    Make<EnemyModel>(*this);
    Add<MonoEnemies>(TickPlace::Enemies);
    Add<WaveAlerts>(TickPlace::Others);
    Add<EnemyController>(TickPlace::Enemies);
    Add<WaveChoices>(TickPlace::Enemies);
    Need<Commands>().HandleBare(SyncMessage::Debug, [this] { EnemyTrials::TestGenerateEnemy(*this); });

    Make<ArmyNews>(*this);
    Make<Bonds>(*this);
    Make<SoldierPlacement>(*this);
    Make<SoldierGroups>(*this);
    Make<DefenceTowers>(*this);
    Make<ArmyBuffs>(*this);
    Add<SoldierController>(TickPlace::Soldiers);
    Add<EconomyRule>(TickPlace::Soldiers);
    Make<TowerWeapons>(*this);
    Add<TowerRewards>(TickPlace::Others);
    Add<TowerLaunchers>(TickPlace::Others);

    Make<LabModel>(*this);
    Add<LabController>(TickPlace::Lab);
    Make<LevelUpModel>(*this);
    Add<LevelUpController>(TickPlace::LevelUp);
    Add<LevelTasks>(TickPlace::LevelUp);
    Make<SoldierOffers>(*this);
    Make<LevelUpRequests>(*this);
    Add<LevelUpChoices>(TickPlace::LevelUp);
    Add<EnvironmentController>(TickPlace::Environment);
    Make<SystemIntroModel>(*this);
    Add<SystemIntroController>(TickPlace::SystemIntro);

    Make<OrderBalances>(*this);
    Make<BuildingRequests>(*this);
    Add<ControllerCenter>(TickPlace::Others);
    Add<Exploration>(TickPlace::Others);
    Add<LessonController>(TickPlace::Others);
    Add<MatchEnd>(TickPlace::Others);
    Add<InGameEvents>(TickPlace::Others);
    Add<SummaryController>(TickPlace::Others);
    Make<AchievementModel>(*this);
    Add<AchievementController>(TickPlace::Others);

    if (Need<MatchSetup>().IsRemoteServer()) {
        Add<OnlinePlayerInfoManager>(TickPlace::AfterListeners);
        Add<ChatMessages>();
        Add<RoomSignals>();
    }
    Add<ResourceExchange>(TickPlace::AfterListeners);
    if (Need<MatchSetup>().IsBattleMode()) Add<BattleManager>(TickPlace::AfterListeners);

    Make<FrameComparison>(*this);

    const bool keepsRuns = Find<DataCenter>();  // Tests and tools may have no DataCenter.
    const auto& played = Need<MatchSetup>();
    const bool isOnline = played.IsRemoteServer() || played.mapType == GameMapType::OnlineMap;
    if (keepsRuns && !isOnline && !played.isPlayBack && !Need<LessonRules>().inLesson) Make<RunSaver>(*this);
}

void Match::Enter(ControllerBasic& controller, TickPlace place) {
    const auto before = std::ranges::upper_bound(_tickPlaces, place) - _tickPlaces.begin();
    _tickPlaces.insert(_tickPlaces.begin() + before, place);
    _tickOrder.insert(_tickOrder.begin() + before, &controller);
    if (place < TickPlace::AfterListeners) ++_beforeListeners;
    _controllers.push_back(&controller);
    LogTrace("[Model Init]: {}", TypeName(typeid(controller)));
}

void Match::Start() {
    CallEach(_controllers, &ControllerBasic::OnStart);
    Need<EventBus>().Dispatch<ON_GAME_INITIALIZED>();
    Need<EventBus>().Dispatch<AFTER_GAME_INITIALIZED>();
}

void Match::Update(double realSeconds, int mostTicks) {
    Need<RoomLink>().Update(realSeconds);
    Need<RoomLink>().DeliverMessages(Need<Commands>());
    Need<GameTimer>().AddRealTime(realSeconds);
    auto& frames = Need<FrameSyncService>();
    for (int ticks = 0; ticks < mostTicks; ++ticks) {
        std::optional<FrameData> frame = frames.NextFrame();
        if (!frame) break;
        Need<Cues>().SetCatchingUp(frames.IsFarBehind());
        Tick(*frame);
        _record.Add(std::move(*frame));
    }
    if (!Need<RoomLink>().IsPlayBack() && std::exchange(_isPlayBack, false))
        Need<Cues>().Tell<SHOW_HINT>({"回放已完成"});
    Need<Cues>().Publish();
}

void Match::Tick(FrameData& frame) {
    auto& commands = Need<Commands>();
    commands.Apply(frame.syncCommands);

    auto& timer = Need<GameTimer>();
    if (!frame.step) frame.step = timer.NextStep();
    const Fix step = *frame.step;
    timer.OnFixedUpdate(step);
    Need<FixedCoroutineManager>().OnFixedUpdate();
    const Fix now = timer.CurrentTime();
    CallEach(_tickOrder, &ControllerBasic::OnUnscaledFixedUpdate, now, step);
    if (step > Fix::Zero) Advance(now, step);

    commands.ApplyOwn();
}

void Match::Advance(Fix now, Fix step) {
    const AwakeWorkers awake(Need<JobWorkers>());
    CallEach(std::span(_tickOrder).first(_beforeListeners), &ControllerBasic::OnFixedUpdate, now, step);
    FixedUpdateArg update = {now, step};
    Need<EventBus>().Dispatch<ON_FIXED_UPDATE>(update);
    CallEach(std::span(_tickOrder).subspan(_beforeListeners), &ControllerBasic::OnFixedUpdate, now, step);

    auto& systems = Need<LockstepSystems>();
    systems.AfterAllUpdate();
    CallEach(_tickOrder, &ControllerBasic::OnTickEnd);
    systems.OnFixedUpdate(now, step);
}

StateHash Match::Hash() const {
    StateHash hash;
    AddToHash(hash);
    return hash;
}

std::string Match::Dump() const {
    StateDump dump;
    StateHash hash(dump);
    AddToHash(hash);
    return dump.Lines();
}

void Match::AddToHash(StateHash& hash) const {
    hash.Shared("GameTimer.ticks", Need<GameTimer>().CurrentTime());
    hash.Shared("DataUtil.fixed_vals_dic_ser", Need<DataUtil>().Data().fixed_vals_dic_ser);
    Need<LockstepSystems>().AddToHash(hash);
    for (const ControllerBasic* controller : _controllers) {
        const StateHash::Section section = hash.Enter(typeid(*controller));
        controller->AddToHash(hash);
    }
}

const RunSave& Match::Save() {
    Need<EventBus>().Dispatch<SERIALIZE_MONO_SAVE>();
    return Need<RunSave>();
}

MatchRecord Match::Record() const {
    MatchRecord record = _record;
    record.seconds = int(Need<MatchEnd>().Time()) - _startSecond;
    record.ownCommands = Need<BattleHistory>().Commands();
    return record;
}
