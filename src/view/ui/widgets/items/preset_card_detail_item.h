#pragma once

#include <string>
#include <string_view>

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

// One value of a unit, a building or a card.
class PresetCardDetailItem : public Component {
public:
    enum class ItemType { Attribute, ResCost, ResProvide, ResStorage };

    Ref<Image> imgIcon, imgBg;
    Ref<Label> textTitle, textContent;
    std::string attributeColor = "white", costColor = "white", provideColor = "white", storageColor = "white";

    // `key` names an attribute or a resource.
    void Init(std::string_view key, std::string_view content, ItemType type);
    void SetContent(std::string_view content) { textContent->SetText(content); }

    RECORD(PresetCardDetailItem, imgIcon, imgBg, textTitle, textContent, attributeColor, costColor, provideColor,
           storageColor)

private:
    void Created() override;
};
