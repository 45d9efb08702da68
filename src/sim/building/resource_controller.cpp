/*
 * Turns events about buildings, buffs and weather into changes of the local player's stock in
 * ResourceModel, and settles production once per game day. A building's start or stop applies its
 * capacity, buffs and one-time resources at once, and marks the town as changed. That mark has two
 * effects: the next OnFixedUpdate recalculates what neighbours add to static resources, and the
 * next query of Production rebuilds its cached totals. The daily update combines those totals with
 * interest, conversions and random bonuses. In remote matches, gains are also reported as
 * commands, and the returning command confirms them.
 */
#include "sim/building/resource_controller.h"

#include <algorithm>

#include "sim/building/building_events.h"
#include "sim/core/consts.h"
#include "sim/core/player_names.h"
#include "sim/core/resource_events.h"
#include "sim/math/random_helper.h"

namespace {

constexpr std::string_view LAST_UPDATE_RESOURCE_TIME_KEY = "LAST_UPDATE_RESOURCE_TIME";
constexpr int TicksBetweenReports = 5;

// Multiplies each amount by `productivity` and by the owner's rate for that resource. Rounds up.
std::vector<ResourceKeyPair> Scale(std::vector<ResourceKeyPair> amounts, Fix productivity, const GlobalBuffData& owner,
                                   Fix (GlobalBuffData::*rate)(std::string_view) const) {
    // `amounts` is a copy, so the config's list stays unchanged. Rounding up favours the owner on
    // both sides: with a productivity of 0.5 and a rate of 1, a production of 3 becomes 2, and an
    // upkeep of -3 becomes -1.
    for (ResourceKeyPair& amount : amounts)
        amount.count = Mathd::CeilToInt(productivity * amount.count * (owner.*rate)(amount.key));
    return amounts;
}

}  // namespace

ResourceController::ResourceController(Scope& match)
    : ControllerBasic(match),
      _tables(match.Need<MatchTables>()),
      _resources(_tables.Of(LocalPlayer).Get<ResourceConfig>()),
      _texts(match.Need<Localization>()),
      _times(match.Need<DataUtil>()),
      _commands(match.Need<Commands>()),
      _frames(match.Need<FrameSyncService>()),
      _cues(match.Need<Cues>()),
      _buffs(match.Need<GameBuffController>()),
      _buildings(match.Need<BuildingModel>()),
      _stock(match.Need<ResourceModel>()) {
    ListenEvent<ON_GAME_INITIALIZED>([this] { _stock.TakePredefinedStock(); });
    ListenEvent<MODIFY_RESOURCE>([this](const auto& changes) { _stock.OnMakeResourceModification(changes); });
    ListenEvent<ON_GAME_BUFF_ADDED>([this](const GameBuffBase& buff) { OnBuffChanged(buff, 1); });
    ListenEvent<ON_GAME_BUFF_REMOVED>([this](const GameBuffBase& buff) { OnBuffChanged(buff, -1); });
    ListenEvent<ON_WEATHER_CHANGE>([this] { OnTownChanged(); });
    // Every player's gains arrive here, the local player's own included. The arrival of an own
    // report ends the waiting time, so ReportGains may send the next one. Unknown resource ids and
    // counts below 1 are ignored.
    _commands.Handle<RecordAddResource>([this](const RecordAddResource& gains) {
        for (const ResPair& gain : gains.resourceList) {
            if (_resources.At(gain.id) && gain.count > 0) _stock.RecordAddResource(gains.playerId, gain.id, gain.count);
        }
        if (IsSelf(gains.playerId)) _reportsToSkip = 0;
    });
}

