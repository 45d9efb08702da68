#include "screen_sheet/screen_stage.h"

#include <algorithm>
#include <stdexcept>

#include "devtools/dev_tools.h"
#include "engine/draw/camera.h"
#include "engine/draw/surroundings.h"
#include "engine/screen/renderer.h"
#include "engine/template/templates.h"
#include "engine/ui/core/canvas.h"
#include "engine/ui/core/canvases.h"
#include "engine/ui/core/pointers.h"
#include "engine/ui/paint/painter.h"
#include "meta/meta_start.h"
#include "online/accounts/session/account_state_manager.h"
#include "online/accounts/session/account_texts.h"
#include "online/backend/services_start.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/services/service_settings.h"
#include "screen_sheet/screen_room.h"
#include "sim/match/match_view.h"
#include "view/scenes/match_runner.h"
#include "view/scenes/match_scene.h"
#include "view/scenes/view_start.h"
#include "view/settings/settings_util.h"
#include "view/texts/language_setting.h"
#include "view/ui/framework/adaptation/canvas_util.h"

namespace {

constexpr char TownScript[] = "scripts/town.txt";

bool IsBuildingBlock(const std::string& key) { return key.starts_with("kit_"); }

SampleList AllSamples() {
    SampleList all;
    for (SampleList folder :
         {AccountSamples(),     BattleCardSamples(), BondSamples(),     BossSamples(),     BoxSamples(),
          BuildingHudSamples(), CardsSamples(),      ChoiceSamples(),   DialogSamples(),   EndlessSamples(),
          EndSamples(),         HeroesSamples(),     HintSamples(),     LettersSamples(),  LevelsSamples(),
          MallSamples(),        MenuWidgetSamples(), PageSamples(),     PlacingSamples(),  PlayersSamples(),
          PaymentSamples(),     PrivacySamples(),    ProgressSamples(), RealNameSamples(), RewardSamples(),
          RoomHudSamples(),     RoomsSamples(),      SettingsSamples(), StartSamples(),    StatusSamples(),
          StorySamples(),       ToolSamples(),       WidgetsSamples(),  WindowSamples()})
        all.merge(folder);
    return all;
}

// Starts what the account windows need. The distribution "both" allows phone numbers and e-mail addresses.
void StartAccounts(Scope& app) {
    auto& distributions = app.Get<SdkConfigManager>();
    distributions.ChooseDistribution("both");
    app.Make<ServiceSettings>(ServiceSettings::ForEmbeddedServer("http://127.0.0.1:1"));
    StartPlatform(app);
    GameConfig& config = distributions.gameConfig();
    auto& core = app.Make<PandrelServiceCore>(app, app.Get<Accounts::Localization>().CurrentLanguage(), config);
    app.Make<AccountStateManager>(app, core, config);
}

}  // namespace

ScreenStage::ScreenStage(Screen& screen, std::string_view language, const Options& options)
    : _options(options), _samples(AllSamples()), _app({PackedDataFolder(), _kept.Path()}, screen, _time) {
    _app.Lend<WallClock>(_calendar);
    StartView(_app);
    StartMeta(_app);
    StartDevTools(_app);
    _app.Need<LanguageSetting>().Choose(language);
    StartAccounts(_app);
    SignInSample(_app, options.player);
    EnterMatch();
}

void ScreenStage::EnterMatch() {
    _options.mode == GameMode::Alone ? PlayAlone() : PlayInRoom();
    Run(1 + 3 * _options.townSeconds, 1 / 3.0);
}

void ScreenStage::PlayAlone() {
    if (_options.townSeconds > 0) _app.Get<NextDemonstration>().script = {Script(PackedDataFolder() / TownScript)};
    _app.Need<LoadingManager>().SetPreparedMatch({.setup = {.seed = 3}});
    _app.Need<Scenes>().Load(MatchSceneName);
}

void ScreenStage::PlayInRoom() {
    const Script script(PackedDataFolder() / "scripts/match.txt");
    const auto room = std::make_shared<SampleRoom>();
    _app.Need<LoadingManager>().SetPreparedMatch(
        {.setup = script.Prepare(SampleRoom::SetupFor(_options.mode)), .room = room});
    _app.Need<Scenes>().Load(MatchSceneName);
    Run(1, 0);
    Scope& scene = _app.Need<Scenes>().Root().GetScope();
    scene.Need<MatchView>().SetScripted(true);  // Keeps panels closed: the script makes the choices.
    room->Play(script, scene.Need<HostedMatch>().match);
}

