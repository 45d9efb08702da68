#include "engine/model/animation_library.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/draw/texture.h"
#include "engine/files/files.h"
#include "engine/model/animation_info.h"
#include "engine/record/math_json.h"

namespace {

// The file's format: the length of the JSON, the books as JSON, then the vertices, indices and texels of each shape.
using StoredTexel = std::array<int16_t, 4>;
constexpr float StepsOfATexel = 4096;

StoredTexel PackTexel(Vector4 texel) {
    const auto steps = [](float value) {
        return int16_t(std::lrint(std::clamp(value, -7.99f, 7.99f) * StepsOfATexel));
    };
    return {steps(texel.x), steps(texel.y), steps(texel.z), steps(texel.w)};
}

Color UnpackTexel(StoredTexel texel) {
    return {texel[0] / StepsOfATexel, texel[1] / StepsOfATexel, texel[2] / StepsOfATexel, texel[3] / StepsOfATexel};
}

template <typename T>
void AppendValues(std::string& bytes, const std::vector<T>& values) {
    bytes.append(reinterpret_cast<const char*>(values.data()), values.size() * sizeof(T));
}

class AnimationFile {
public:
    AnimationFile(const std::filesystem::path& file, std::ifstream& stream, size_t offset)
        : _file(file), _stream(stream) {
        if (!_stream.is_open()) throw std::runtime_error(fmt::format("there is no {}", file.string()));
        _stream.clear();  // An earlier read may have failed.
        _size = size_t(_stream.seekg(0, std::ios::end).tellg());
        _stream.seekg(std::streamoff(offset));
    }

    template <typename T>
    std::vector<T> Take(size_t count) {
        Expect(count * sizeof(T) <= _size);
        std::vector<T> values(count);
        Expect(bool(_stream.read(reinterpret_cast<char*>(values.data()), std::streamsize(count * sizeof(T)))));
        return values;
    }

    void Expect(bool isSound) const {
        if (!isSound) throw std::runtime_error(fmt::format("{} is damaged", _file.string()));
    }

private:
    const std::filesystem::path& _file;
    std::ifstream& _stream;
    size_t _size = 0;
};

template <typename T>
int IndexByName(const std::vector<T>& things, std::string_view name) {
    const auto found = std::ranges::find(things, name, &T::name);
    return found == things.end() ? -1 : int(found - things.begin());
}

}  // namespace

VA_AnimationData VA_AnimationData::Of(std::string name, int frames, int maxFrames, int fps, int positionMapIndex) {
    const float frame = 1 / float(maxFrames);
    return {std::move(name), frames, maxFrames, positionMapIndex, frame * float(fps), frame * float(frames - 1)};
}

int VA_AnimationBook::FindAnimation(std::string_view clip) const { return IndexByName(animations, clip); }

VA_AnimationLibrary::VA_AnimationLibrary(std::filesystem::path file)
    : _file(std::move(file)), _stream(_file, std::ios::binary) {
    AnimationFile bytes(_file, _stream, 0);
    const std::vector<char> json = bytes.Take<char>(bytes.Take<uint32_t>(1)[0]);
    ReadJson(std::string_view(json.data(), json.size()), _books, _file.filename().string());
    _shapesStart = sizeof(uint32_t) + json.size();
    bytes.Expect(!_books.empty());
    for (const VA_AnimationBook& book : _books) bytes.Expect(!book.animations.empty() && !book.shapes.empty());
}

int VA_AnimationLibrary::FindBook(std::string_view name) const { return IndexByName(_books, name); }

int VA_AnimationLibrary::GetBook(std::string_view name) {
    const int book = FindBook(name);
    if (book < 0 && _missing.emplace(name).second) LogError("There are no baked clips of {}.", name);
    return std::max(book, 0);
}

int VA_AnimationLibrary::GetAnimation(std::string_view clip) const {
    int start = 0;
    for (const VA_AnimationBook& book : _books) {
        if (const int found = book.FindAnimation(clip); found != -1) return start + found;
        start += int(book.animations.size());
    }
    return -1;
}

int VA_AnimationLibrary::GetAnimationMapIndex(int animation) const {
    for (const VA_AnimationBook& book : _books) {
        const int count = int(book.animations.size());
        if (animation < count) return book.animations.at(size_t(animation)).animationMapIndex;
        animation -= count;
    }
    throw std::out_of_range("no such animation");
}

const VA_AnimationLibrary::Drawable& VA_AnimationLibrary::ShapeOf(int bookId, int level) {
    const auto found = _shapes.find({bookId, level});
    if (found != _shapes.end()) return found->second;
    return _shapes.emplace(std::pair(bookId, level), Read(_books[bookId], level)).first->second;
}

VA_AnimationLibrary::Drawable VA_AnimationLibrary::Read(const VA_AnimationBook& book, int level) {
    const VA_AnimationBook::Shape& shape = book.shapes[level];
    AnimationFile bytes(_file, _stream, _shapesStart + shape.offset);
    MeshData mesh = {bytes.Take<Vertex>(shape.vertices), bytes.Take<uint32_t>(3 * size_t(shape.triangles))};
    bytes.Expect(shape.textureWidth > 0 && shape.vertices > 0);
    bytes.Expect(std::ranges::all_of(mesh.indices, [&](uint32_t index) { return index < shape.vertices; }));

    const int vertices = int(shape.vertices);
    const AnimationInfo info(vertices, book.animations[0].maxFrames, int(shape.textureWidth));
    const TextureOptions options = {.precise = true, .layers = std::max(2, int(book.animations.size()))};
    const auto map = std::make_shared<Texture>(info.textureWidth, info.textureHeight, options);
    for (const VA_AnimationData& clip : book.animations) {
        const std::vector<StoredTexel> texels = bytes.Take<StoredTexel>(size_t(clip.frames) * shape.vertices);
        for (int i = 0; i < int(texels.size()); ++i) {
            map->SetPixel(info.Column(i % vertices), info.Row(i % vertices, i / vertices), UnpackTexel(texels[i]),
                          clip.animationMapIndex);
        }
    }

    Material material(level == 0 ? "figure_near" : "figure_far");
    material.castsShadow = false;
    material.Set("_PositionMap", map);
    material.Set("_MaxFrames", float(info.maxFrames));
    return {Mesh(std::move(mesh)), std::move(material)};
}

void WriteAnimationLibrary(const std::filesystem::path& file, std::span<const BakedBook> books) {
    std::vector<VA_AnimationBook> contents;
    std::string shapes;
    for (const BakedBook& baked : books) {
        VA_AnimationBook& book = contents.emplace_back(baked.book);
        for (const auto& [mesh, textureWidth, positionMaps] : baked.shapes) {
            book.shapes.push_back({uint32_t(mesh.vertices.size()), uint32_t(mesh.indices.size() / 3),
                                   uint32_t(textureWidth), uint32_t(shapes.size())});
            AppendValues(shapes, mesh.vertices);
            AppendValues(shapes, mesh.indices);
            for (const std::vector<Vector4>& map : positionMaps) {
                std::vector<StoredTexel> texels(map.size());
                std::ranges::transform(map, texels.begin(), PackTexel);
                AppendValues(shapes, texels);
            }
        }
    }
    const std::string json = WriteJson(contents);
    std::string bytes;
    AppendValues<uint32_t>(bytes, {uint32_t(json.size())});
    WriteFile(file, bytes + json + shapes);
}
