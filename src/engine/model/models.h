#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <unordered_set>

#include "engine/model/model.h"

// The models of the game by name, from the file that the build packs them into. A model is unpacked when it is first
// asked for, and stays.
class Models {
public:
    // Throws std::runtime_error when the file is missing or damaged.
    explicit Models(const std::filesystem::path& file);
    ~Models();

    bool Has(const std::string& name) const;
    std::vector<std::string> Names() const;

    // What is missing is logged once and stands in as a box that nobody overlooks.
    const Model& Get(const std::string& name);

private:
    struct Stored;

    std::string _file;
    std::map<std::string, Stored> _stored;
    std::map<std::string, std::unique_ptr<Model>> _unpacked;
};

// Packs models for the above: 14 bytes a corner, as fine as 1/1024 of a tile.
void WriteModels(const std::filesystem::path& file, const std::map<std::string, Model>& models);
