#include "meta/start/download_view.h"
#include "screen_sheet/samples/sample_lists.h"

namespace {

constexpr int64_t Megabyte = 1 << 20;

void FetchInstaller(Object& view) {
    view.Get<DownloadView>()->SetDownloadData(130 * Megabyte, 1284 * Megabyte, 11.3 * Megabyte);
}

}  // namespace

SampleList StartSamples() {
    return {
        {"download_view", FetchInstaller},
        {"download_view:tables", [](Object& view) { view.Get<DownloadView>()->SetDownloadData(409'600, 1'230'000); }},
        {"download_view:unpacking",
         [](Object& view) { view.Get<DownloadView>()->SetDecompressing(98'304, 1'230'000); }},
    };
}