std::vector<std::string> ScreenStage::AllKeys() const {
    std::vector<std::string> keys = _app.Need<Templates>().Names("Prefabs/UI");
    for (const auto& [key, fill] : _samples) {
        if (key.find(':') != key.npos) keys.emplace_back(key);
    }
    std::ranges::sort(keys);
    return keys;
}

std::vector<std::string> ScreenStage::ScreenKeys() const {
    std::vector<std::string> keys = AllKeys();
    std::erase_if(keys, IsBuildingBlock);
    return keys;
}

std::vector<std::string> ScreenStage::MenuKeys() const {
    std::vector<std::string> keys = AllKeys();
    std::erase_if(keys, [this](const std::string& key) { return !IsOfMenu(key.substr(0, key.find(':'))); });
    return keys;
}

Object& ScreenStage::Show(const std::string& key) {
    if (key == MenuSceneName) return ShowMenu();
    auto& templates = _app.Need<Templates>();
    const std::string name = key.substr(0, key.find(':'));
    const auto sample = _samples.find(key);
    if (!templates.Find(name) || (name != key && sample == _samples.end()))
        throw std::invalid_argument("there is no screen " + key);
    if (_app.Need<Scenes>().Name() == MenuSceneName) EnterMatch();
    if (_canvas) _canvas->DestroyNow();
    _canvas = _app.Need<Scenes>().Root().AddChild("stage");
    _canvas->Add<Canvas>()->SetSortingOrder(1000);
    const Ref<Object> holder = IsBuildingBlock(key) ? _canvas->AddChild("holder") : _canvas;
    if (holder != _canvas) RectTransform::Of(*holder).SetPlacement(Anchor::Center, {}, {800, 500});
    if (IsOfMenu(name)) templates.Instantiate("sample_hall", *_canvas);
    Object& screen = *templates.Instantiate(name, *holder);
    if (sample != _samples.end()) sample->second(screen);
    ChooseBestPicture();
    Run(8, 0.1);
    return *_canvas;
}

Object& ScreenStage::ShowMenu() {
    _canvas = {};
    _app.Need<Scenes>().Load(MenuSceneName);
    ChooseBestPicture();
    Run(20, 0.1);
    return CanvasUtil::GameCanvas(_app.Need<Scenes>().Root().GetScope())->GetObject();
}

Object& ScreenStage::Press(std::string_view path) {
    const Ref<Object> button = _app.Need<Scenes>().Find(path);
    if (!button) throw std::invalid_argument("there is no button " + std::string(path));
    Pointers::Execute(PointerEvent::Click, button, {});
    ChooseBestPicture();
    Run(8, 0.1);
    return CanvasUtil::GameCanvas(_app.Need<Scenes>().Root().GetScope())->GetObject();
}

bool ScreenStage::IsOfMenu(const std::string& name) const {
    return std::ranges::binary_search(_app.Need<Templates>().Names("Prefabs/UI/Menu"), name);
}

void ScreenStage::StopTown() {
    Scope& scene = _app.Need<Scenes>().Root().GetScope();
    DrawList list;
    scene.Need<EventBus>().Dispatch<ON_DRAW>(list);
    _app.Need<Renderer>().DrawScene(list, scene.Get<Camera>(), scene.Get<Surroundings>());
    _town = std::make_shared<const Texture>(_app.Need<Renderer>().Picture());
}

Texture ScreenStage::Picture() {
    if (_town) {
        const Vector2 size = {float(_town->Width()), float(_town->Height())};
        auto& painter = _app.Need<Painter>();
        painter.Begin(size);
        painter.Draw(*_town, {0, 0, size.x, size.y});
        _app.Need<Canvases>().Paint(painter);
        _app.Need<Renderer>().DrawInterface(painter.Quads());
    }
    return _app.Need<Renderer>().Picture();
}

// Restores the best picture. The game lowers its quality, because it takes our long frames for a slow machine.
void ScreenStage::ChooseBestPicture() {
    for (const std::string_view key : {SettingKeys::Quality, SettingKeys::Resolution})
        _app.Need<SettingsUtil>().Choose(key, "vh");
}

void ScreenStage::Run(int frames, double secondsEach) {
    for (int frame = 1; frame <= frames; ++frame) {
        _time.Advance(secondsEach);
        if (_town || frame < frames) _app.SkipPicture();  // Only the last frame is looked at.
        _app.RunFrame();
    }
}
