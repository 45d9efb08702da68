#include "view/lessons/guide_tasks.h"

#include "engine/text/strings.h"
#include "sim/building/building_model.h"
#include "sim/building/resource_model.h"
#include "sim/data/localization.h"
#include "sim/data/text_colors.h"
#include "view/lessons/guide_stage.h"

namespace {

const Localization& Texts(const GuideStage& stage) { return stage.scene.Need<Localization>(); }

std::string CountOf(int reached, int wanted) {
    return Miscs::SetEnoughColor(fmt::format("{}/{}", reached, wanted), reached >= wanted);
}

}  // namespace

std::string GuideStepTask::GetTaskString(const GuideStage& stage) const { return Texts(stage).Translate(_desc); }

int GuideStepTaskBuildBuilding::CountFinished(const GuideStage& stage) const {
    const auto town = stage.match.Read<BuildingModel>().GetBuildingList();
    return int(std::ranges::count_if(town, [this](const BuildingDao* building) {
        return building->config->key == _buildingKey && building->building_state == BuildingStateType::BUILD_FINISHED;
    }));
}

std::string GuideStepTaskBuildBuilding::Describe(const GuideStage& stage, int built) const {
    const Localization& texts = Texts(stage);
    return texts.Translate("建造{0}个{1}",
                           {CountOf(std::min(built, _count), _count), texts.GetBuildingNameByKey(_buildingKey)});
}

std::string GuideStepTaskDefeatEnemy::GetTaskString(const GuideStage& stage) const {
    const std::string content = Miscs::IsNullOrEmpty(_content) ? "击退敌人，剩余{0}" : _content;
    return Texts(stage).Translate(content, {std::to_string(stage.EnemyCount())});
}

const BuildingDao* GuideStepTaskRepairBuilding::GetBuildingDao(const GuideStage& stage) const {
    return stage.BuildingAt(_index);
}

std::string GuideStepTaskRepairBuilding::GetTaskString(const GuideStage& stage) const {
    const BuildingDao* building = GetBuildingDao(stage);
    return Texts(stage).Translate("修复{0}",
                                  {building ? Texts(stage).GetBuildingNameByKey(building->config->key) : ""});
}

std::string GuideStepTaskResourceCount::GetTaskString(const GuideStage& stage) const {
    const int held = stage.match.Read<ResourceModel>().GetResourceLeftByKey(_resource.key, false);
    return Texts(stage).Translate("{0}储量达到{1}",
                                  {Texts(stage).GetResourceNameByKey(_resource.key), CountOf(held, _resource.count)});
}

std::string GuideResourceProductionTask::GetTaskString(const GuideStage& stage) const {
    return Texts(stage).Translate("{0}生产速度达到{1}/天",
                                  {Texts(stage).GetResourceNameByKey(_resource.key), std::to_string(_resource.count)});
}
