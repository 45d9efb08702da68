#include "engine/screen/shader.h"

#include <algorithm>
#include <charconv>
#include <fstream>
#include <map>

#include "engine/base/log.h"

namespace {

constexpr const char* PinkShader = R"(
#ifdef VERTEX
in vec3 Position;
in mat4 Place;
layout(std140) uniform View { mat4 ToPicture; };
void main() { gl_Position = ToPicture * Place * vec4(Position, 1); }
#else
out vec4 Pixel;
void main() { Pixel = vec4(1, 0, 1, 1); }
#endif
)";

// The text of a shader with all that it includes.
struct Source {
    std::string text;
    std::vector<std::string> files;  // By the number that the compiler's messages give.
    std::map<std::string, std::vector<float>, std::less<>> presets;
};

// The numbers of "vec4(1, 0.5, 0, 1)" or "2.5".
std::vector<float> Numbers(std::string_view text) {
    if (const size_t bracket = text.find('('); bracket != text.npos) text.remove_prefix(bracket);
    std::vector<float> numbers;
    while (!text.empty()) {
        float number;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        if (error == std::errc()) numbers.push_back(number);
        text.remove_prefix(error == std::errc() ? size_t(end - text.data()) : 1);
    }
    return numbers;
}

// Our shaders may say what a value is while nobody sets it, "uniform float Height = 2.0;", which the language itself
// does not know: taken out and remembered.
std::string WithoutPreset(const std::string& line, Source& source) {
    const size_t equals = line.find('=');
    if (equals == line.npos || !(line.starts_with("uniform ") || line.starts_with("in "))) return line;
    const size_t nameEnd = line.find_last_not_of(' ', equals - 1) + 1;
    const size_t name = line.rfind(' ', nameEnd - 1) + 1;
    source.presets[line.substr(name, nameEnd - name)] = Numbers(std::string_view(line).substr(equals));
    return line.substr(0, nameEnd) + ";";
}

bool Read(const std::filesystem::path& file, Source& source) {
    std::ifstream stream(file);
    if (!stream) {
        LogError("{}: no such shader", file.string());
        return false;
    }
    const size_t number = source.files.size();
    source.files.push_back(file.string());
    source.text += fmt::format("#line 1 {}\n", number);
    std::string line;
    for (int lineNumber = 1; std::getline(stream, line); ++lineNumber) {
        if (line.starts_with("#include \"")) {
            const std::string included = line.substr(10, line.find('"', 10) - 10);
            if (!Read(file.parent_path() / included, source)) return false;
            source.text += fmt::format("#line {} {}\n", lineNumber + 1, number);
        } else {
            source.text += WithoutPreset(line, source) + "\n";
        }
    }
    return true;
}

// "0:12(5): error: ..." names a file by its number.
void LogMistakes(std::string_view messages, const Source& source) {
    while (!messages.empty()) {
        const size_t end = std::min(messages.find('\n'), messages.size());
        const std::string_view line = messages.substr(0, end);
        size_t number = 0;
        const auto [rest, error] = std::from_chars(line.data(), line.data() + line.size(), number);
        const bool named = error == std::errc() && number < source.files.size();
        if (named) LogError("{}{}", source.files[number], std::string_view(rest, line.data() + line.size()));
        if (!named && !line.empty()) LogError("{}: {}", source.files.empty() ? "shader" : source.files[0], line);
        messages.remove_prefix(std::min(end + 1, messages.size()));
    }
}

enum class Variant { Surface, Shadow };

// 0 after a mistake.
GLuint Compile(GLenum stage, const Source& source, Variant variant) {
    const bool vertex = stage == GL_VERTEX_SHADER;
    std::string text =
        "#version 300 es\n"
        "precision highp float;\nprecision highp int;\n"
        "precision highp sampler2DShadow;\nprecision highp sampler2DArray;\n";
    text += vertex ? "#define VERTEX\n#define VARYING out\n" : "#define VARYING in\n";
    if (variant == Variant::Shadow) text += "#define SHADOW\n";
    text += variant == Variant::Shadow && !vertex ? "void main() {}\n" : source.text;
    const char* start = text.c_str();

    const GLuint shader = glCreateShader(stage);
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    GLint compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (compiled) return shader;

    char messages[4096] = "";
    glGetShaderInfoLog(shader, sizeof messages, nullptr, messages);
    LogMistakes(messages, source);
    glDeleteShader(shader);
    return 0;
}

