#pragma once

#include <filesystem>
#include <map>

#include "engine/model/model.h"

class Models {
public:
    // Throws std::runtime_error when the file is missing or damaged.
    explicit Models(const std::filesystem::path& file);

    bool Has(const std::string& name) const { return _models.contains(name); }
    std::vector<std::string> Names() const;

    // A missing model is logged once and shown as a bright box. The reference stays valid.
    const Model& Get(const std::string& name);

private:
    std::map<std::string, Model> _models;
};

// Writes the file that Models reads. The positions of vertices are rounded to 1/1024 of a tile.
void WriteModels(const std::filesystem::path& file, const std::map<std::string, Model>& models);
