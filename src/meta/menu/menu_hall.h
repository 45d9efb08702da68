#pragma once

#include "view/ui/widgets/preview/ui_camera_controllers.h"

// The background of the menu: a town hall on a hill. The player can turn it, and it moves aside when a page opens.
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
    float _aside = 0;  // Where the hall is: 0 in the middle of the screen, 1 beside an open page.
};
