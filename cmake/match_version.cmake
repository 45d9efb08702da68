# MatchVersion (sim/match/match_version.h) names the rules of a match by all sources that a tick runs. This file is also
# the script that writes it.
set(sources ${CMAKE_CURRENT_LIST_DIR}/../src)
if(NOT CMAKE_SCRIPT_MODE_FILE)
  set(as_they_come CONFIGURE_DEPENDS)
endif()
file(GLOB_RECURSE rules ${as_they_come} RELATIVE ${sources} ${sources}/sim/* ${sources}/engine/containers/*
     ${sources}/engine/ecs/* ${sources}/engine/math/* ${sources}/engine/random/*)

if(CMAKE_SCRIPT_MODE_FILE)
  foreach(file ${rules})
    file(SHA256 ${sources}/${file} digest)
    string(APPEND digests "${file} ${digest}\n")
  endforeach()
  string(SHA256 version "${digests}")
  file(WRITE match_version.cpp
       "#include \"sim/match/match_version.h\"\n\nconst std::string_view MatchVersion = \"${version}\";\n")
  return()
endif()

list(TRANSFORM rules PREPEND ${sources}/)
add_custom_command(OUTPUT match_version.cpp COMMAND ${CMAKE_COMMAND} -P ${CMAKE_CURRENT_LIST_FILE}
                   DEPENDS ${rules} ${CMAKE_CURRENT_LIST_FILE})
set_source_files_properties(${CMAKE_BINARY_DIR}/match_version.cpp PROPERTIES SKIP_UNITY_BUILD_INCLUSION ON)
target_sources(sim PRIVATE ${CMAKE_BINARY_DIR}/match_version.cpp)
