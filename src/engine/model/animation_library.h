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

// A baked clip. Its times run from 0 to 1, the height of the texture of positions: frame k begins at k / maxFrames.
struct VA_AnimationData {
    static VA_AnimationData Of(std::string name, int frames, int maxFrames, int fps, int positionMapIndex);

    std::string name;
    int frames = 1, maxFrames = 1;
    int animationMapIndex = 0;  // Its layer in the texture of positions.
    float frameTime = 0;        // How much the clip's time grows in a second.
    float duration = 0;         // When its last frame begins.
    RECORD(VA_AnimationData, name, frames, maxFrames, animationMapIndex, frameTime, duration)
};

// One level of detail of a figure. A vertex's `uv` is the place of its texel. The alpha of its colour is its glow at
// night, or -1 if the vertex has the team's colour.
struct BakedShape {
    MeshData mesh;
    int textureWidth = 1;
    std::vector<std::vector<Vector4>> positionMaps;  // One for each clip, by frame and vertex: position, packed normal.
};

// The baked clips of one model.
struct VA_AnimationBook {
    struct Shape {
        uint32_t vertices = 0, triangles = 0, textureWidth = 1;
        uint32_t offset = 0;  // In the file, from the end of the JSON.
        RECORD(Shape, vertices, triangles, textureWidth, offset)
    };

    std::string name;
    float radius = 0, height = 0;  // The figure's size at rest.
    std::vector<VA_AnimationData> animations;
    std::vector<Shape> shapes;  // From the finest to the coarsest.
    RECORD(VA_AnimationBook, name, radius, height, animations, shapes)

    int FindAnimation(std::string_view clip) const;  // -1 if there is no such clip.
};

// The vertex animations of the figures that come in crowds.
class VA_AnimationLibrary {
public:
    struct Drawable {
        Mesh mesh;
        Material material;
    };

    // Throws std::runtime_error when the file is missing or damaged.
    explicit VA_AnimationLibrary(std::filesystem::path file);

    std::span<const VA_AnimationBook> Books() const { return _books; }
    int FindBook(std::string_view name) const;  // -1 if there is no such book.

    // A missing book is logged once and replaced by the first one.
    int GetBook(std::string_view name);
    const VA_AnimationData& Animation(int bookId, int index) const { return _books[bookId].animations[index]; }

    // These two number the clips of all books consecutively. GetAnimation finds the first clip of a name, or -1;
    // GetAnimationMapIndex returns the layer of a clip.
    int GetAnimation(std::string_view clip) const;
    int GetAnimationMapIndex(int animation) const;

    // Reads a shape from the file on first use. The reference stays valid.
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
    VA_AnimationBook book;  // Its own list of shapes is empty.
    std::vector<BakedShape> shapes;
};

void WriteAnimationLibrary(const std::filesystem::path& file, std::span<const BakedBook> books);