// Expects that the benefits of a previous level have ended through OnBuildingStopWorking.
// Otherwise SetWorking would add capacity and buffs on top of the old ones.
void ResourceController::OnBuildingBuildFinished(BuildingDao& building, Fix productivity) {
    const BuildingConfig& config = *building.config;
    const GlobalBuffData& owner = _buffs.GetGlobalBuffData(building.player_id);
    _stock.RemoveResourceModificationUnitPositiveOnly(building.index);  // Ends the production of the previous level.
    _stock.AddResourceModificationUnit(building.index, Scale(config.production_config.production_add_list, productivity,
                                                             owner, &GlobalBuffData::GetResourceProductionRatio));
    // The scaled amounts are kept in the building, so that a later stop takes back exactly what
    // was given, even if the owner's rates have changed by then.
    building.real_resource_add_list =
        Scale(config.res_config.resource_add_list, productivity, owner, &GlobalBuffData::GetStaticResourceRatio);
    // Must come before the resources are handed out, because a gain is cut to the capacity. With a
    // full store of 100, a building that adds 50 capacity and gives 30 leads to 130. In the other
    // order the 30 would be lost.
    SetWorking(building, true);
    if (IsSelf(building.player_id)) _stock.OnMakeResourceModification(building.real_resource_add_list);
}

// Takes back only the static part of the building's own resources, since other resources count as
// spent income. The production entries stay in the model; Production leaves them out while the
// building is damaged.
void ResourceController::OnBuildingStopWorking(BuildingDao& building) {
    SetWorking(building, false);
    if (!IsSelf(building.player_id)) return;
    _stock.OnMakeResourceModificationStaticOnly(building.real_resource_add_list, true);
    // The exchange empties the list, so UpdateStaticGains finds nothing left to take back and
    // can't subtract the same gains twice.
    _stock.OnMakeResourceModification(std::exchange(building.buff_resource_modification_list, {}), true);
}

// Mirrors OnBuildingStopWorking: resources that aren't static were never taken away, so giving
// them again would pay them twice. The neighbours' gains return with the next UpdateStaticGains.
void ResourceController::OnBuildingRecoverWorking(BuildingDao& building) {
    SetWorking(building, true);
    if (IsSelf(building.player_id)) _stock.OnMakeResourceModificationStaticOnly(building.real_resource_add_list);
}

// Starts and stops must alternate for a building, because each call adds or subtracts the full
// capacity and buffs.
void ResourceController::SetWorking(BuildingDao& building, bool working) {
    building.working = working;
    // The lists are copied from the config only at a start. A stop uses the stored copies and so
    // undoes what was really applied, even if `config` points to another level by then.
    if (working) {
        building.game_buff_list = building.config->property_config.game_buffs;
        if (IsSelf(building.player_id)) building.capacity_list = building.config->cap_config.capacity_modification_list;
    }
    _stock.OnModifyResourceCapacity(building.capacity_list, !working);
    for (const LocalPlayerInfo& player : _setup.players) {
        if (!building.BelongToSamePlayer(player.PlayerId)) continue;
        for (int buff : building.game_buff_list)
            working ? void(_buffs.AddBuff(buff, player.PlayerId)) : _buffs.RemoveBuff(buff, player.PlayerId);
    }
    OnTownChanged();
}

// Only sets marks, so many changes in one tick cost a single recalculation.
void ResourceController::OnTownChanged() {
    _staticGainsAreStale = true;
    _stock.MarkProductionChanged();
}

// `sign` is 1 for an added buff and -1 for a removed one, so a buff with a value of 2 first adds 2
// and later subtracts 2. Another player's buff still marks the town as changed, but doesn't touch
// the local stock.
void ResourceController::OnBuffChanged(const GameBuffBase& buff, int sign) {
    OnTownChanged();
    if (!IsSelf(buff.PlayerId)) return;
    const int count = sign * buff.Integer(1);
    if (buff.Type() == GameBuffType::ADD_FREE_BUILDING) _stock.AddFreeBuilding(buff.Text(0), count);
    if (buff.Type() == GameBuffType::PRODUCTION_VALUE) _stock.ModifyProductionDic({{buff.Text(0), count}});
}

// Updates the static resources that neighbouring buildings add.
void ResourceController::UpdateStaticGains() {
    _staticGainsAreStale = false;
    const BuildingProductionBuffs neighbours = ProductionBuffs();
    for (const auto& building : _buildings.GetBuildingList()) {
        if (!IsSelf(building->player_id)) continue;
        std::vector<ResourceKeyPair> gains;
        if (building->working) {
            gains = neighbours.GetStaticGains(*building->config, building->index, building->player_id,
                                              building->real_resource_add_list);
        }
        // An unchanged list is left alone, because applying it again would also raise the
        // accumulated gains that ModifyResource records.
        if (gains == building->buff_resource_modification_list) continue;
        // The old gains go first, which makes room under the capacity for the new ones.
        _stock.OnMakeResourceModification(building->buff_resource_modification_list, true);
        _stock.OnMakeResourceModification(gains);
        building->buff_resource_modification_list = std::move(gains);
    }
}

