#include "engine/object/scenes.h"

#include <utility>

#include "engine/base/absent_error.h"
#include "engine/base/guarded.h"

namespace {

std::unique_ptr<Scope> MakeSceneScope(Scope& app) {
    auto scene = std::make_unique<Scope>(&app);
    scene->Make<EventBus>();
    return scene;
}

}  // namespace

Scenes::Scenes(Scope& app)
    : _app(app), _scope(MakeSceneScope(app)), _root(MakeRoot("", *_scope)), _keptRoot(MakeRoot("", app)) {
    app.Get<Layers>();
}

void Scenes::Load(const std::string& name) {
    Prepare(name);
    Activate();
}

void Scenes::Prepare(const std::string& name) {
    if (!_descriptions.contains(name)) throw AbsentError("the scene " + name);
    _next = name;
    _held = true;
}

Ref<Object> Scenes::Find(std::string_view path) const {
    const Ref<Object> found = _root->FindWithin(path);
    return found ? found : _keptRoot->FindWithin(path);
}

void Scenes::Start() {
    if (!_next.empty() && !_held) Change();
    _lifeCycle.Start();
}

void Scenes::Change() {
    SceneLoadedArg loaded = {std::exchange(_next, {})};
    Clear(loaded.name);
    _root->SetActive(false);
    Guarded("The scene " + loaded.name + " is incomplete", [&] { _descriptions[loaded.name](*_root); });
    _root->SetActive(true);
    _app.Get<EventBus>().Dispatch<ON_SCENE_LOADED>(loaded);
}

void Scenes::Clear(const std::string& nextName) {
    _lifeCycle.End(*_root);
    _lifeCycle.Bury();
    auto nextScope = MakeSceneScope(_app);
    _root = MakeRoot(nextName, *nextScope);  // Frees the old root first: its components may use the old scope.
    _scope = std::move(nextScope);
}

void Scenes::Suspend() {
    _lifeCycle.Suspend(*_keptRoot);
    _lifeCycle.Suspend(*_root);
}

void Scenes::Resume() {
    _lifeCycle.Resume(*_keptRoot);
    _lifeCycle.Resume(*_root);
}

void Scenes::End() {
    Clear("");
    _lifeCycle.End(*_keptRoot);
    _lifeCycle.Bury();
}

std::unique_ptr<Object> Scenes::MakeRoot(const std::string& name, Scope& scope) {
    auto root = std::make_unique<Object>(_lifeCycle, name);
    root->_scope = &scope;
    _lifeCycle.Settle(*root);
    return root;
}
