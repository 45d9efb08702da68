#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/owner.h"
#include "engine/motion/clip.h"
#include "engine/motion/tween.h"

class Tweens;

// Plays clips by their names. Ignores unknown names.
class ClipPlayer : Owner {
public:
    using FieldSetter = std::function<void(float)>;

    // `findField` returns the setter of the field that a track names, or an empty function.
    ClipPlayer(Tweens& tweens, const std::vector<Clip>& clips,
               const std::function<FieldSetter(const std::string& field)>& findField);
    ClipPlayer(const ClipPlayer&) = delete;
    ClipPlayer& operator=(const ClipPlayer&) = delete;

    void OnStarted(std::function<void(const std::string& clip)> callback) { _onStarted = std::move(callback); }
    void OnFinished(std::function<void(const std::string& clip)> callback) { _onFinished = std::move(callback); }

    bool Has(std::string_view clip) const { return Find(clip); }
    float Length(std::string_view clip) const;  // In seconds; 0 if there is no such clip.

    // Replaces the clip that is playing. If that is the same clip, it simply continues.
    void Play(std::string_view clip, float speed = 1);

    // Like Play, but starts anew even if the clip is playing. `from` is a fraction of the clip's length.
    void Restart(std::string_view clip, float from = 0, float speed = 1);

    void Stop();

    // Whether Play or Restart played this clip last. True even if it has finished, but not after Stop.
    bool IsIn(std::string_view clip) const { return _current && _current->clip.name == clip; }

    // Setting a flag plays the clip of that name, in addition to others. Clearing it ends the clip and shows its start.
    void SetFlag(std::string_view flag, bool set);

private:
    class Run;
    struct BoundClip {
        Clip clip;
        std::vector<FieldSetter> setters;

        void Show(float time) const;
    };

    const BoundClip* Find(std::string_view clip) const;
    Tween Start(const BoundClip& bound, float from, float speed);

    Tweens& _tweens;
    std::vector<BoundClip> _clips;
    std::function<void(const std::string&)> _onStarted, _onFinished;

    const BoundClip* _current = nullptr;
    Tween _playing;
    std::map<const BoundClip*, Tween> _flags;
};

namespace Miscs {

inline bool ContainsParameter(const ClipPlayer& animator, std::string_view name) { return animator.Has(name); }

}  // namespace Miscs
