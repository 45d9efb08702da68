#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/task/event.h"
#include "engine/ui/layout/grid_layout_group.h"
#include "view/ui/framework/adaptation/adapt_manager.h"

// Each adapter in this file has one configuration for landscape and one for portrait.

struct RectTransformAdaptConfig {
    bool useIsActive = false, isActive = true;
    Vector2 anchorMin = {0.5f, 0.5f}, anchorMax = {0.5f, 0.5f}, sizeDelta;
    Vector3 localPosition;  // Ignored: `anchoredPosition` is applied instead.
    Vector3 anchoredPosition, localEulerAngles, localScale = {1, 1, 1};
    Vector2 pivot = {0.5f, 0.5f};
    RECORD(RectTransformAdaptConfig, useIsActive, isActive, anchorMin, anchorMax, sizeDelta, localPosition,
           anchoredPosition, localEulerAngles, localScale, pivot)
};

// Not used by the game yet.
class RectTransformAdapt : public AdaptBase<RectTransformAdaptConfig> {
    void ApplyConfig(const RectTransformAdaptConfig& config) override;
    void CopyProperty(RectTransformAdaptConfig& config) const override;
};

struct TransformAdaptConfig {
    bool updateApply = false;  // Applies the settings in the late update of every frame.
    bool isActive = true;
    Vector3 localPosition, localEulerAngles, localScale = {1, 1, 1};
    RECORD(TransformAdaptConfig, updateApply, isActive, localPosition, localEulerAngles, localScale)
};

// Not used by the game yet.
class TransformAdapt : public AdaptBase<TransformAdaptConfig> {
    void LateUpdated() override;
    void ApplyConfig(const TransformAdaptConfig& config) override;
    void CopyProperty(TransformAdaptConfig& config) const override;
};

struct GridLayoutGroupAdaptConfig {
    Edges padding;
    Vector2 cellSize = {100, 100}, spacing;
    GridLayoutGroup::Corner startCorner = {};
    Axis startAxis = {};
    Anchor childAlignment = {};
    GridLayoutGroup::Constraint constraint = {};
    int constraintCount = 2;
    RECORD(GridLayoutGroupAdaptConfig, padding, cellSize, spacing, startCorner, startAxis, childAlignment, constraint,
           constraintCount)
};

// Not used by the game yet.
class GridLayoutGroupAdapt : public AdaptBase<GridLayoutGroupAdaptConfig> {
    void ApplyConfig(const GridLayoutGroupAdaptConfig& config) override;
    void CopyProperty(GridLayoutGroupAdaptConfig& config) const override;
};

struct CanvasAdaptConfig {
    Vector2 referenceResolution = {1280, 720};
    std::optional<float> matchWidthOrHeight;
    RECORD(CanvasAdaptConfig, referenceResolution, matchWidthOrHeight)
};

// Not used by the game yet.
class CanvasAdapt : public AdaptBase<CanvasAdaptConfig> {
    void ApplyConfig(const CanvasAdaptConfig& config) override;
    void CopyProperty(CanvasAdaptConfig& config) const override;
};

struct ScrollRectConfig {
    bool vertical = false, horizontal = false;
    RECORD(ScrollRectConfig, vertical, horizontal)
};

// Not used by the game yet.
class ScrollRectAdapt : public AdaptBase<ScrollRectConfig> {
    void ApplyConfig(const ScrollRectConfig& config) override;
    void CopyProperty(ScrollRectConfig& config) const override;
};

struct CameraAdaptConfig {
    float orthographicSize = 0;
    RECORD(CameraAdaptConfig, orthographicSize)
};

// Not used by the game yet.
class CameraAdapt : public AdaptBase<CameraAdaptConfig> {
    void ApplyConfig(const CameraAdaptConfig& config) override;
    void CopyProperty(CameraAdaptConfig& config) const override;
};

struct AnimatorAdaptConfig {
    std::vector<std::string> animParams;  // Such as "int|speed|3". The other types are float, bool and trigger.
    std::string animName;
    RECORD(AnimatorAdaptConfig, animParams, animName)
};

// Not used by the game yet.
class AnimatorAdapt : public AdaptBase<AnimatorAdaptConfig> {
    void ApplyConfig(const AnimatorAdaptConfig& config) override;
};

struct CallbackAdaptConfig {
    std::string param;
    RECORD(CallbackAdaptConfig, param)
};

// Not used by the game yet.
class CallbackAdapt : public AdaptBase<CallbackAdaptConfig> {
public:
    Event<std::string> changeCallback;

    RECORD_OF_BASE(CallbackAdapt, AdaptBase, changeCallback)

private:
    void ApplyConfig(const CallbackAdaptConfig& config) override { changeCallback.Raise(config.param); }
};
