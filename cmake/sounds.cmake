# Renders content/sounds into data/Sfx of the build. That takes seconds, so pack_sounds links only the engine files that
# it needs, and other changes do not render the sounds again.
pkg_check_modules(SYNTHESIZER REQUIRED IMPORTED_TARGET fluidsynth)
find_file(ARDENTIDE_SOUND_FONT TimGM6mb.sf2 PATH_SUFFIXES share/sounds/sf2 REQUIRED DOC "A General MIDI sound font")

file(GLOB sound_packer_sources CONFIGURE_DEPENDS tools/sound_packer/*.cpp)
list(FILTER sound_packer_sources EXCLUDE REGEX "/main\\.cpp$")
add_library(sound_packer STATIC ${sound_packer_sources})
target_include_directories(sound_packer PUBLIC tools ${CMAKE_BINARY_DIR}/include/engine)
target_link_libraries(sound_packer PRIVATE fmt::fmt PkgConfig::SYNTHESIZER)

set(engine_files base/log files/files program/options program/program sound/audio_clip text/strings)
list(TRANSFORM engine_files REPLACE "(.+)" "src/engine/\\1.cpp")
add_executable(pack_sounds tools/sound_packer/main.cpp ${engine_files})
target_link_libraries(pack_sounds PRIVATE sound_packer fmt::fmt)

file(GLOB_RECURSE sounds CONFIGURE_DEPENDS content/sounds/*.sounds content/sounds/*.score)
file(GENERATE OUTPUT ${CMAKE_BINARY_DIR}/sound_files.txt CONTENT "${sounds}") # Changes when one is deleted.
add_custom_command(OUTPUT ${ARDENTIDE_DATA}/sfx_paths.json
                   COMMAND pack_sounds ${CMAKE_SOURCE_DIR}/content/sounds ${ARDENTIDE_SOUND_FONT} ${ARDENTIDE_DATA}
                   DEPENDS pack_sounds ${sounds} ${CMAKE_BINARY_DIR}/sound_files.txt
                   COMMENT "Rendering sounds" VERBATIM)
add_custom_target(sounds ALL DEPENDS ${ARDENTIDE_DATA}/sfx_paths.json)
add_dependencies(game sounds)
