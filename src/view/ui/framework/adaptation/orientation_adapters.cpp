/*
 * Moves settings between a component and the configuration of one orientation. ApplyConfig writes
 * a configuration to the object, and CopyProperty, where an adapter has one, reads the object's
 * present state back into a configuration. Both are private overrides, reached through AdaptBase.
 * AnimatorAdapt differs: it turns text entries into calls on a UIAnimator, so it has no state to
 * read back.
 */
#include "view/ui/framework/adaptation/orientation_adapters.h"

#include "engine/base/log.h"
#include "engine/draw/camera.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "engine/ui/controls/scroll_rect.h"
#include "engine/ui/core/canvas.h"
#include "view/ui/framework/animation/ui_animator.h"

namespace {

void SetAnimatorParameter(UIAnimator& animator, std::string_view entry) {
    std::vector<std::string_view> pieces = Miscs::Split(entry, '|');
    // Fills missing pieces with empty ones, so "trigger|open" needs no value, and drops pieces
    // after the third.
    pieces.resize(3);
    // Type and value ignore case, but the name keeps its own: "Bool|Open|TRUE" sets the flag
    // "Open" to true.
    const std::string type = Miscs::ToLower(pieces[0]), name(pieces[1]), value = Miscs::ToLower(pieces[2]);
    int whole = 0;
    float number = 0;
    if (type == "trigger") return animator.Play(name);
    if (type == "int" && TypeParse::TryParse(value, whole)) return animator.SetNumber(name, whole);
    if (type == "float" && TypeParse::TryParse(value, number)) return animator.SetNumber(name, number);
    if (type == "bool" && (value == "true" || value == "false")) return animator.SetFlag(name, value == "true");
    // A known type gets here only if its value didn't parse, as in "bool|open|1". An unknown type
    // falls through to the error below.
    if (type == "int" || type == "float" || type == "bool")
        return LogError("The parameter {} has no such value", entry);
    LogError("不支持的类型：{}", pieces[0]);
}

}  // namespace

void RectTransformAdapt::ApplyConfig(const RectTransformAdaptConfig& config) {
    RectTransform& element = RectTransform::Of(GetObject());
    // Without useIsActive the object stays as visible as it was, whatever isActive says.
    if (config.useIsActive) GetObject().SetActive(config.isActive);
    element.SetAnchors({config.anchorMin, config.anchorMax});
    element.SetSizeDelta(config.sizeDelta);
    element.SetAnchoredPosition({config.anchoredPosition.x, config.anchoredPosition.y});
    GetObject().SetLocalRotation(Quaternion::FromEuler(config.localEulerAngles));
    GetObject().SetLocalScale(config.localScale);
    element.SetPivot(config.pivot);
}

// Leaves useIsActive as it was, because it is a choice about the configuration and can't be read
// from the object.
void RectTransformAdapt::CopyProperty(RectTransformAdaptConfig& config) const {
    const RectTransform& element = RectTransform::Of(GetObject());
    config.isActive = GetObject().IsActiveItself();
    config.anchorMin = element.GetAnchors().min;
    config.anchorMax = element.GetAnchors().max;
    config.sizeDelta = element.SizeDelta();
    config.localPosition = GetObject().LocalPosition();
    config.anchoredPosition = {element.AnchoredPosition().x, element.AnchoredPosition().y, 0};
    config.localEulerAngles = GetObject().LocalRotation().Euler();
    config.localScale = GetObject().LocalScale();
    config.pivot = element.Pivot();
}

void TransformAdapt::LateUpdated() {
    // updateApply belongs to the configuration, so one orientation can reapply its settings each
    // frame while the other applies them only on a change. The first test covers having no current
    // configuration.
    if (CurrentConfig() && CurrentConfig()->updateApply) OnChange();
}

