#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "engine/object/life_cycle.h"
#include "engine/object/object.h"

// Raised on the app's bus when a scene's objects are made, before the first of them starts.
struct SceneLoadedArg {
    std::string name;
};
struct ON_SCENE_LOADED : EventWith<SceneLoadedArg> {};

// Runs one scene at a time. Each scene has its own tree of objects and its own scope.
class Scenes {
public:
    explicit Scenes(Scope& app);
    ~Scenes() { End(); }

    // Builds a new scene below `root`. The components only begin to run when everything is built.
    using Description = std::function<void(Object& root)>;
    void Describe(const std::string& name, Description description) { _descriptions[name] = std::move(description); }

    // Ends the running scene and begins the named one when Start is called next.
    void Load(const std::string& name);

    // Like Load, but the change of scenes waits until Activate is called.
    void Prepare(const std::string& name);
    void Activate() { _held = false; }

    // 0.9 while a scene waits to be shown, otherwise 1.
    float LoadProgress() const { return _next.empty() ? 1.0f : 0.9f; }

    // Whether another scene begins in the next frame.
    bool IsChanging() const { return !_next.empty() && !_held; }

    const std::string& Name() const { return _root->name; }
    Object& Root() const { return *_root; }

    // Objects below this one are kept across scenes.
    Object& KeptRoot() const { return *_keptRoot; }

    // These search the whole scene, then the kept objects. They also find inactive objects.
    // They are slow: keep the result.
    Ref<Object> Find(std::string_view path) const;
    template <typename T>
    Ref<T> Find() const;

    // The steps of a frame, in this order. `time` is the scaled time.
    void Start();
    void Update() { _lifeCycle.Update(); }
    void LateUpdate() { _lifeCycle.LateUpdate(); }
    void RemoveDestroyed(double time) { _lifeCycle.EndDue(time); }

    void Suspend();
    void Resume();

    // Destroys the scene's objects and the kept ones. Call this while everything that they use still exists.
    void End();

    // An object without a parent. It stays inactive until it is added to an active object.
    std::unique_ptr<Object> MakeObject(std::string name) {
        return std::make_unique<Object>(_lifeCycle, std::move(name));
    }

private:
    std::unique_ptr<Object> MakeRoot(const std::string& name, Scope& scope);
    void Change();
    void Clear(const std::string& nextName);

    Scope& _app;
    LifeCycle _lifeCycle;
    std::unordered_map<std::string, Description> _descriptions;
    std::string _next;
    bool _held = false;
    std::unique_ptr<Scope> _scope;
    std::unique_ptr<Object> _root, _keptRoot;
};

template <typename T>
Ref<T> Scenes::Find() const {
    const Ref<T> found = _root->GetWithin<T>();
    return found ? found : _keptRoot->GetWithin<T>();
}
