#include "meta/menu/menu_scene.h"

#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "online/loading/loading_manager.h"
#include "sim/core/consts.h"
#include "view/sound/audio_manager.h"

void DescribeMenuScene(Scenes& scenes) {
    scenes.Describe(MenuSceneName, [](Object& root) {
        root.GetScope().Need<Templates>().Instantiate("MenuCanvas", root);
        root.GetScope().Need<AudioManager>().Play(Consts::MainMenuBGM);
    });
}
