// The part of Gpu that draws the interface.

#include <cstddef>

#include "engine/screen/gpu.h"

void Gpu::Draw(const QuadList& list) {
    UploadQuads(list);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    size_t first = 0;
    for (const QuadList::Draw& draw : list.draws) {
        PrepareQuads(draw);
        glDrawElements(GL_TRIANGLES, GLsizei(draw.quadCount * 6), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(first * 6 * sizeof(uint32_t)));
        first += draw.quadCount;
    }
}

void Gpu::UploadQuads(const QuadList& list) {
    glBindBuffer(GL_ARRAY_BUFFER, _quadBuffer);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(std::span(list.quads).size_bytes()), list.quads.data(), GL_STREAM_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _quadIndexBuffer);
    if (list.quads.size() <= _indexedQuads) return;

    _indexedQuads = 2 * list.quads.size();
    std::vector<uint32_t> indices;
    for (uint32_t corner = 0; corner < 4 * _indexedQuads; corner += 4)
        indices.insert(indices.end(), {corner, corner + 1, corner + 2, corner, corner + 2, corner + 3});
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(std::span(indices).size_bytes()), indices.data(), GL_STATIC_DRAW);
}

void Gpu::PrepareQuads(const QuadList::Draw& draw) {
    const Material& material = !draw.texture ? _untexturedQuads : draw.mask.texture ? _maskedQuads : _plainQuads;
    const Program& program = ProgramOf(material, Pass::Cover);
    glUseProgram(program.id);
    static const ValueName TextureName("_Texture"), MaskName("_Mask"), ToU("_MaskU"), ToV("_MaskV");
    for (const ShaderInput& input : program.values) {
        if (input.name == TextureName) BindTexture(input, *draw.texture);
        if (input.name == MaskName) BindTexture(input, *draw.mask.texture);
        if (input.name == ToU) glUniform3fv(input.location, 1, &draw.mask.toU.x);
        if (input.name == ToV) glUniform3fv(input.location, 1, &draw.mask.toV.x);
    }

    const auto bind = [](GLint location, int numbers, GLenum type, size_t offset) {
        if (location < 0) return;
        glEnableVertexAttribArray(GLuint(location));
        glVertexAttribDivisor(GLuint(location), 0);
        glVertexAttribPointer(GLuint(location), numbers, type, type != GL_FLOAT, sizeof(QuadVertex),
                              reinterpret_cast<const void*>(offset));
    };
    bind(program.position, 2, GL_FLOAT, offsetof(QuadVertex, position));
    bind(program.uv, 2, GL_FLOAT, offsetof(QuadVertex, uv));
    bind(program.color, 4, GL_UNSIGNED_BYTE, offsetof(QuadVertex, color));
    bind(program.normal, 1, GL_FLOAT, offsetof(QuadVertex, gray));
}
