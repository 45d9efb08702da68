#pragma once

#include "engine/ui/core/image.h"
#include "view/ui/widgets/preview/ui_camera_controller_base.h"

// Previews a 3D model within an element of the interface. Only the newest preview moves and takes touches.
class UICamaraControllerRenderTexture : public UICameraControllerBase {
public:
    static Ref<UICamaraControllerRenderTexture> Instantiate(const std::string& key, Object& holder);

protected:
    void Created() override;
    void Destroyed() override;
    void LateUpdated() override;

    int TouchPriority() const override;
    Ref<RectTransform> GetUIClickRectransform() const override { return _picture->GetRectTransform(); }
    Vector2 GetRenderSize() const override { return _picture->GetRectTransform().Size(); }

private:
    void FitTexture();

    Ref<RawImage> _picture;
    UICameraBackground::Look _drawnBackground;
    DrawList _list;

public:
    RECORD_OF_BASE(UICamaraControllerRenderTexture, UICameraControllerBase, _picture)
};

// A preview that fills the screen behind the interface.
class UICameraControllerScene : public UICameraControllerBase {
public:
    Ref<RectTransform> UIClick;

    RECORD_OF_BASE(UICameraControllerScene, UICameraControllerBase, UIClick)

private:
    void Created() override;

    int TouchPriority() const override;
    Ref<RectTransform> GetUIClickRectransform() const override { return UIClick; }
    Vector2 GetRenderSize() const override;
};

// A preview in which a swipe leads to the previous or the next model.
class UICamearControllerEnemySelection : public UICamaraControllerRenderTexture {
public:
    UICameraBackground Frontground{UICameraBackground::InFront};

    // A swipe to the right calls `onScrollLeft`.
    void RegisterHandler(std::function<void()> onScrollLeft, std::function<void()> onScrollRight);
    void SetDisableScroll(bool disable);

private:
    void Created() override;
    void OnTouchEvents(const Touch& touch) override;
    void Draw(DrawList& list) override;

    const std::function<void()>& HandlerOf(float way) const { return way > 0 ? _onScrollLeft : _onScrollRight; }
    void ShowSwipe(float way);

    std::function<void()> _onScrollLeft, _onScrollRight;
    bool _disableScroll = false;
    float _lastDiff = 0;
};
