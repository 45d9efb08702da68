#pragma once

#include "engine/ui/core/graphic.h"
#include "meta/start/game_start_login_task.h"
#include "meta/start/game_start_task_system.h"
#include "meta/start/start_scene_anim.h"

class Scenes;

// The title screen. After the start-up steps, the player taps it to start the game.
class StartGameScene : public Component {
public:
    Ref<GameStartTaskSystem> taskSystem;
    Ref<GameStartLoginTask> signIn;
    Ref<StartSceneAnim> SceneAnim;
    Ref<Object> PressToContinueObject, WaitingHints;
    Ref<Graphic> ClickArea;

    void StartGame();
    void ShowAnnounceView();

    // Opens the list of agreements. Does nothing before the list is known.
    static void ShowPrivacyPolicyView(Scope& scope);

    RECORD(StartGameScene, taskSystem, signIn, SceneAnim, PressToContinueObject, WaitingHints, ClickArea)
    HANDLERS(StartGameScene, StartGame, ShowAnnounceView)

private:
    void Created() override;
    void Started() override;
    void Updated() override;

    void ShowReady(bool isReady);
    bool IsPlayerAsked() const;

    bool _isLoading = false;
};

void DescribeStartScene(Scenes& scenes);