int ResourceController::GetResProductionSpeed(std::string_view key) const {
    const ResourceConfig* resource = _resources.Find(key);
    return resource ? Production()[_resources.PlaceOf(*resource)] : 0;
}

// Consumption is negative in `changes`: an entry of -3 with a `count` of 2 needs a net production
// of at least 6. Each entry is checked by itself, so repeated keys aren't summed.
bool ResourceController::CheckProductionListSatisfied(const std::vector<ResourceKeyPair>& changes, int count) const {
    return std::ranges::all_of(changes, [&](const ResourceKeyPair& change) {
        return GetResProductionSpeed(change.key) >= -count * change.count;
    });
}

// Rebuilds the totals only if the model's change counter has moved since the last call. The
// returned reference points to the cache, so its values can change with a later call.
const std::vector<int>& ResourceController::Production() const {
    if (_productionChanges == _stock.ProductionChanges()) return _production;
    _productionChanges = _stock.ProductionChanges();
    _production.assign(_resources.Rows().size(), 0);
    const BuildingProductionBuffs neighbours = ProductionBuffs();
    for (const ResourceModificationDao& unit : _stock.Data().resource_modification_list) {
        const BuildingDao* building = _buildings.GetBuildingDaoByIndex(unit.index);
        if (!building || building->damaged || !IsSelf(building->player_id)) continue;
        const Fix ratio = neighbours.GetProductionRatio(*building->config, building->index, building->player_id);
        for (const ResourceKeyPair& change : unit.unit_list)
            AddTo(_production, change.key, InWeather(change, ratio).ToResourceKeyPair().count);
    }
    // These flat amounts come from a predefined save or from PRODUCTION_VALUE buffs. Neither
    // weather nor neighbours change them.
    for (const auto& [key, count] : _stock.Data().productionModifyDic) AddTo(_production, key, count);
    return _production;
}

// Production changes with the weather and with the neighbours' `ratio`. Upkeep only changes if the neighbours raise it.
ResourceKeyPairBuff ResourceController::InWeather(const ResourceKeyPair& change, Fix ratio, int64_t ownerId) const {
    // A production of 10 with a neighbour ratio of 1.5 and a weather ratio of 0.5 gets a ratio of
    // 0.75. An upkeep of -4 keeps a ratio of 1.25, but 0.8 is lifted to 1.
    if (change.count > 0)
        ratio *= _buffs.GetGlobalBuffData(ownerId).GetWeatherProductionRatio(change.key);
    else
        ratio = Mathd::Max(ratio, Fix::One);
    return {change.key, change.count, ratio};
}

std::vector<ResourceKeyPairBuff> ResourceController::GetBuildingProductionList(TileIndex index) const {
    const BuildingDao* building = _buildings.GetBuildingDaoByIndex(index);
    if (!building || building->damaged) return {};
    return CalculateBuildingProductionList(*building);
}

std::vector<ResourceKeyPairBuff> ResourceController::CalculateBuildingProductionList(
    const BuildingDao& building) const {
    std::vector<ResourceKeyPairBuff> list;
    const Fix ratio = ProductionBuffs().GetProductionRatio(*building.config, building.index, building.player_id);
    for (const ResourceModificationDao& unit : _stock.Data().resource_modification_list) {
        if (unit.index != building.index) continue;
        for (const ResourceKeyPair& change : unit.unit_list)
            list.push_back(InWeather(change, ratio, building.player_id));
    }
    return list;
}

