# MatchVersion (sim/match/match_version.h) names the rules of a match by all sources that a tick runs, and by the tables
# that shape the land, which no server sends. This file is also the script that writes it.
set(root ${CMAKE_CURRENT_LIST_DIR}/..)
set(patterns ${root}/content/tables/map_generator_config.json ${root}/content/tables/terrain_config.json)
foreach(folder sim engine/containers engine/ecs engine/event engine/job engine/math engine/random)
  list(APPEND patterns ${root}/src/${folder}/*.cpp ${root}/src/${folder}/*.h ${root}/src/${folder}/*.proto)
endforeach()
if(NOT CMAKE_SCRIPT_MODE_FILE)
  set(as_they_come CONFIGURE_DEPENDS)
endif()
file(GLOB_RECURSE rules ${as_they_come} RELATIVE ${root} ${patterns})

if(CMAKE_SCRIPT_MODE_FILE)
  foreach(file ${rules})
    file(SHA256 ${root}/${file} digest)
    string(APPEND digests "${file} ${digest}\n")
  endforeach()
  string(SHA256 version "${digests}")
  file(WRITE match_version.cpp
       "#include \"sim/match/match_version.h\"\n\nconst std::string_view MatchVersion = \"${version}\";\n")
  return()
endif()

# A file that is deleted or renamed changes nothing that is left, but this list.
file(GENERATE OUTPUT ${CMAKE_BINARY_DIR}/match_files.txt CONTENT "${rules}")
list(TRANSFORM rules PREPEND ${root}/)
add_custom_command(OUTPUT match_version.cpp COMMAND ${CMAKE_COMMAND} -P ${CMAKE_CURRENT_LIST_FILE}
                   DEPENDS ${rules} ${CMAKE_BINARY_DIR}/match_files.txt ${CMAKE_CURRENT_LIST_FILE})
set_source_files_properties(${CMAKE_BINARY_DIR}/match_version.cpp PROPERTIES SKIP_UNITY_BUILD_INCLUSION ON)
target_sources(sim PRIVATE ${CMAKE_BINARY_DIR}/match_version.cpp)
