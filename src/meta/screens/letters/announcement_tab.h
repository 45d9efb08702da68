#pragma once

#include "engine/object/component.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

struct AnnouncementOpenAPIModel;

// The title of an announcement, and whether it was read on this device.
class AnnouncementTab : public Component {
public:
    Ref<Image> ReadImage, UnreadImage;
    Ref<Label> TitleText;

    void Init(const AnnouncementOpenAPIModel& announcement);
    void MarkRead();
    void UpdateReadState();

    RECORD(AnnouncementTab, ReadImage, UnreadImage, TitleText)

private:
    std::string _readKey;
};
