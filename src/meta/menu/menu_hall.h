#pragma once

#include "view/ui/widgets/preview/ui_camera_controllers.h"

// The player's hall on its hill, in the evening: what the menu stands before. It can be turned, and makes room for a
// page.
class MenuHall : public UICameraControllerScene {
public:
    RECORD_OF_BASE(MenuHall, UICameraControllerScene)

private:
    void Started() override;
    void Updated() override;
    void Draw(DrawList& list) override;
    void AnswerTap();

    ModelCrowd _around;
    Mesh _sky = Mesh::WholePicture();
    Material _material{"model"}, _skyColors{"backdrop", Blend::Mixed};
    size_t _taps = 0;
    float _aside = 0;  // 1 where a page leaves it free.
};
