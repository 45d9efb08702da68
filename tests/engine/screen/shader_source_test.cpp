#include "engine/screen/shader_source.h"

#include <gmock/gmock.h>

#include <fstream>

#include "engine/files/temporary_folder.h"

namespace shader_source_test {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(ShaderSource, IncludesFilesAndKnowsWhereAMistakeStands) {
    const TemporaryFolder folder;
    std::ofstream(folder / "shared.glsl") << "float Half(float x) {\n    return 0.5 * x;\n}\n";
    std::ofstream(folder / "surface.glsl")
        << "// A surface.\n#include \"shared.glsl\"\nuniform vec4 _Color = vec4(1);\n"
           "in vec3 _Way = vec3(0, -1.5, 2);\nuniform float _Plain;\n"
           "#switch LIT _Plain _Way\n";
    const ShaderSource source(folder / "surface.glsl");
    EXPECT_THAT(source.Text(), HasSubstr("}\nuniform vec4 _Color;\nin vec3 _Way;\n"));
    EXPECT_THAT(source.PresetOf("_Color"), ElementsAre(1, 1, 1, 1));
    EXPECT_THAT(source.PresetOf("_Way"), ElementsAre(0, -1.5f, 2));
    EXPECT_THAT(source.PresetOf("_Plain"), ElementsAre());
    EXPECT_THAT(source.Text(), testing::Not(HasSubstr("#switch")));
    ASSERT_EQ(source.Switches().size(), 1u);
    EXPECT_EQ(source.Switches()[0].name, "LIT");
    EXPECT_THAT(source.Switches()[0].values, ElementsAre(ValueName("_Plain"), ValueName("_Way")));

    EXPECT_THAT(source.Explain("0:3(5): error: bad half\n0:9(1): error: more"),
                testing::EndsWith("shared.glsl:2: error: bad half"));
    EXPECT_THAT(source.Explain("ERROR: 0:5: 'x' : bad color"), testing::EndsWith("surface.glsl:3: 'x' : bad color"));
    EXPECT_EQ(source.Explain("error: linking failed"), "error: linking failed");
    EXPECT_THROW(ShaderSource(folder / "absent.glsl"), std::runtime_error);
}

}  // namespace shader_source_test
