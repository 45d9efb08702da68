#pragma once

#include "engine/time/beat.h"
#include "engine/ui/controls/button.h"
#include "view/hud/building/building_resource_item.h"
#include "view/ui/framework/screens/panel_base.h"

class ResourceExchangePlayerNode : public Component {
public:
    Ref<Image> Icon;
    Ref<Label> NameText;

    Event<int64_t> OnGiveResource;

    void Init(int64_t playerId);
    void OnClickGiveResource() { OnGiveResource.Raise(_playerId); }

    RECORD(ResourceExchangePlayerNode, Icon, NameText)
    HANDLERS(ResourceExchangePlayerNode, OnClickGiveResource)

private:
    int64_t _playerId = 0;
};

class ResourceExchangeResNode : public Component {
public:
    static constexpr int Steps[] = {-1, -10, -100, 1, 10, 100};

    Ref<Label> NameText;
    Ref<Object> ButtonHolder;

    Event<int> OnClickAddCount;

    void Init(const std::string& resourceKey) const;

    RECORD(ResourceExchangeResNode, NameText, ButtonHolder)

private:
    void Created() override;
};

// Where the players of a cooperative match give each other resources, or ask all others for some.
class ResourceExchangePanel : public PanelBase {
public:
    Ref<Object> PlayerHolder, ResourceHolder;
    Ref<BuildingResourceItem> FocusedResourceItem;  // The resource to give, or to ask for.
    Ref<Button> BtnAskForResource;
    Ref<Label> AskForResourceText;

    void OnClickGiveResource(int64_t playerId);
    void OnClickAskForResource();
    void OnClickAddCount(const std::string& key, int step);

    RECORD_OF_BASE(ResourceExchangePanel, PanelBase, PlayerHolder, ResourceHolder, FocusedResourceItem,
                   BtnAskForResource, AskForResourceText)

private:
    void OnAwake() override;
    void Updated() override;

    void AddPlayers();
    void AddResources();
    void UpdateFocusedResource() const;
    void UpdateButtonState() const;

    std::string _targetKey = "ink";
    int _count = 0;
    Beat _updates;
};
