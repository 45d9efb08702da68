# What people edit in content/, checked and packed into data/ of the build, from where the game reads it.
file(GLOB_RECURSE packer_sources CONFIGURE_DEPENDS tools/packer/*.cpp)
list(FILTER packer_sources EXCLUDE REGEX "/main\\.cpp$")
add_library(packer STATIC ${packer_sources})
target_include_directories(packer PUBLIC tools)
pkg_check_modules(ICONS REQUIRED IMPORTED_TARGET librsvg-2.0 cairo)
target_link_libraries(packer PUBLIC sim PRIVATE PkgConfig::ICONS)
add_program(pack SOURCES tools/packer/main.cpp USES packer)

set(ARDENTIDE_DATA ${CMAKE_BINARY_DIR}/data)
file(GLOB_RECURSE content CONFIGURE_DEPENDS content/tables/*.json content/texts/*.json content/templates/*.json
     content/models/*.json content/icons/*.svg)
add_custom_command(OUTPUT ${ARDENTIDE_DATA}/Common.json ${ARDENTIDE_DATA}/Localization.json
                   COMMAND pack ${CMAKE_SOURCE_DIR}/content ${ARDENTIDE_DATA}
                   DEPENDS pack ${content}
                   COMMENT "Packing content")

# Shaders and the scripts of matches are read as they stand.
file(GLOB plain_texts CONFIGURE_DEPENDS content/shaders/*.glsl content/scripts/*.txt)
add_custom_command(OUTPUT ${ARDENTIDE_DATA}/shaders/view.glsl
                   COMMAND ${CMAKE_COMMAND} -E copy_directory ${CMAKE_SOURCE_DIR}/content/shaders ${ARDENTIDE_DATA}/shaders
                   COMMAND ${CMAKE_COMMAND} -E copy_directory ${CMAKE_SOURCE_DIR}/content/scripts ${ARDENTIDE_DATA}/scripts
                   DEPENDS ${plain_texts})
add_custom_target(content ALL DEPENDS ${ARDENTIDE_DATA}/Common.json ${ARDENTIDE_DATA}/shaders/view.glsl)
add_dependencies(game content)

# Pictures of the models, to judge them by.
add_program(model_sheet SOURCES tools/model_sheet USES engine_screen)
