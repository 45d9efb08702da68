#include "meta/start/download_view.h"

#include <fmt/format.h>

#include <utility>

namespace {

std::string Kilobytes(int64_t bytes) { return fmt::format("{:.2f}", float(bytes) * 0x1p-10f); }
std::string Megabytes(double bytes) { return fmt::format("{:.2f}", float(bytes) * 0x1p-20f); }

}  // namespace

void DownloadView::SetDownloadData(int64_t fetched, int64_t total, double bytesPerSecond) {
    Show("text_downloading_speed", {Megabytes(double(fetched)), Megabytes(double(total)), Megabytes(bytesPerSecond)},
         fetched, total);
}

void DownloadView::SetDownloadData(int64_t fetched, int64_t total) {
    Show("text_downloading", {Kilobytes(fetched), Kilobytes(total)}, fetched, total);
}

void DownloadView::SetDecompressing(int64_t unpacked, int64_t total) {
    Show("text_decompressing", {Kilobytes(unpacked), Kilobytes(total)}, unpacked, total);
}

void DownloadView::Show(std::string_view key, TextKeys::Arguments numbers, int64_t done, int64_t total) {
    text->SetKey(key, std::move(numbers));
    progressBar->SetProgress(total > 0 ? float(double(done) / double(total)) : 0);
}
