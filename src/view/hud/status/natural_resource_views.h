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

// Offers to clear a natural resource, and shows the gain and the cost.
class ResourceRemoveConfirmView : public UIViewBase {
public:
    Ref<Button> confirmBtn;
    Ref<Label> getCountText, costCountText;
    Ref<Image> getResIcon, costResIcon;
    Ref<Object> box;  // Holds all visible parts of the view.
    std::function<void(TileIndex index)> confirmCallback;

    void Init(TileIndex index, const ResourceKeyPair& gain, const ResourceKeyPair& cost);

    RECORD_OF_BASE(ResourceRemoveConfirmView, UIViewBase, confirmBtn, getCountText, costCountText, getResIcon,
                   costResIcon, box)

private:
    void OnStart() override;
    void HangOver(Vector3 tile);
};

// Describes the resource, person or enemy that the player has tapped, and closes after some seconds.
class NaturalResourceIntroView : public UIViewBase {
public:
    Ref<Label> titleText, descText, roastText;

    void InitByNrResourceConfig(const NrResourceConfig& config);
    void Init(std::string_view title, std::string_view description, std::string_view remark = {});

    // Places the view above the pointer, or below it if the view would cover the HUD.
    void PlaceOver(Vector2 pointer);

    RECORD_OF_BASE(NaturalResourceIntroView, UIViewBase, titleText, descText, roastText)

private:
    void OnStart() override;
};

// Offers to clear a resource. Does nothing while the player builds.
void ShowResRemoveConfirmView(Scope& scene, TileIndex index, const ResourceKeyPair& gain, const ResourceKeyPair& cost,
                              std::function<void(TileIndex index)> confirmCall);

// Describes a resource. Null while the player builds.
Ref<NaturalResourceIntroView> ShowNaturalResourceIntroPanel(Scope& scene, const NrResourceConfig& config);

// Describes the tapped resource, or offers to clear it if a worker can remove it. False if the tile is in the fog or
// has no resource.
bool OnClickNaturalResource(Scope& scene, TileIndex tile);
