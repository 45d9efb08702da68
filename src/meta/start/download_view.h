#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/ui/text/label.h"
#include "view/ui/widgets/basic/progress_bar.h"

// How far a download has come. All counts are bytes.
class DownloadView : public Component {
public:
    Ref<ProgressBar> progressBar;
    Ref<Label> text;

    void SetDownloadData(int64_t fetched, int64_t total, double bytesPerSecond);
    void SetDownloadData(int64_t fetched, int64_t total);
    void SetDecompressing(int64_t unpacked, int64_t total);

    RECORD(DownloadView, progressBar, text)

private:
    void Show(std::string_view key, TextKeys::Arguments numbers, int64_t done, int64_t total);
};