// Runs the same steps as a finished building, first Scale and then InWeather, so the preview
// follows the same rounding.
std::vector<ResourceKeyPairBuff> ResourceController::CalculateProductionIfBuilt(const BuildingConfig& config,
                                                                                TileIndex index,
                                                                                Fix productivity) const {
    const Fix ratio = ProductionBuffs().GetProductionRatio(config, index, PlayerId());
    std::vector<ResourceKeyPairBuff> list;
    for (const ResourceKeyPair& made : Scale(config.production_config.production_add_list, productivity,
                                             _buffs.GetGlobalBuffData(), &GlobalBuffData::GetResourceProductionRatio))
        list.push_back(InWeather(made, ratio));
    return list;
}

std::vector<ResourceKeyPair> ResourceController::GetHeldResources(const BuildingDao& building) const {
    std::vector<ResourceKeyPair> held;
    AddResources(held, building.real_resource_add_list);
    AddResources(held, building.buff_resource_modification_list);
    // Leaves only what a stop of the building would take back from its own list.
    std::erase_if(held, [this](const ResourceKeyPair& gift) { return !_stock.IsResourceStatic(gift.key); });
    return held;
}

std::vector<ResourceKeyPair> ResourceController::CalculateBuffResourceModificationListIfBuilt(
    const BuildingConfig& config, TileIndex index, const std::vector<ResourceKeyPair>& given) const {
    return ProductionBuffs().GetStaticGains(config, index, PlayerId(), given);
}

std::vector<ProductionInfluence> ResourceController::CalculateInfluencesOnIfBuilt(const BuildingConfig& config,
                                                                                  TileIndex index) const {
    return ProductionBuffs().GetInfluencesOn(Planned(config, index));
}

std::vector<ProductionInfluence> ResourceController::CalculateInfluencesOfIfBuilt(const BuildingConfig& config,
                                                                                  TileIndex index) const {
    return ProductionBuffs().GetInfluencesOf(Planned(config, index));
}

// Static gains are brought up to date before the day is settled. Waiting gifts come last, so the
// day's yield fills the storage first and gifts take the room that remains.
void ResourceController::OnFixedUpdate(Fix currentTime, Fix) {
    if (_staticGainsAreStale) UpdateStaticGains();
    if (currentTime >= _times.GetFixByKey(LAST_UPDATE_RESOURCE_TIME_KEY, 0) + Consts::GameUpdateDuration) {
        // The next day counts from the current time, so a long jump in time settles one day, not
        // several.
        _times.SetFixByKey(LAST_UPDATE_RESOURCE_TIME_KEY, Mathd::RoundToInt(currentTime));
        EveryDayUpdate(currentTime);
    }
    _stock.StoreWaitingGifts();
    if (_setup.IsRemoteServer() && ++_ticks % TicksBetweenReports == 0) ReportGains();
}

void ResourceController::EveryDayUpdate(Fix now) {
    const GlobalBuffData& rates = _buffs.GetGlobalBuffData();
    _takings.assign(_resources.Rows().size(), 0);
    for (const auto& [key, rate] : rates.ResourceInterestDictionary) {
        // Cut to a whole number: a rate of 0.25 on a stock of 30 gives 7. A stock in debt gives no
        // interest.
        const int interest = int(rate * _stock.GetResourceLeftByKey(key, false));
        if (interest < 1) continue;
        AddTo(_takings, key, interest);
        _cues.Show<SHOW_MESSAGE>(
            {"{0}在结算时产生了{1}利息", {_texts.GetResourceNameByKey(key), std::to_string(interest)}});
    }
    for (const auto& [source, targets] : rates.ResourceConvertDictionary) {
        // Uses the plain net production, without the bonuses of YieldOf. If the source is consumed
        // on balance, the target loses too: a rate of 0.5 on -4 gives -2.
        for (const auto& [target, rate] : targets) AddTo(_takings, target, int(rate * GetResProductionSpeed(source)));
    }
    for (const ResourceConfig& resource : _resources) {
        const int yield = resource.is_static ? 0 : YieldOf(resource, rates, now);
        // Everything is booked as one sum, so the capacity limit applies to the net result. At 95
        // of 100, takings of 8 and a yield of -6 give 97. Booked separately, they would give 94.
        _stock.ModifyResource(resource, _takings[_resources.PlaceOf(resource)] + yield);
    }
    _cues.Tell<ON_DAY_COUNT_CHANGED>();
}

