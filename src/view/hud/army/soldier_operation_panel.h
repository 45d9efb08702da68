#pragma once

#include <optional>

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "sim/math/vectord.h"
#include "view/ui/framework/screens/panel_base.h"
#include "view/ui/widgets/basic/progress_bar.h"

struct SoldierDao;
struct SoldierGroupDao;

// Not used by the game yet.
class SoldierOperationPanel : public PanelBase {
public:
    static constexpr int AllSoldiers = -1;

    Ref<Image> soldierIcon;
    Ref<Label> groupInfoText, levelText;
    Ref<Object> levelHolder;
    Ref<Graphic> moveBtn, forceMoveBtn;
    Ref<ProgressBar> hpBar;

    void InitWithGroupId(int groupId);

    // The last tile of the map over which one of the two buttons was dragged.
    std::optional<TileIndex> LastDragIndex() const { return _lastDragIndex; }

    RECORD_OF_BASE(SoldierOperationPanel, PanelBase, soldierIcon, groupInfoText, levelText, levelHolder, moveBtn,
                   forceMoveBtn, hpBar)

private:
    void OnAwake() override;
    void OnStart() override;
    void OnParentDestroy() override { SetSoldiersSelected(false); }

    const SoldierGroupDao* Group() const;
    std::vector<const SoldierDao*> LivingSoldiers() const;
    void ShowLevel();
    float Health() const;
    void ShowHealth();
    void SetSoldiersSelected(bool selected);
    void OnPointerDrag(Vector2 pixel);

    int _groupId = AllSoldiers;
    std::optional<TileIndex> _lastDragIndex;
};

void ShowSoldierGroupOperationPanel(Scope& scene, int groupId);
