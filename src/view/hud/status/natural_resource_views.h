#pragma once

#include <functional>
#include <string_view>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "sim/core/resource_pair.h"
#include "sim/math/vectord.h"
#include "view/ui/framework/screens/ui_view_base.h"

struct NrResourceConfig;

// Beside a natural resource that can be cleared away: what that brings and costs, and a button for it.
class ResourceRemoveConfirmView : public UIViewBase {
public:
    Ref<Button> confirmBtn;
    Ref<Label> getCountText, costCountText;
    Ref<Image> getResIcon, costResIcon;
    Ref<Object> box;  // All of it that is seen.
    std::function<void(TileIndex index)> confirmCallback;

    void Init(TileIndex index, const ResourceKeyPair& gain, const ResourceKeyPair& cost);

    RECORD_OF_BASE(ResourceRemoveConfirmView, UIViewBase, confirmBtn, getCountText, costCountText, getResIcon,
                   costResIcon, box)

private:
    void OnStart() override;
    void HangOver(Vector3 tile);
};

// What grows or lies on a tile, and what it is good for, or who stands there. It goes by itself, when the view moves
// on, and at the next press, which is for what lies there.
class NaturalResourceIntroView : public UIViewBase {
public:
    Ref<Label> titleText, descText, roastText;

    void InitByNrResourceConfig(const NrResourceConfig& config);
    void Init(std::string_view title, std::string_view description, std::string_view remark = {});

    // Over the pointer, or below it where that would cover the HUD. The second also keeps clear of the question.
    void PlaceOver(Vector2 pointer);
    void PlaceBeside(const ResourceRemoveConfirmView& question, Vector2 pointer);

    RECORD_OF_BASE(NaturalResourceIntroView, UIViewBase, titleText, descText, roastText)

private:
    void OnStart() override;
};

// Offers to clear a resource away, but not while the player builds: then it is null.
Ref<ResourceRemoveConfirmView> ShowResRemoveConfirmView(Scope& scene, TileIndex index, const ResourceKeyPair& gain,
                                                        const ResourceKeyPair& cost,
                                                        std::function<void(TileIndex index)> confirmCall);

// Describes what lies on a tile, but not while the player builds: then it is null.
Ref<NaturalResourceIntroView> ShowNaturalResourceIntroPanel(Scope& scene, const NrResourceConfig& config);

// A tap on the land: what grows or lies there is described, and its clearing is offered where that is possible. False
// where there is nothing.
bool OnClickNaturalResource(Scope& scene, TileIndex tile);
