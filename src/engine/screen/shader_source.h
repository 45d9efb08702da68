#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "engine/draw/shader_values.h"

// A line "#switch NAME value...", which defines NAME if one of the values is not zero.
struct ShaderSwitch {
    std::string name;
    std::vector<ValueName> values;
};

// The text of a shader file, with all files that it includes.
class ShaderSource {
public:
    // Throws std::runtime_error if a file is missing or includes itself.
    explicit ShaderSource(const std::filesystem::path& file);

    static ShaderSource OfText(std::string text);

    const std::string& Text() const { return _text; }
    const std::vector<std::filesystem::path>& Includes() const { return _includes; }
    const std::vector<ShaderSwitch>& Switches() const { return _switches; }

    // The default of a value, declared as in "uniform float _Height = 2.0;".
    std::vector<float> PresetOf(const std::string& name) const;

    // The compiler's first message, with the file and line of the mistake.
    std::string Explain(const std::string& messages) const;

private:
    ShaderSource() = default;

    struct Origin {
        std::filesystem::path file;
        int line;
    };

    void Read(const std::filesystem::path& file, int depth);
    void Include(const Origin& origin, const std::string& name, int depth);
    std::string TakeSwitch(const std::string& line);
    std::string TakePreset(const std::string& line);

    std::string _text;
    std::vector<std::filesystem::path> _includes;
    std::vector<ShaderSwitch> _switches;
    std::vector<Origin> _origins;
    std::map<std::string, std::vector<float>> _presets;
};

using ShaderSources = std::map<std::string, ShaderSource>;  // By name: "flat" is flat.glsl.

// Reads all shaders of the folder. Logs those that are faulty, and leaves them out.
ShaderSources ReadShaders(const std::filesystem::path& folder);
