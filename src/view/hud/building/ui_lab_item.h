#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"

struct LabItemConfig;

// Not used by the game yet. A card for a discovery and the buildings that it permits.
class UILabItem : public Component {
public:
    Ref<Label> titleText, descText, introText;
    Ref<Object> selectImg;
    Ref<Button> button;

    // Scales relative to the font size, and colours of the theme.
    float levelTextScale = 0.8f, roastTextScale = 0.9f;
    std::string levelTextColor = "ink_soft", roastTextColor = "ink_soft";

    void SetData(const LabItemConfig& config);
    void SetSelected(bool selected) { selectImg->SetActive(selected); }
    void AddClickCallBack(std::function<void()> callback) { button->onClick.Listen(*this, std::move(callback)); }

    RECORD(UILabItem, titleText, descText, introText, selectImg, button, levelTextScale, roastTextScale, levelTextColor,
           roastTextColor)

private:
    std::string GetLabDescByConfig(const LabItemConfig& config, float fontSize) const;
    std::string GetLabIntroByConfig(const LabItemConfig& config) const;
    std::string BuildingWithLevel(const std::string& key, float fontSize) const;
    std::string Lessened(std::string_view text, float size, const std::string& color) const;
};
