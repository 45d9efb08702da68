# Checks content/ and packs it into data/ of the build, where the game reads it.
file(GLOB_RECURSE packer_sources CONFIGURE_DEPENDS tools/packer/*.cpp)
list(FILTER packer_sources EXCLUDE REGEX "/main\\.cpp$")
add_library(packer STATIC ${packer_sources})
target_include_directories(packer PUBLIC tools)
pkg_check_modules(ICONS REQUIRED IMPORTED_TARGET librsvg-2.0 cairo)
target_link_libraries(packer PRIVATE sound_packer PkgConfig::ICONS PUBLIC sim)
add_program(pack SOURCES tools/packer/main.cpp USES packer)

set(ARDENTIDE_DATA ${CMAKE_BINARY_DIR}/data)
file(GLOB_RECURSE content CONFIGURE_DEPENDS content/*.json content/*.svg content/*.glsl content/*.txt content/*.html
     content/*.data content/*.sounds)
# Lists the files, so that the content is packed again when one is deleted or renamed.
file(GENERATE OUTPUT ${CMAKE_BINARY_DIR}/content_files.txt CONTENT "${content}")
add_custom_command(OUTPUT ${ARDENTIDE_DATA}/Common.json ${ARDENTIDE_DATA}/Localization.json
                   COMMAND pack ${CMAKE_SOURCE_DIR}/content ${ARDENTIDE_DATA}
                   DEPENDS pack ${content} ${CMAKE_BINARY_DIR}/content_files.txt
                   COMMENT "Packing content" VERBATIM)
add_custom_target(content ALL DEPENDS ${ARDENTIDE_DATA}/Common.json)

# The configurations of the services have a packer of their own, so that `pack` does not need `online`.
add_program(pack_platform SOURCES tools/pack_platform USES packer online)
add_custom_command(OUTPUT ${ARDENTIDE_DATA}/distroConfig.bytes
                   COMMAND pack_platform ${CMAKE_SOURCE_DIR}/content/platform ${ARDENTIDE_DATA}
                   DEPENDS pack_platform ${content} ${CMAKE_BINARY_DIR}/content_files.txt
                   COMMENT "Packing the platform's configurations" VERBATIM)
add_custom_target(platform_content ALL DEPENDS ${ARDENTIDE_DATA}/distroConfig.bytes)
add_dependencies(game platform_content)

# Tries templates and shaders with the game's own code. Programs without a screen need not wait for that.
add_library(content_trial STATIC tools/try_content/content_trial.cpp)
target_include_directories(content_trial PUBLIC tools)
target_link_libraries(content_trial PUBLIC devtools engine_screen)
add_program(try_content SOURCES tools/try_content/main.cpp USES content_trial)
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/content_tried
                   COMMAND try_content ${ARDENTIDE_DATA}
                   COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/content_tried
                   DEPENDS try_content content ${ARDENTIDE_DATA}/Common.json ${ARDENTIDE_DATA}/distroConfig.bytes
                   COMMENT "Trying content" VERBATIM)
add_custom_target(tried_content ALL DEPENDS ${CMAKE_BINARY_DIR}/content_tried)
add_dependencies(game tried_content)

# Pictures of the models, to judge them by.
add_program(model_sheet SOURCES tools/model_sheet USES engine_screen)

# Pictures of the screens. A test also uses screen_stage, to show every template.
file(GLOB stage_sources CONFIGURE_DEPENDS tools/screen_sheet/screen_*.cpp
     tools/screen_sheet/samples/*.cpp)
add_library(screen_stage STATIC ${stage_sources})
target_include_directories(screen_stage PUBLIC tools)
target_link_libraries(screen_stage PUBLIC devtools engine_screen)
add_program(screen_sheet SOURCES tools/screen_sheet/main.cpp USES screen_stage)
add_dependencies(screen_sheet content platform_content)
