#include "engine/screen/shader.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/screen/shader_source.h"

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

enum class Variant { Surface, Shadow, Normals };

constexpr const char* VariantDefines[] = {"", "#define SHADOW\n", "#define NORMALS\n"};

std::string PixelText(const ShaderSource& source, Variant variant) {
    if (variant == Variant::Shadow) return "void main() {}\n";
    const bool hasNormals = source.Text().find("NORMALS") != std::string::npos;
    if (variant == Variant::Normals && !hasNormals) return "out vec4 Pixel;\nvoid main() { Pixel = vec4(0); }\n";
    return source.Text();
}

// Throws std::runtime_error with the first mistake.
GLuint Compile(GLenum stage, const ShaderSource& source, Variant variant, size_t switchesOn) {
    const bool vertex = stage == GL_VERTEX_SHADER;
    std::string text =
        "#version 300 es\n"
        "precision highp float;\nprecision highp int;\n"
        "precision highp sampler2DShadow;\nprecision highp sampler2DArray;\n";
    text += vertex ? "#define VERTEX\n#define VARYING out\n" : "#define VARYING in\n";
    text += VariantDefines[int(variant)];
    for (size_t i = 0; i < source.Switches().size(); ++i) {
        if (switchesOn >> i & 1) text += "#define " + source.Switches()[i].name + "\n";
    }
    text += "#line 1\n";
    text += vertex ? source.Text() : PixelText(source, variant);
    const char* start = text.c_str();

    const GLuint shader = glCreateShader(stage);
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    GLint compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (compiled) return shader;

    char messages[1024] = "";
    glGetShaderInfoLog(shader, sizeof messages, nullptr, messages);
    glDeleteShader(shader);
    throw std::runtime_error(source.Explain(messages));
}

bool IsTexture(GLenum type) { return type == GL_SAMPLER_2D || type == GL_SAMPLER_2D_ARRAY; }

void FindValues(Program& program, const ShaderSource& source) {
    GLint count = 0;
    glGetProgramiv(program.id, GL_ACTIVE_UNIFORMS, &count);
    GLint nextUnit = ShadowMapUnit + 1;
    for (GLint i = 0; i < count; ++i) {
        char text[128];
        GLint size;
        GLenum type;
        glGetActiveUniform(program.id, GLuint(i), sizeof text, nullptr, &size, &type, text);
        const std::string name = std::string(text).substr(0, std::string_view(text).find('['));  // Without "[0]".
        const GLint location = glGetUniformLocation(program.id, text);
        if (location < 0) continue;  // A member of a uniform block.
        if (type == GL_SAMPLER_2D_SHADOW) {
            glUniform1i(location, ShadowMapUnit);
            continue;
        }
        const GLint unit = IsTexture(type) ? nextUnit++ : 0;
        if (IsTexture(type)) glUniform1i(location, unit);
        program.values.push_back({std::string_view(name), location, type, size, unit, source.PresetOf(name)});
    }
}

void FindVertexInputs(Program& program, const ShaderSource& source) {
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
        } else if (location >= 0) {  // gl_InstanceID has no location.
            program.instanceValues.push_back({name, location, type, size, 0, source.PresetOf(name)});
        }
    }
}

Program Build(const ShaderSource& source, Variant variant, size_t switchesOn = 0) {
    Program program;
    program.id = glCreateProgram();
    for (const GLenum stage : {GL_VERTEX_SHADER, GL_FRAGMENT_SHADER}) {
        const GLuint shader = Compile(stage, source, variant, switchesOn);
        glAttachShader(program.id, shader);
        glDeleteShader(shader);  // Freed with the program.
    }
    glLinkProgram(program.id);
    GLint linked = 0;
    glGetProgramiv(program.id, GL_LINK_STATUS, &linked);
    if (!linked) {
        char messages[1024] = "";
        glGetProgramInfoLog(program.id, sizeof messages, nullptr, messages);
        throw std::runtime_error(messages);
    }

    glUseProgram(program.id);
    const GLuint view = glGetUniformBlockIndex(program.id, "View");
    if (view != GL_INVALID_INDEX) glUniformBlockBinding(program.id, view, 0);
    FindValues(program, source);
    FindVertexInputs(program, source);
    return program;
}

auto LoadWith(auto compile, const ShaderSources& sources, const std::string& name) {
    try {
        const auto source = sources.find(name);
        if (source == sources.end()) throw std::runtime_error("there is no " + name + ".glsl");
        return compile(source->second);
    } catch (const std::runtime_error& mistake) {
        LogError("Shader {}: {}", name, mistake.what());
        return compile(ShaderSource::OfText(PinkShader));
    }
}

std::shared_ptr<Shader> CompilePlain(const ShaderSource& source, std::shared_ptr<const void> gpu) {
    const auto shader = std::make_shared<Shader>(std::move(gpu));
    shader->switches = source.Switches();
    shader->surfaces.resize(size_t(1) << shader->switches.size());
    shader->surfaces[0] = Build(source, Variant::Surface);
    shader->shadow = Build(source, Variant::Shadow);
    return shader;
}

}  // namespace

std::shared_ptr<Shader> CompileShader(const ShaderSource& source, std::shared_ptr<const void> gpu) {
    const auto shader = CompilePlain(source, std::move(gpu));
    for (size_t on = 1; on < shader->surfaces.size(); ++on) shader->surfaces[on] = Build(source, Variant::Surface, on);
    shader->normals = Build(source, Variant::Normals);
    return shader;
}

std::shared_ptr<Shader> LoadShader(const ShaderSources& sources, const std::string& name,
                                   std::shared_ptr<const void> gpu) {
    return LoadWith([&](const ShaderSource& source) { return CompilePlain(source, gpu); }, sources, name);
}

Program LoadSurface(const ShaderSources& sources, const std::string& name, size_t switchesOn) {
    return LoadWith([&](const ShaderSource& source) { return Build(source, Variant::Surface, switchesOn); }, sources,
                    name);
}

Program LoadNormals(const ShaderSources& sources, const std::string& name) {
    return LoadWith([](const ShaderSource& source) { return Build(source, Variant::Normals); }, sources, name);
}
