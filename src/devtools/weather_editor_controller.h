#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/object/object.h"
#include "engine/record/record.h"

class InputField;
class Label;

// A weather in a row of weather_config.json.
struct WeatherConfigEditor {
    std::string key;
    int duration = 0;
    int start_time = 0;  // Set by the export.
    RECORD(WeatherConfigEditor, key, duration, start_time)
};

// An editor for an environment's weathers.
class WeatherEditorController : public Component {
public:
    Ref<Object> weather_holder;
    Ref<Object> weather_editor_holder;
    Ref<InputField> input_text;  // The next block's length in seconds.
    Ref<Label> totalTimeText;
    int min_weather_length = 10;

    // Keys and names of the weathers. A key is a template's name, or "empty" for a pause.
    std::vector<std::string> weather_list, weather_name_list;
    std::vector<std::vector<WeatherConfigEditor>> layers;
    int currentSelectedLayer = 0;  // The layer to which the next block is added.

    void OnAddLayerBtnClick();
    void SelectLayer(int layer);
    void OnWeatherBtnClicked(const std::string& key);
    int FindWeatherIndexByKey(std::string_view key) const;  // The list's length if unknown.

    // Copies the weathers to the clipboard as JSON.
    void OnExportBtnClicked();
    void OnClearBtnClicked();

    RECORD(WeatherEditorController, weather_holder, weather_editor_holder, input_text, totalTimeText,
           min_weather_length)
    HANDLERS(WeatherEditorController, OnAddLayerBtnClick, OnExportBtnClicked, OnClearBtnClicked)

private:
    void Created() override;
    void FindWeathers();
    Object& AddButton(const std::string& key, Object& holder, const char* base);
    void ShowTotalTime();
};