// The order of the steps matters, as each works on the result of the one before. With a stock of
// 5, a production of 20 and an extra rate of 0.5, the yield becomes 30, and a critical multiplier
// of 2 then makes it 60.
int ResourceController::YieldOf(const ResourceConfig& resource, const GlobalBuffData& rates, Fix now) const {
    const Parameters& parameters = _tables.Of(LocalPlayer).GetParameters();
    const int left = _stock.GetResourceLeftByKey(resource.key, false);
    int yield = Production()[_resources.PlaceOf(resource)];
    if (rates.ResourceOverdraftRate > Fix::Zero && left < 0) yield = int(parameters.RES_OVERDRAFT_REDUCE_RATE * yield);
    if (rates.ExtraResourceRate > Fix::Zero && left < yield) {
        const int bonus = int(rates.ExtraResourceRate * yield);
        yield += bonus;
        _cues.Show<SHOW_MESSAGE>(
            {"因{0}储量低于产量，额外获得{1}点", {_texts.GetResourceNameByKey(resource.key), std::to_string(bonus)}});
    }
    // The number is built from the time and the resource: time 12 and id 3 give 1203. Resources
    // that are settled together thus don't share one number.
    if (RandomHelper::RandomFix01(int(now) * 100 + resource.id) < rates.ResourceCritRate) {
        yield = int(parameters.RESOURCE_CRIT_MULT * yield);
        if (yield > 0) _cues.Show<SHOW_MESSAGE>({"{0}在结算时暴击了一下", {_texts.GetResourceNameByKey(resource.key)}});
    }
    return yield;
}

// Reports the local player's gains for his score. A lost report is sent again.
void ResourceController::ReportGains() {
    constexpr int LongestWay = 10;  // A report counts as lost after this many reporting intervals.
    if (_frames.IsCatchingFrame()) return;
    if (_reportsToSkip > 0) {
        --_reportsToSkip;
        return;
    }
    RecordAddResource report;
    for (const ResourcePair& gain : _stock.GetUntoldGains()) {
        if (gain.count > 0) report.resourceList.push_back({gain.resource_id, gain.count});
    }
    if (report.resourceList.empty()) return;
    _commands.Send(std::move(report));
    // The next ten calls only count down, so without a confirmation the eleventh sends again, 55
    // ticks after the last report. It then carries all gains that are still unconfirmed, including
    // newer ones.
    _reportsToSkip = LongestWay;
}

void ResourceController::OnReceiveGiveResource(int64_t fromPlayerId, const std::string& key, int count) {
    TellOfGift("{0}向你赠送了{1}个{2}资源", fromPlayerId, key, count);
    TakeIn(key, count);
}

// `waiting` includes earlier gifts of the same resource that still wait, so the message can show
// more than `count`. OnFixedUpdate stores them as room appears.
void ResourceController::TakeIn(const std::string& key, int count) {
    const int waiting = _stock.ReceiveGift(key, count);
    if (waiting == 0) return;
    _cues.Tell<SHOW_MESSAGE>(
        {"仓库已满，{0}个{1}等有空位再入库", {std::to_string(waiting), _texts.GetResourceNameByKey(key)}});
}

void ResourceController::OnGiveOutResource(int64_t toPlayerId, const std::string& key, int count) {
    TellOfGift("向{0}赠送了{1}个{2}资源", toPlayerId, key, count);
    _stock.OnMakeResourceModification({{key, -count}});
}

void ResourceController::TellOfGift(const char* hint, int64_t otherPlayerId, const std::string& key, int count) {
    _cues.Tell<SHOW_HINT>(
        {hint, {ColoredNameOfPlayer(_setup, otherPlayerId), std::to_string(count), _texts.GetResourceNameByKey(key)}});
}

// A key that isn't in the resource table is ignored. `amounts` must have one entry for each row of
// the table.
void ResourceController::AddTo(std::vector<int>& amounts, const std::string& key, int count) const {
    if (const ResourceConfig* resource = _resources.Find(key)) amounts[_resources.PlaceOf(*resource)] += count;
}
