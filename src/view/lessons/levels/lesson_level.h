#pragma once

#include <initializer_list>

#include "view/lessons/guide_level.h"
#include "view/lessons/steps/waiting_steps.h"

// Tells what follows a lesson. meta/lessons receives it and changes the scene.
struct GuideFinishArg {
    static constexpr int NoMap = -1;
    std::string localizationKey;  // The key of the text on the finish panel.
    int mapId = NoMap;            // The number of the guide map that a new player plays next.
    bool hasPassed = true;        // Only a passed lesson brings its reward.
};
struct ON_GUIDE_FINISHED : EventWith<const GuideFinishArg> {};
struct ON_INTRO_FINISHED : EventWithout {};

// What the scripts of all lessons share.
class LessonLevel : public GuideLevelBase {
protected:
    void Finish(std::string key, int nextMap = GuideFinishArg::NoMap) const;
    void OfferAgain(int map);  // Ends a lost lesson. A new player then plays the guide map `map`.

    void HideHud(std::initializer_list<Ref<Object> GuideHud::*> parts) const;

    static void Say(GuideSteps& steps, std::vector<std::string> keys);
    static void Tip(GuideSteps& steps, GuideMarkType mark, std::string key, TipDirection direction);
    static GuideStepBase& Click(GuideSteps& steps, GuideMarkType mark);

    static void ChooseBuilding(GuideSteps& steps, GuideMarkType category, GuideMarkType tab);
    static void PlaceBuilding(GuideSteps& steps, const std::string& key, TileIndex tile);

    void TakeArmyCard(GuideSteps& steps, GuideMarkType card) const;
    bool HasPaidForArmyCard() const;  // Whether the player has paid for the cards on offer.
};

template <typename Task, typename... Arguments>
GuideTask MakeTask(Arguments&&... arguments) {
    return std::make_shared<Task>(std::forward<Arguments>(arguments)...);
}
