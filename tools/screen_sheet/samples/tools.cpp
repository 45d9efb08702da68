#include "devtools/real_name_debug.h"
#include "devtools/weather_editor_controller.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/text/input_field.h"
#include "screen_sheet/samples/sample_lists.h"

namespace {

void ComposeWeather(Object& screen) {
    auto& editor = *screen.Get<WeatherEditorController>();
    const auto add = [&editor](const char* key, const char* seconds) {
        editor.input_text->SetText(seconds);
        editor.OnWeatherBtnClicked(key);
    };
    add("empty", "150");
    add("rain", "110");
    add("empty", "70");
    add("mist", "80");
    add("rain", "20");
    editor.OnAddLayerBtnClick();
    editor.SelectLayer(1);
    add("empty", "320");
    add("tornado", "100");
    screen.FindWithin("look")->Get<Toggle>()->SetIsOn(true);
}

void OpenPanel(Object& screen) { screen.Get<RealNameDebug>()->isShowDebug = true; }

}  // namespace

SampleList ToolSamples() { return {{"tool_realname:open", OpenPanel}, {"tool_weather:composed", ComposeWeather}}; }
