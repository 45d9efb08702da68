#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/object/object.h"
#include "engine/record/record.h"

class InputField;
class Label;

// A weather as a row of weather_config.json has it.
struct WeatherConfigEditor {
    std::string key;
    int duration = 0;
    int start_time = 0;  // Known when it is exported.
    RECORD(WeatherConfigEditor, key, duration, start_time)
};

// Composes the weathers of an environment: blocks one after the other in layers, which all begin with the match.
class WeatherEditorController : public Component {
public:
    Ref<Object> weather_holder;         // The parent of the weathers' buttons,
    Ref<Object> weather_editor_holder;  // and that of the layers' rows.
    Ref<InputField> input_text;         // How long the next block lasts.
    Ref<Label> totalTimeText;
    int min_weather_length = 10;

    // Weathers are named by their templates; "empty" is a pause.
    std::vector<std::string> weather_list, weather_name_list;
    std::vector<std::vector<WeatherConfigEditor>> layers;
    int currentSelectedLayer = 0;  // Gets the next block.

    void OnAddLayerBtnClick();
    void SelectLayer(int layer);
    void OnWeatherBtnClicked(const std::string& key);
    int FindWeatherIndexByKey(std::string_view key) const;  // The list's length for an unknown one.

    // Into the clipboard and the log.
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
