/*
 * Builds a weather timeline by taps and exports it as JSON. Created collects the weathers, makes a
 * button for each and starts with one empty layer. A tap on a weather adds a block to the selected
 * layer, and a tap on a block removes it. Each layer exists twice, as a row on screen and as an
 * entry in `layers`, and the two must keep the same order, because positions on screen are used as
 * indices.
 */
#include "devtools/weather_editor_controller.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

#include "engine/base/log.h"
#include "engine/record/json.h"
#include "engine/screen/screen.h"
#include "engine/template/templates.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/input_field.h"
#include "sim/data/localization.h"
#include "view/render/weather/weather_base.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

constexpr std::string_view PauseKey = "empty";
constexpr int ShortestWeather = 10;
// A weather of 10 seconds is 44 units wide.
constexpr float UnitsPerSecond = 4.4f;  // How wide a weather is drawn. The shortest one is still wide enough to tap.

constexpr const char* BlockColors[] = {"kind_building", "kind_card", "kind_enemy",
                                       "kind_map",      "kind_hero", "kind_buff"};

// Reads the leading number, so "12s" gives 12. Text without one, or with one too large for an int,
// gives 0, which the caller raises to the shortest length.
int TypedNumber(const std::string& text) {
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

}  // namespace

void WeatherEditorController::Created() {
    FindWeathers();
    for (const std::string& key : weather_list) {
        Object& button = AddButton(key, *weather_holder, "tool_part_weather");
        // The lambda holds its own copy of the key.
        button.Get<Button>()->onClick.Listen(*this, [this, key] { OnWeatherBtnClicked(key); });
    }
    // Adds the first layer, which must exist before a weather can be tapped.
    OnClearBtnClicked();
}

void WeatherEditorController::FindWeathers() {
    auto& templates = GetScope().Need<Templates>();
    const auto& texts = GetScope().Need<Localization>();
    // Both lists must grow together, since one index is used for both. The pause comes first, at
    // index 0.
    weather_list = {std::string(PauseKey)};
    weather_name_list = {texts.Translate("空")};
    for (const std::string& name : templates.Names("Prefabs/Weather")) {
        const Ref<Object> weather = templates.Find(name);
        // Other templates under the same path are skipped.
        if (!weather || !weather->Get<WeatherBase>()) continue;
        weather_list.push_back(name);
        weather_name_list.push_back(texts.GetLocalizedStr("weather_name_" + name));
    }
}

// The key must be in weather_list, because its index also picks the name. Colours repeat after
// six: index 6 gets the colour of index 0.
Object& WeatherEditorController::AddButton(const std::string& key, Object& holder, const char* base) {
    const int index = FindWeatherIndexByKey(key);
    Object& button = *GetScope().Need<Templates>().Instantiate(base, holder);
    button.name = key;
    button.Get<Image>()->SetThemeColor(BlockColors[size_t(index) % std::size(BlockColors)]);
    button.GetWithin<Label>()->SetText(weather_name_list[size_t(index)]);
    return button;
}

// Returns the size of the list if the key is unknown.
int WeatherEditorController::FindWeatherIndexByKey(std::string_view key) const {
    return int(std::ranges::find(weather_list, key) - weather_list.begin());
}

void WeatherEditorController::OnAddLayerBtnClick() {
    // Taken before the row is added, so the first row gets 0, the index of its entry in `layers`.
    const int layer = weather_editor_holder->ChildCount();
    Object& row = *GetScope().Need<Templates>().Instantiate("tool_part_weather_layer", *weather_editor_holder);
    row.FindWithin("select/label")->Get<Label>()->SetText(fmt::format("{}", layer));
    row.FindWithin("select")->Get<Button>()->onClick.Listen(*this, [this, layer] { SelectLayer(layer); });
    layers.emplace_back();
    // The selection stays where it was. The call sets the mark on the new row to match.
    SelectLayer(currentSelectedLayer);
}

void WeatherEditorController::SelectLayer(int layer) {
    currentSelectedLayer = layer;
    for (const Ref<Object>& row : weather_editor_holder->Children())
        row->FindWithin("select/chosen")->SetActive(row->SiblingIndex() == layer);
}

void WeatherEditorController::OnWeatherBtnClicked(const std::string& key) {
    if (FindWeatherIndexByKey(key) == int(weather_list.size())) return;
    const int layer = currentSelectedLayer;
    const int length = std::max({TypedNumber(input_text->Text()), ShortestWeather, min_weather_length});
    const Ref<Object> blocks = weather_editor_holder->Child(layer)->FindWithin("viewport/content");
    const Ref<Object> block = AddButton(key, *blocks, "tool_part_weather_block");
    RectTransform::Of(*block).SetSize({float(length) * UnitsPerSecond, RectTransform::Of(*block).Size().y});
    block->FindWithin("seconds")->Get<Label>()->SetText(fmt::format("{}", length));
    block->Get<Button>()->onClick.Listen(*this, [this, layer, block] {
        auto& weathers = layers[size_t(layer)];
        // The position is looked up at the time of the tap, because removing earlier blocks shifts
        // it. This must come before the block is destroyed.
        weathers.erase(weathers.begin() + block->SiblingIndex());
        block->DestroyNow();
        ShowTotalTime();
    });
    layers[size_t(layer)].push_back({key, length});
    ShowTotalTime();
}

// Layers run side by side, so the longest one counts: layers of 10 + 20 and 15 seconds give 30.
void WeatherEditorController::ShowTotalTime() {
    int longest = 0;
    for (const auto& layer : layers) {
        int total = 0;
        for (const WeatherConfigEditor& weather : layer) total += weather.duration;
        longest = std::max(longest, total);
    }
    totalTimeText->SetText(GetScope().Need<Localization>().Translate("总时长：") + fmt::format("{}", longest));
}

void WeatherEditorController::OnExportBtnClicked() {
    std::vector<WeatherConfigEditor> weathers;
    for (const auto& layer : layers) {
        int start = 0;
        for (const auto& [key, duration, unused] : layer) {
            // A pause is not exported but still moves the start of what follows. After a pause of
            // 10 seconds, the next weather starts at 10.
            if (key != PauseKey) weathers.push_back({key, duration, start});
            start += duration;
        }
    }
    const std::string json = WriteJson(weathers);
    GetScope().Need<Screen>().SetClipboard(json);
    LogInfo("{}", json);
    HintView::ShowHint(GetScope(), "已复制到剪贴板");
}

// Empties the data and the rows together before adding a layer, because the new row takes its
// number from the count of rows.
void WeatherEditorController::OnClearBtnClicked() {
    layers.clear();
    weather_editor_holder->DestroyChildren();
    currentSelectedLayer = 0;
    OnAddLayerBtnClick();
    ShowTotalTime();
}
