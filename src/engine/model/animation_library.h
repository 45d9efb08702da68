#pragma once

#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <span>
#include <string>
#include <vector>

#include "engine/draw/material.h"
#include "engine/draw/mesh.h"
#include "engine/record/record.h"

// A clip that is baked into the rows of a texture. Its times are fractions of the texture's height.
struct VA_AnimationData {
    static VA_AnimationData Of(std::string name, int frames, int maxFrames, int fps, int positionMapIndex);

    std::string name;
    int frames = 1, maxFrames = 1;
    int animationMapIndex = 0;  // The clip's layer in the texture array of vertex positions.
    float frameTime = 0;        // How much of the texture's height the clip plays in a second.
    float duration = 0;         // The clip's time when its last frame begins.
    RECORD(VA_AnimationData, name, frames, maxFrames, animationMapIndex, frameTime, duration)
};

// One level of detail of a figure.
struct BakedShape {
    MeshData mesh;  // The alpha of a vertex is its glow at night, or -1 for the team's colour.
    int textureWidth = 1;
    // One list for each clip, with the vertices of one frame after the other. `w` is the packed normal.
    std::vector<std::vector<Vector4>> positionMaps;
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

    // Throws std::runtime_error when the file is missing or its JSON cannot be read.
    explicit VA_AnimationLibrary(std::filesystem::path file);

    std::span<const VA_AnimationBook> Books() const { return _books; }
    int FindBook(std::string_view name) const;  // -1 if there is no such book.

    // A missing book is logged once and replaced by the first one.
    int GetBook(std::string_view name);
    const VA_AnimationData& Animation(int bookId, int index) const { return _books[bookId].animations[index]; }

    // Finds the first clip with this name. Returns its index among the clips of all books, or -1.
    int GetAnimation(std::string_view clip) const;
    // Returns a clip's layer in the texture. `animation` is a number that GetAnimation returned.
    int GetAnimationMapIndex(int animation) const;

    // Reads a shape from the file on first use. The reference stays valid.
    const Drawable& ShapeOf(int bookId, int level);

private:
    Drawable Read(const VA_AnimationBook& book, int level);

    std::filesystem::path _file;
    std::ifstream _stream;  // Stays open, because an update may replace the file while the game runs.
    size_t _shapesStart = 0;
    std::vector<VA_AnimationBook> _books;
    std::map<std::pair<int, int>, Drawable> _shapes;
    std::set<std::string, std::less<>> _missing;
};

struct BakedBook {
    VA_AnimationBook book;  // Without its shapes, which are listed separately.
    std::vector<BakedShape> shapes;
};

void WriteAnimationLibrary(const std::filesystem::path& file, std::span<const BakedBook> books);