void TransformAdapt::ApplyConfig(const TransformAdaptConfig& config) {
    // Has no switch like RectTransformAdapt's useIsActive: a configuration with isActive false
    // hides the object.
    GetObject().SetActive(config.isActive);
    GetObject().SetLocalPosition(config.localPosition);
    GetObject().SetLocalRotation(Quaternion::FromEuler(config.localEulerAngles));
    GetObject().SetLocalScale(config.localScale);
}

void TransformAdapt::CopyProperty(TransformAdaptConfig& config) const {
    config.isActive = GetObject().IsActiveItself();
    config.localPosition = GetObject().LocalPosition();
    config.localEulerAngles = GetObject().LocalRotation().Euler();
    config.localScale = GetObject().LocalScale();
}

void GridLayoutGroupAdapt::ApplyConfig(const GridLayoutGroupAdaptConfig& config) {
    GridLayoutGroup& grid = *GetObject().Get<GridLayoutGroup>();
    grid.SetPadding(config.padding);
    grid.SetCellSize(config.cellSize);
    grid.SetSpacing(config.spacing);
    grid.SetStartCorner(config.startCorner);
    grid.SetStartAxis(config.startAxis);
    grid.SetChildAlignment(config.childAlignment);
    grid.SetConstraint(config.constraint);
    grid.SetConstraintCount(config.constraintCount);
}

void GridLayoutGroupAdapt::CopyProperty(GridLayoutGroupAdaptConfig& config) const {
    const GridLayoutGroup& grid = *GetObject().Get<GridLayoutGroup>();
    // The values must follow the order in which GridLayoutGroupAdaptConfig declares its fields, as
    // they are matched by position.
    config = {grid.Padding(),   grid.CellSize(),       grid.Spacing(),       grid.StartCorner(),
              grid.StartAxis(), grid.ChildAlignment(), grid.GetConstraint(), grid.ConstraintCount()};
}

void CanvasAdapt::ApplyConfig(const CanvasAdaptConfig& config) {
    Canvas& canvas = *GetObject().Get<Canvas>();
    canvas.SetReferenceResolution(config.referenceResolution);
    // The optional match is passed on as it is, so an empty one reaches the canvas as empty and
    // not as 0.
    canvas.SetMatchWidthOrHeight(config.matchWidthOrHeight);
}

void CanvasAdapt::CopyProperty(CanvasAdaptConfig& config) const {
    const Canvas& canvas = *GetObject().Get<Canvas>();
    config = {canvas.ReferenceResolution(), canvas.MatchWidthOrHeight()};
}

void ScrollRectAdapt::ApplyConfig(const ScrollRectConfig& config) {
    ScrollRect& scroll = *GetObject().Get<ScrollRect>();
    scroll.vertical = config.vertical;
    scroll.horizontal = config.horizontal;
}

void ScrollRectAdapt::CopyProperty(ScrollRectConfig& config) const {
    const ScrollRect& scroll = *GetObject().Get<ScrollRect>();
    // Vertical comes first, as in the struct. Both are bools, so a swap would compile unnoticed.
    config = {scroll.vertical, scroll.horizontal};
}

void CameraAdapt::ApplyConfig(const CameraAdaptConfig& config) {
    // This is the camera of the scope, not a component of this object, so adapters that share a
    // scope write to the same camera.
    GetScope().Get<Camera>().orthographicSize = config.orthographicSize;
}

void CameraAdapt::CopyProperty(CameraAdaptConfig& config) const {
    config.orthographicSize = GetScope().Get<Camera>().orthographicSize;
}

void AnimatorAdapt::ApplyConfig(const AnimatorAdaptConfig& config) {
    UIAnimator& animator = *GetObject().Get<UIAnimator>();
    // Entries run in their listed order and before animName, so the numbers and flags are set by
    // the time that animation is played.
    for (const std::string& entry : config.animParams) SetAnimatorParameter(animator, entry);
    if (!config.animName.empty()) animator.Play(config.animName);
}
