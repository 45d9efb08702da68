#pragma once

#include <functional>
#include <vector>

#include "engine/ui/core/image.h"
#include "meta/roads/kept_run.h"
#include "online/player/assets/item_data.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/cards/card_grid_component.h"
#include "view/ui/widgets/tabs/docker_button_group.h"

struct HeroConfig;

enum class SummaryFrom { NewGame, ContinueGame };

struct NewRun {
    std::vector<ItemData> advices;
    std::function<void()> start, back;  // `back` reopens AdviceSelectPanel. Null if it was not shown.
};

// Sums up a new run, or a saved run that the player wants to continue. Not used by the game yet.
class SummaryPanel : public EUIBasePanel {
public:
    Ref<Image> leaderImage;
    Ref<Label> infoTextLeft, infoTextRight;
    Ref<Object> cardRoot, adviceRoot, adviceContentHolder, buttonHolder, backButton;
    Ref<CardGridComponent> cardContentHolder;

    void Init(SummaryFrom from, NewRun run = {});

    // `keptRun` is null for a new run, and until the kept run has been read.
    void InitInfo(const SummaryModelDao* keptRun);

    void OnClickStartGame();
    void OnClickBack();

    RECORD_OF_BASE(SummaryPanel, EUIBasePanel, leaderImage, infoTextLeft, infoTextRight, cardRoot, adviceRoot,
                   adviceContentHolder, buttonHolder, backButton, cardContentHolder)
    HANDLERS(SummaryPanel, OnClickStartGame, OnClickBack)

private:
    void OnAwake() override;
    void OnDockerIndexChange(int tab);
    Task<> FindRun();
    Task<> StartNewRun();
    void ShowLeader(const HeroConfig& hero);
    void ShowAdvices();

    SummaryFrom _summaryFrom = SummaryFrom::NewGame;
    NewRun _newRun;
    KeptRun _keptRun;
    DockerButtonGroup _tabs;
};
