#pragma once

#include "view/ui/framework/screens/eui_base_view.h"

struct TreasureBoxConfig;

// How likely the cards of each quality are, box by box.
class BoxRatioView : public EUIBaseView {
public:
    Ref<Object> qualities, boxes;  // The column titles and the rows of the table.

    RECORD_OF_BASE(BoxRatioView, EUIBaseView, qualities, boxes)

private:
    void OnAwake() override;
    void AddBox(const TreasureBoxConfig& box) const;
    bool IsInAnyBox(int quality) const;
    void HideQuality(int quality) const;
};
