# A wing is a library whose include path holds only itself and the wings that it may use, so including any other wing
# does not compile. Includes begin with the wing's name: #include "engine/base/log.h".

function(wing_include_root name result)
  set(root ${CMAKE_BINARY_DIR}/include/${name})
  file(MAKE_DIRECTORY ${root})
  file(CREATE_LINK ${CMAKE_SOURCE_DIR}/src/${name} ${root}/${name} SYMBOLIC)
  set(${result} ${root} PARENT_SCOPE)
endfunction()

# add_wing(NAME [USES wings...] [LIBRARIES libraries...] [WITHOUT folders...]): the library of all sources below
# src/NAME, except the folders after WITHOUT.
function(add_wing name)
  cmake_parse_arguments(WING "" "" "USES;LIBRARIES;WITHOUT" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${name}/*.cpp)
  foreach(folder ${WING_WITHOUT})
    list(FILTER sources EXCLUDE REGEX "/src/${name}/${folder}/")
  endforeach()
  wing_include_root(${name} include_root)
  add_library(${name} STATIC ${sources})
  target_include_directories(${name} PUBLIC ${include_root})
  target_link_libraries(${name} PUBLIC ${WING_USES} ${WING_LIBRARIES} fmt::fmt Threads::Threads)
endfunction()

# add_wing_part(WING FOLDER LIBRARIES libraries...): the library WING_FOLDER, from a folder that add_wing left out. Only
# programs that use it load its libraries.
function(add_wing_part wing folder)
  cmake_parse_arguments(PART "" "" "LIBRARIES" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${wing}/${folder}/*.cpp)
  add_library(${wing}_${folder} STATIC ${sources})
  target_link_libraries(${wing}_${folder} PUBLIC ${wing} PRIVATE ${PART_LIBRARIES})
endfunction()

# add_wing_messages(NAME FILE): Protocol Buffers messages, src/FILE.proto. Sources include "FILE.pb.h".
function(add_wing_messages name file)
  find_package(Protobuf REQUIRED)
  set(root ${CMAKE_BINARY_DIR}/messages)
  file(MAKE_DIRECTORY ${root})
  add_custom_command(OUTPUT ${root}/${file}.pb.cc ${root}/${file}.pb.h
                     COMMAND protobuf::protoc -I ${CMAKE_SOURCE_DIR}/src --cpp_out ${root} ${file}.proto
                     DEPENDS ${CMAKE_SOURCE_DIR}/src/${file}.proto VERBATIM)
  add_custom_target(${name}_messages DEPENDS ${root}/${file}.pb.h)
  add_dependencies(${name} ${name}_messages)
  target_sources(${name} PRIVATE ${root}/${file}.pb.cc)
  target_include_directories(${name} SYSTEM PUBLIC ${root})
  target_link_libraries(${name} PRIVATE protobuf::libprotobuf)
endfunction()

# add_program(NAME SOURCES folders-or-files... USES wings...)
function(add_program name)
  cmake_parse_arguments(PROGRAM "" "" "SOURCES;USES" ${ARGN})
  set(sources)
  foreach(entry ${PROGRAM_SOURCES})
    if(IS_DIRECTORY ${CMAKE_SOURCE_DIR}/${entry})
      file(GLOB_RECURSE found CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${entry}/*.cpp)
      list(APPEND sources ${found})
    else()
      list(APPEND sources ${entry})
    endif()
  endforeach()
  add_executable(${name} ${sources})
  target_link_libraries(${name} PRIVATE ${PROGRAM_USES})
endfunction()

# What the test programs share: tests/support with their main().
function(add_test_support)
  find_package(GTest REQUIRED)
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/support/*.cpp)
  add_library(test_support STATIC ${sources})
  target_include_directories(test_support PUBLIC ${CMAKE_SOURCE_DIR}/tests)
  cmake_path(RELATIVE_PATH CMAKE_SOURCE_DIR BASE_DIRECTORY ${CMAKE_BINARY_DIR} OUTPUT_VARIABLE way)
  set_source_files_properties(${CMAKE_SOURCE_DIR}/tests/support/source_folder.cpp
                              PROPERTIES COMPILE_DEFINITIONS SOURCES_FROM_BUILD="${way}")
  target_compile_definitions(test_support PRIVATE $<$<BOOL:${ARDENTIDE_SANITIZE}>:SANITIZED>)
  target_link_libraries(test_support PUBLIC engine GTest::gmock)
  target_compile_options(test_support PUBLIC $<$<CONFIG:RelWithDebInfo>:-O0>) # Compiling takes longer than the tests.
endfunction()

# add_wing_tests(NAME [SHARDS n] [LIBRARIES libraries...]): the tests below tests/NAME, one program. For ctest it is n
# tests that run side by side, each with its share of the cases.
function(add_wing_tests name)
  cmake_parse_arguments(TESTS "" "SHARDS" "LIBRARIES" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${name}/*.cpp)
  if(NOT sources)
    return()
  endif()
  add_executable(${name}_tests ${sources})
  target_link_libraries(${name}_tests PRIVATE test_support ${name} ${TESTS_LIBRARIES})
  add_dependencies(${name}_tests content)
  if(NOT TESTS_SHARDS)
    set(TESTS_SHARDS 1)
  endif()
  foreach(shard RANGE 1 ${TESTS_SHARDS})
    math(EXPR index "${shard} - 1")
    add_test(NAME ${name}_tests.${shard} COMMAND ${name}_tests --gtest_brief=1)
    set_tests_properties(${name}_tests.${shard} PROPERTIES
                         ENVIRONMENT "GTEST_TOTAL_SHARDS=${TESTS_SHARDS};GTEST_SHARD_INDEX=${index}")
  endforeach()
endfunction()

# The benchmarks below bench/NAME, one program. It is built when it is named, or with the target `benchmarks`.
add_custom_target(benchmarks)
function(add_wing_bench name)
  cmake_parse_arguments(BENCH "" "" "LIBRARIES" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/bench/${name}/*.cpp)
  if(NOT sources)
    return()
  endif()
  find_package(benchmark REQUIRED)
  add_executable(${name}_bench EXCLUDE_FROM_ALL ${sources} ${CMAKE_SOURCE_DIR}/bench/support/main.cpp)
  target_include_directories(${name}_bench PRIVATE ${CMAKE_SOURCE_DIR}/bench)
  target_link_libraries(${name}_bench PRIVATE ${name} ${BENCH_LIBRARIES} benchmark::benchmark)
  add_dependencies(benchmarks ${name}_bench content)
endfunction()
