#pragma once

#include "engine/record/math_json.h"
#include "view/ui/framework/adaptation/screen_adapt_manager.h"

// An adapter with a configuration for each of the two layouts.
template <typename Config>
class ScreenAdapter : public ScreenAdaptBase {
public:
    Config mobileConfig, padConfig;

    void SetMobileLayout() final { SetLayout(mobileConfig); }
    void SetPadLayout() final { SetLayout(padConfig); }

    RECORD(ScreenAdapter, mobileConfig, padConfig)

private:
    virtual void SetLayout(const Config& config) = 0;
};

struct ScreenAdaptScalerConfig {
    Vector3 localScale;  // Zero changes nothing.
    RECORD(ScreenAdaptScalerConfig, localScale)
};

// Not used by the game yet.
class ScreenAdaptScaler : public ScreenAdapter<ScreenAdaptScalerConfig> {
public:
    using Config = ScreenAdaptScalerConfig;

private:
    void CaptureMobileConfig() override;
    void SetLayout(const Config& config) override;
};

struct ScreenAdaptRectConfig {
    Vector2 anchoredPosition, sizeDelta;
    RECORD(ScreenAdaptRectConfig, anchoredPosition, sizeDelta)
};

// Not used by the game yet.
class ScreenAdaptRectTransform : public ScreenAdapter<ScreenAdaptRectConfig> {
public:
    using Config = ScreenAdaptRectConfig;

    bool useAnchoredPosition = false, useSizeDelta = false;

    RECORD_OF_BASE(ScreenAdaptRectTransform, ScreenAdapter, useAnchoredPosition, useSizeDelta)

private:
    void CaptureMobileConfig() override;
    void SetLayout(const Config& config) override;
};

struct ScreenAdaptGridConfig {
    Vector2 cellSize, spacing;
    int constraintCount = 0;
    RECORD(ScreenAdaptGridConfig, cellSize, spacing, constraintCount)
};

// Not used by the game yet.
class ScreenAdaptGridLayoutGroup : public ScreenAdapter<ScreenAdaptGridConfig> {
public:
    using Config = ScreenAdaptGridConfig;

    bool useCellSize = false, useSpacing = false, useConstraintCount = false, needRebuildParent = false;

    RECORD_OF_BASE(ScreenAdaptGridLayoutGroup, ScreenAdapter, useCellSize, useSpacing, useConstraintCount,
                   needRebuildParent)

private:
    void SetLayout(const Config& config) override;
};

// Not used by the game yet. Marks the sides where an element avoids a display's cut-out.
class NotchAdaptationUI : public Component {
public:
    bool adaptToLeft = true, adaptToRight = true;

    RECORD(NotchAdaptationUI, adaptToLeft, adaptToRight)
};
