# MatchVersion (sim/match/match_version.h) is a hash of all code that a tick can reach: the sources of `sim`, and the
# engine files that they include, directly or not. Comments and layout don't count. This file is also the script that
# writes the version.
set(sources ${CMAKE_CURRENT_LIST_DIR}/../src)

if(CMAKE_SCRIPT_MODE_FILE)
  cmake_minimum_required(VERSION 3.25)
  file(GLOB_RECURSE reached RELATIVE ${sources} ${sources}/sim/*.cpp ${sources}/sim/*.h ${sources}/sim/*.proto)
  set(waiting ${reached})
  while(waiting)
    list(POP_FRONT waiting file)
    file(READ ${sources}/${file} code)
    string(REGEX MATCHALL "#include \"[^\"]+" includes "${code}")
    foreach(include ${includes})
      string(REGEX REPLACE "#include \"(.*)\\.h" "\\1" included ${include})
      foreach(next ${included}.h ${included}.cpp)
        if(EXISTS ${sources}/${next} AND NOT next IN_LIST reached)
          list(APPEND reached ${next})
          list(APPEND waiting ${next})
        endif()
      endforeach()
    endforeach()
    string(REGEX REPLACE "(^|[ \n])//[^\n]*" "" code "${code}")
    string(REGEX REPLACE "[ \n]+" "" code "${code}")
    string(SHA256 digest "${code}")
    string(APPEND digests ${digest})
  endwhile()
  string(SHA256 version ${digests})
  file(CONFIGURE OUTPUT match_version.cpp CONTENT
       "#include \"sim/match/match_version.h\"\n\nconst std::string_view MatchVersion = \"${version}\";\n")
  return()
endif()

# Lists the files, so that the version is computed again when one is deleted or renamed.
file(GLOB_RECURSE rules CONFIGURE_DEPENDS ${sources}/sim/*.cpp ${sources}/sim/*.h ${sources}/sim/*.proto
     ${sources}/engine/*.cpp ${sources}/engine/*.h)
file(GENERATE OUTPUT ${CMAKE_BINARY_DIR}/match_files.txt CONTENT "${rules}")
add_custom_command(OUTPUT match_version.cpp COMMAND ${CMAKE_COMMAND} -P ${CMAKE_CURRENT_LIST_FILE}
                   DEPENDS ${rules} ${CMAKE_BINARY_DIR}/match_files.txt ${CMAKE_CURRENT_LIST_FILE} VERBATIM)
set_source_files_properties(${CMAKE_BINARY_DIR}/match_version.cpp PROPERTIES SKIP_UNITY_BUILD_INCLUSION ON)
target_sources(sim PRIVATE ${CMAKE_BINARY_DIR}/match_version.cpp)
