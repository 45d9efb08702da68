#include "view/effects/animator_helper.h"

#include <gmock/gmock.h>

#include "engine/motion/clip.h"
#include "support/expected_log.h"
#include "view/sound/heard_sounds.h"
#include "view/test_town_scene.h"
#include "view/ui/framework/camera/camera_holder.h"

namespace animator_helper_test {

class ClipEvents : public testing::Test {
protected:
    ClipEvents() {
        model->SetPosition(town.Scene().Need<CameraHolder>().GetObject().Position());
        auto made = std::make_unique<AnimatorHelper>();
        made->audioClips = {{SoundEffectKey::DIE, {"sfx_house_0"}}};
        made->particleDatas = {{.key = "vfx_ember_impact"}, {}};
        model->AddChild("body")->Add(std::move(made));
        helper = model->GetWithin<AnimatorHelper>();
    }

    TestTownScene town;
    const Ref<Object> model = town.app.Need<Scenes>().Root().AddChild("model");
    Ref<AnimatorHelper> helper;
};

TEST_F(ClipEvents, SoundScatterReportAndEndTheModel) {
    std::string finished;
    helper->on_clip_finished = [&](const std::string& clip) { finished += clip; };
    town.Seconds(3);
    ASSERT_EQ(town.Count("particle_stone"), 0);

    helper->OnClipEvent({0, "PlaySound", "DIE"});
    helper->OnClipEvent({0, "PlayParticleByData", "0"});
    helper->OnClipEvent({0, "CameraShake", "0.5"});
    town.Seconds(0.3);
    EXPECT_THAT(HeardSounds(town.app), testing::Contains("sfx_house_0"));
    EXPECT_GT(town.Count("particle_stone"), 0);
    helper->OnClipEvent({0, "OnClipPlayFinished", "die"});
    helper->OnClipEvent({0, "Destroy", ""});
    town.Seconds(0.1);
    EXPECT_EQ(finished, "die");
    EXPECT_FALSE(model);
}

TEST_F(ClipEvents, WhatIsNotThereDoesNothing) {
    for (const char* method : {"PlayParticle", "StopParticle", "PlayParticleByData"}) {
        for (const char* index : {"-1", "1", "2"}) helper->OnClipEvent({0, method, index});
    }
    const ExpectedLog sound("尝试播放未配置的sound effect=> key: TALK"), method("Dance");
    helper->OnClipEvent({0, "PlaySound", "TALK"});
    helper->OnClipEvent({0, "Dance", ""});
}

}  // namespace animator_helper_test
