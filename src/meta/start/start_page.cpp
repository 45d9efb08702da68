#include "meta/start/start_page.h"

#include "engine/draw/camera.h"
#include "engine/motion/tweens.h"
#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "online/loading/loading_manager.h"

void StartPage::Started() {
    constexpr float Patience = 4;
    skipButton->SetActive(false);
    GetScope().Need<Tweens>().After(*this, Patience, [this] { skipButton->SetActive(true); }).Unscaled();
}

void StartPage::OnClickSkipSignIn() { GetScope().Need<Scenes>().Load(MenuSceneName); }

void DescribeStartScene(Scenes& scenes) {
    scenes.Describe(StartSceneName, [](Object& root) {
        root.GetScope().Make<Camera>();
        root.GetScope().Need<Templates>().Instantiate("StartCanvas", root);
    });
}
