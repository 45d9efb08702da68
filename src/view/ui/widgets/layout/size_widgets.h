#pragma once

#include <optional>
#include <string>

#include "engine/ui/core/rect_transform.h"

class Label;

// Not used by the game yet.
// Sizes its element by the text of the first label within it.
class ContentFitterText : public Component {
public:
    bool isFitterWidth = true, isFitterHeight = true;
    Vector2 padding;

    void Init();
    // By default, fits this object's element to the first label within it.
    void Refresh(Ref<RectTransform> source = {}, Ref<Label> text = {});

    RECORD(ContentFitterText, isFitterWidth, isFitterHeight, padding)

private:
    void Started() override { Init(); }
    void LateUpdated() override;

    Ref<Label> _text;
    std::optional<std::string> _lastText;
};

// Not used by the game yet. Sizes its element relative to the screen, up to a limit.
// A percentage of 1 is the whole screen; 0 leaves that side unchanged.
class PanelAdaptiveSize : public Component {
public:
    float widthPercentage = 0, maxWidth = 0, heightPercentage = 0, maxHeight = 0;

    RECORD(PanelAdaptiveSize, widthPercentage, maxWidth, heightPercentage, maxHeight)

private:
    void Created() override { Adapt(); }
    void LateUpdated() override { Adapt(); }
    void Adapt();
};

// Not used by the game yet.
// Gives its element the size of another one.
class UISizeSynchronizer : public Component {
public:
    Ref<RectTransform> target;

    void Synchronize();

    RECORD(UISizeSynchronizer, target)

private:
    void LateUpdated() override;
};

// Not used by the game yet. Scales its element to fit into the screen within margins.
class PanelScaler : public Component {
public:
    float upSpaceRatio = 0.1f, downSpaceRatio = 0.1f, leftSpaceRatio = 0.1f, rightSpaceRatio = 0.1f;

    RECORD(PanelScaler, upSpaceRatio, downSpaceRatio, leftSpaceRatio, rightSpaceRatio)

private:
    void LateUpdated() override;

    Vector2 _lastUpdateSize;
};