std::vector<float> PresetOf(std::string_view name, const Source& source) {
    const auto known = source.presets.find(name);
    if (known == source.presets.end()) return {};
    // "vec4(1)" means all four.
    return known->second.size() == 1 ? std::vector<float>(4, known->second[0]) : known->second;
}

bool IsTexture(GLenum type) { return type == GL_SAMPLER_2D || type == GL_SAMPLER_2D_ARRAY; }

void FindValues(Program& program, const Source& source) {
    GLint count = 0;
    glGetProgramiv(program.id, GL_ACTIVE_UNIFORMS, &count);
    GLint nextUnit = ShadowMapUnit + 1;
    for (GLint i = 0; i < count; ++i) {
        char text[128];
        GLint size;
        GLenum type;
        glGetActiveUniform(program.id, GLuint(i), sizeof text, nullptr, &size, &type, text);
        const std::string_view name = std::string_view(text).substr(0, std::string_view(text).find('['));
        const GLint location = glGetUniformLocation(program.id, text);
        if (location < 0) continue;  // It stands in a block.
        if (type == GL_SAMPLER_2D_SHADOW) {
            glUniform1i(location, ShadowMapUnit);
            continue;
        }
        const GLint unit = IsTexture(type) ? nextUnit++ : 0;
        if (IsTexture(type)) glUniform1i(location, unit);
        program.values.push_back({name, location, type, size, unit, PresetOf(name, source)});
    }
}

void FindVertexInputs(Program& program, const Source& source) {
    const std::pair<std::string_view, GLint*> ofMesh[] = {{"Position", &program.position},
                                                          {"Normal", &program.normal},
                                                          {"VertexColor", &program.color},
                                                          {"Uv", &program.uv}};
    GLint count = 0;
    glGetProgramiv(program.id, GL_ACTIVE_ATTRIBUTES, &count);
    for (GLint i = 0; i < count; ++i) {
        char name[128];
        GLint size;
        GLenum type;
        glGetActiveAttrib(program.id, GLuint(i), sizeof name, nullptr, &size, &type, name);
        const GLint location = glGetAttribLocation(program.id, name);
        const auto known = std::ranges::find(ofMesh, name, &std::pair<std::string_view, GLint*>::first);
        if (known != std::end(ofMesh)) {
            *known->second = location;
        } else if (location >= 0) {  // The instance's number has none.
            program.instanceValues.push_back({name, location, type, size, 0, PresetOf(name, source)});
        }
    }
}

// No program after a mistake.
Program Build(const Source& source, Variant variant) {
    const GLuint vertex = Compile(GL_VERTEX_SHADER, source, variant);
    const GLuint fragment = vertex ? Compile(GL_FRAGMENT_SHADER, source, variant) : 0;
    if (!fragment) return {};

    Program program;
    program.id = glCreateProgram();
    for (const GLuint shader : {vertex, fragment}) {
        glAttachShader(program.id, shader);
        glDeleteShader(shader);  // It goes with the program.
    }
    glLinkProgram(program.id);
    GLint linked = 0;
    glGetProgramiv(program.id, GL_LINK_STATUS, &linked);
    if (!linked) {
        char messages[4096] = "";
        glGetProgramInfoLog(program.id, sizeof messages, nullptr, messages);
        LogMistakes(messages, source);
        return {};
    }

    glUseProgram(program.id);
    const GLuint view = glGetUniformBlockIndex(program.id, "View");
    if (view != GL_INVALID_INDEX) glUniformBlockBinding(program.id, view, 0);
    FindValues(program, source);
    FindVertexInputs(program, source);
    return program;
}

}  // namespace

std::shared_ptr<Shader> LoadShader(const std::filesystem::path& folder, const std::string& name,
                                   std::shared_ptr<const void> card) {
    const auto shader = std::make_shared<Shader>(std::move(card));
    const auto build = [&](const Source& source) {
        shader->surface = Build(source, Variant::Surface);
        if (shader->surface.id) shader->shadow = Build(source, Variant::Shadow);
        return shader->shadow.id != 0;
    };
    Source source;
    if (!Read(folder / (name + ".glsl"), source) || !build(source)) build({PinkShader, {"the pink stand-in"}, {}});
    return shader;
}
