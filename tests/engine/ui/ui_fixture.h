#pragma once

#include <gtest/gtest.h>

#include <map>
#include <string>

#include "engine/app/engine_components.h"
#include "engine/app/played_app.h"
#include "engine/files/files.h"
#include "engine/template/templates.h"
#include "engine/ui/core/canvas.h"

// An app with the packed theme, sprites and templates, and an empty canvas of 1280 × 720 units. Templates can use only
// the engine's components, unless `start` registers more.
//
//     Show(R"({"name": "ok", "base": "kit_button"})");
//     Tap("ok");
class UiFixture : public testing::Test, public PlayedApp {
public:
    explicit UiFixture(void (*start)(Scope& app) = StartEngine, std::unique_ptr<Screen> drawnOn = nullptr)
        : PlayedApp(std::move(drawnOn)) {
        app.Make<Templates>(app, [this](const std::string& path) { return Read(path); });
        start(app);
        canvas = app.Need<Scenes>().Root().AddChild("canvas")->Add<Canvas>();
    }

    static void StartEngine(Scope& app) { RegisterEngineComponents(app.Get<ComponentTypes>(), app.Get<Handlers>()); }

    // Adds a template, or replaces a packed one.
    void Describe(const std::string& name, std::string json) {
        _described[name] = std::move(json);
        app.Need<Templates>().ReadIndex();
    }

    // Adds an object with this description to the canvas. Show also runs a frame.
    Object& Make(std::string json) {
        const std::string name = "made_" + std::to_string(_described.size());
        Describe(name, std::move(json));
        return *app.Need<Templates>().Instantiate(name, canvas->GetObject());
    }
    Object& Show(std::string json) {
        Object& made = Make(std::move(json));
        Frame();
        return made;
    }

    Ref<Canvas> canvas;

private:
    std::optional<std::string> Read(const std::string& path) const {
        if (path.starts_with("Test/")) return _described.at(std::filesystem::path(path).stem());
        std::optional<std::string> text = ReadFile(PackedDataFolder() / path);
        if (!text || path != "prefab_paths.json") return text;
        for (const auto& [name, json] : _described) {
            if (const size_t packed = text->find("\"" + name + "\""); packed != std::string::npos)
                text->replace(packed + 1, name.size(), "replaced_" + name);
            text->insert(text->find('[') + 1, R"({"FileName": ")" + name + R"(", "Path": "Test"},)");
        }
        return text;
    }

    std::map<std::string, std::string> _described;
};
