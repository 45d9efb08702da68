# What people edit in content/, checked and packed into data/ of the build, from where the game reads it.
add_library(packer STATIC tools/packer/cells.cpp tools/packer/checks.cpp tools/packer/pack.cpp
                          tools/packer/source_table.cpp)
target_include_directories(packer PUBLIC tools)
target_link_libraries(packer PUBLIC sim)
add_program(pack SOURCES tools/packer/main.cpp USES packer)

set(ARDENTIDE_DATA ${CMAKE_BINARY_DIR}/data)
file(GLOB_RECURSE content CONFIGURE_DEPENDS content/tables/*.json content/texts/*.json content/templates/*.json)
add_custom_command(OUTPUT ${ARDENTIDE_DATA}/Common.json ${ARDENTIDE_DATA}/Localization.json
                   COMMAND pack ${CMAKE_SOURCE_DIR}/content ${ARDENTIDE_DATA}
                   DEPENDS pack ${content}
                   COMMENT "Packing content")
add_custom_target(content ALL DEPENDS ${ARDENTIDE_DATA}/Common.json)
add_dependencies(game content)
