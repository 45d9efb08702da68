#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <span>
#include <string>
#include <vector>

#include "engine/draw/material.h"
#include "engine/draw/mesh.h"
#include "engine/record/record.h"

// A baked clip. Its time is counted in heights of the position map: frame k begins at k / maxFrames.
struct VA_AnimationData {
    static VA_AnimationData Of(std::string name, int frames, int maxFrames, int fps, int positionMapIndex);

    std::string name;
    int frames = 1, maxFrames = 1;
    int animationMapIndex = 0;  // Its layer of the position map.
    float frameTime = 0;        // The time that passes in a second.
    float duration = 0;         // When its last frame begins.
    RECORD(VA_AnimationData, name, frames, maxFrames, animationMapIndex, frameTime, duration)
};

// One level of detail of a figure. A vertex's `uv` names its texel; the alpha of its colour is how far it shines at
// night, or -1 where it takes the team's colour.
struct BakedShape {
    MeshData mesh;
    int textureWidth = 1;
    std::vector<std::vector<Vector4>> positionMaps;  // Clip, frame, vertex: the position and the packed normal.
};

// The baked clips of one model.
struct VA_AnimationBook {
    struct Shape {
        uint32_t vertices = 0, triangles = 0, textureWidth = 1;
        uint32_t offset = 0;  // In the file, behind its contents.
        RECORD(Shape, vertices, triangles, textureWidth, offset)
    };

    std::string name;
    float radius = 0, height = 0;  // Of its body at rest.
    std::vector<VA_AnimationData> animations;
    std::vector<Shape> shapes;  // The finest first.
    RECORD(VA_AnimationBook, name, radius, height, animations, shapes)

    int FindAnimation(std::string_view clip) const;  // -1 for none.
};

// The vertex animations of all figures that come in crowds, from the file that the build bakes them into.
class VA_AnimationLibrary {
public:
    struct Drawable {
        Mesh mesh;
        Material material;
    };

    // Throws std::runtime_error when the file is missing or damaged.
    explicit VA_AnimationLibrary(std::filesystem::path file);

    std::span<const VA_AnimationBook> Books() const { return _books; }
    int FindBook(std::string_view name) const;  // -1 for none.

    // A missing one is logged once, and the first stands in for it.
    int GetBook(std::string_view name);
    const VA_AnimationData& Animation(int bookId, int index) const { return _books[bookId].animations[index]; }

    // Clips by their number through all books: the first of that name, or -1, and its layer of the position map.
    int GetAnimation(std::string_view clip) const;
    int GetAnimationMapIndex(int animation) const;

    // Read when it is first asked for, since a match shows few of them. It stays where it is.
    const Drawable& ShapeOf(int bookId, int level);

private:
    Drawable Read(const VA_AnimationBook& book, int level) const;

    std::filesystem::path _file;
    size_t _shapesStart = 0;
    std::vector<VA_AnimationBook> _books;
    std::map<std::pair<int, int>, Drawable> _shapes;
    std::set<std::string, std::less<>> _missing;
};

struct BakedBook {
    VA_AnimationBook book;  // Without its shapes.
    std::vector<BakedShape> shapes;
};

// Writes the file that VA_AnimationLibrary reads: 8 bytes a vertex and frame.
void WriteAnimationLibrary(const std::filesystem::path& file, std::span<const BakedBook> books);
