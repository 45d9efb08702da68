/*
 * Applies a phone or pad configuration to an element's scale, rectangle or grid. The scaler and
 * the rectangle first capture their phone values from the element, while the grid takes both
 * configurations as they were set.
 */
#include "view/ui/framework/adaptation/screen_adapters.h"

#include "engine/ui/layout/grid_layout_group.h"

void ScreenAdaptScaler::CaptureMobileConfig() { mobileConfig.localScale = GetObject().LocalScale(); }

void ScreenAdaptScaler::SetLayout(const Config& config) {
    // Compares the squared length, so a scale shorter than about 0.00001 counts as zero.
    if (Dot(config.localScale, config.localScale) >= 1e-10f) GetObject().SetLocalScale(config.localScale);
}

void ScreenAdaptRectTransform::CaptureMobileConfig() {
    const RectTransform& element = RectTransform::Of(GetObject());
    mobileConfig = {element.AnchoredPosition(), element.SizeDelta()};
}

void ScreenAdaptRectTransform::SetLayout(const Config& config) {
    RectTransform& element = RectTransform::Of(GetObject());
    if (useAnchoredPosition) element.SetAnchoredPosition(config.anchoredPosition);
    if (useSizeDelta) element.SetSizeDelta(config.sizeDelta);
    element.RebuildLayoutNow();
}

void ScreenAdaptGridLayoutGroup::SetLayout(const Config& config) {
    GridLayoutGroup& grid = *GetObject().Get<GridLayoutGroup>();
    if (useCellSize) grid.SetCellSize(config.cellSize);
    if (useSpacing) grid.SetSpacing(config.spacing);
    if (useConstraintCount) grid.SetConstraintCount(config.constraintCount);
    RectTransform* parent = grid.GetRectTransform().Parent();
    // Runs after the new sizes are set, so that the parent arranges its children by them.
    if (needRebuildParent && parent) parent->RebuildLayoutNow();
}
