#pragma once

#include <optional>
#include <vector>

#include "engine/ecs/entity.h"
#include "engine/model/model.h"
#include "engine/object/object.h"
#include "engine/record/record.h"
#include "engine/time/beat.h"
#include "view/battle/hurt_effect_component.h"
#include "view/battle/unit_motion.h"
#include "view/ui/widgets/basic/progress_bar.h"

class AnimatorHelper;
class GameTimer;
class LampMap;
class ModelCrowd;
class MonoEnemyBase;
struct HurtEffectEditor;
struct MonoEnemyPose;

// A large enemy or boss. Its template has the name of its model. If there is no such template, "large_enemy" is used.
class LargeEnemy : public Component {
public:
    bool BossHealthBar = false;  // Whether it has the long health bar instead of the short one.
    RECORD(LargeEnemy, BossHealthBar)

    // Follows the enemy's place, clips and health; at once if `jumps` is true.
    void Follow(const MonoEnemyBase& enemy, bool jumps);

    // Plays the clip "born" over the enemy's other clips. It runs in real time, however slow the match is.
    void Appear();
    void Draw(ModelCrowd& crowd, LampMap& lamps);

    Entity Body() const { return _body; }
    std::string_view ClipName() const { return _clip.clip ? std::string_view(_clip.clip->name) : ""; }

private:
    // A clip that the enemy is playing.
    struct PlayingClip {
        const Clip* clip = nullptr;
        double start = 0;
        float doneUntil = Clip::BeforeStart;  // Its events up to this moment have been handled.

        float MomentAt(double time) const;  // The position in the clip, from 0 to 1.
        bool IsOverAt(double time) const { return !clip || (!clip->loop && MomentAt(time) >= 1); }
    };

    void Created() override;

    void Move(const MonoEnemyBase& enemy, bool jumps);
    void FaceThePlayer(FixedPosition& place, MotionStep& step) const;
    void TakeUpClip(const MonoEnemyPose& pose, bool jumps);
    const Clip* FindClip(const MonoEnemyPose& pose) const;
    void DoWhatIsAsked(PlayingClip& playing, double time) const;
    void NoticeHealth(const MonoEnemyBase& enemy, bool jumps);
    void Pose();

    const FrameClock* _clock = nullptr;
    const GameTimer* _timer = nullptr;
    const HurtEffectEditor* _looks = nullptr;
    Ref<AnimatorHelper> _helper;

    Entity _body;
    const Model* _model = nullptr;
    const Clip *_hidingClip = nullptr, *_ammoClip = nullptr;
    std::optional<ModelPose> _pose;
    std::vector<Matrix4> _parts;

    FigureMotion _motion;
    PlayingClip _clip, _lastClip, _entrance;
    double _clipChange = 0;
    std::pair<std::string_view, Fix> _askedClip;  // The clip's name, and the match time when it began.
    float _hidden = 0;                            // 0 in full view, 1 in hiding.
    float _ammoStatus = 0;

    HurtEffectComponent _hurt;
    Beat _flashes;
    Ref<ProgressBar> _currentHealthBar;
};
