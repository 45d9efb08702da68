#include <fmt/format.h>

#include <cmath>
#include <cstdio>
#include <map>
#include <stdexcept>

#include "engine/program/program.h"
#include "engine/screen/picture_file.h"
#include "screen_sheet/screen_checks.h"
#include "screen_sheet/screen_stage.h"
#include "sim/data/localization.h"

namespace {

constexpr std::string_view Usage =
    R"(screen_sheet: draws screens over a town with sample data, and reports what does not fit
  PICTURE           the PNG file to write
  [KEY...]          the templates to draw; by default all screens. mail_panel:empty is a template in a special state.
                    MenuScene is the menu. @BUTTON presses a button of the match or the menu
  --player WHO      the account that the menu shows: new, rich (default), veteran or none
  --room MODE       shows a town in a match of several players: cooperation or battle
  --language en|zh  en by default
  --size WxH        the size of each screen; 1280x720 by default)";

constexpr int WidestSheet = 3840, TownSeconds = 120;

// Pictures of one size in rows, from the upper left corner. Shrinks them if the sheet would be too wide.
class ContactSheet {
public:
    ContactSheet(int count, int width, int height)
        : _columns(int(std::ceil(std::sqrt(count)))),
          _shrink((_columns * width + WidestSheet - 1) / WidestSheet),
          _sheet(_columns * (width / _shrink), (count + _columns - 1) / _columns * (height / _shrink)) {}

    void Add(const Texture& picture) {
        const int width = picture.Width() / _shrink, height = picture.Height() / _shrink;
        const int left = _count % _columns * width, bottom = _sheet.Height() - (_count / _columns + 1) * height;
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) _sheet.SetPixel(left + x, bottom + y, MeanAt(picture, x, y));
        }
        ++_count;
    }

    const Texture& Picture() const { return _sheet; }

private:
    Color MeanAt(const Texture& picture, int x, int y) const {
        Color mean;
        for (int i = 0; i < _shrink * _shrink; ++i)
            mean = Lerp(mean, picture.Pixel(x * _shrink + i % _shrink, y * _shrink + i / _shrink), 1.0f / (i + 1));
        return {mean.r, mean.g, mean.b, 1};
    }

    const int _columns, _shrink;
    Texture _sheet;
    int _count = 0;
};

std::unique_ptr<Screen> OpenScreenOf(const std::string& size) {
    int width = 0, height = 0;
    char more = 0;
    if (std::sscanf(size.c_str(), "%4dx%4d%c", &width, &height, &more) != 2 || std::min(width, height) < 100 ||
        std::max(width, height) > 4096)
        throw std::invalid_argument("--size: two numbers from 100 to 4096, as in 1920x1080");
    auto screen = OpenOffScreen(width, height);
    if (!screen) throw std::runtime_error("nothing to draw on");
    return screen;
}

SamplePlayer PlayerOf(const std::string& who) {
    const std::map<std::string, SamplePlayer> players = {{"new", SamplePlayer::New},
                                                         {"rich", SamplePlayer::Rich},
                                                         {"veteran", SamplePlayer::Veteran},
                                                         {"none", SamplePlayer::None}};
    const auto player = players.find(who);
    if (player == players.end()) throw std::invalid_argument("--player: new, rich, veteran or none");
    return player->second;
}

GameMode ModeOf(const std::string& room) {
    if (room.empty()) return GameMode::Alone;
    if (room != "cooperation" && room != "battle") throw std::invalid_argument("--room: cooperation or battle");
    return room == "battle" ? GameMode::Battle : GameMode::Cooperation;
}

int Run(const Options& options) {
    const std::string language = options.Text("--language", "en");
    if (language != "en" && language != "zh") throw std::invalid_argument("--language: en or zh");
    const auto screen = OpenScreenOf(options.Text("--size", "1280x720"));
    ScreenStage stage(*screen, language == "zh" ? Localization::Chinese : Localization::English,
                      {.player = PlayerOf(options.Text("--player", "rich")),
                       .townSeconds = TownSeconds,
                       .mode = ModeOf(options.Text("--room", ""))});
    if (options.FurtherArguments().empty()) stage.StopTown();

    const std::vector<std::string> keys =
        options.FurtherArguments().empty() ? stage.ScreenKeys() : options.FurtherArguments();
    ContactSheet sheet(int(keys.size()), screen->Width(), screen->Height());
    for (const std::string& key : keys) {
        fmt::print("{}\n", key);
        Object& shown = key.starts_with('@') ? stage.Press(key.substr(1)) : stage.Show(key);
        for (const std::string& flaw : FlawsOf(shown)) fmt::print("  {}\n", flaw);
        sheet.Add(stage.Picture());
    }
    return SavePng(sheet.Picture(), options.Text("PICTURE")) ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) { return RunProgram(Usage, count, arguments, Run, LogLevel::Warning); }
