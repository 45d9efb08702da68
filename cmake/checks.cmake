# Targets that only check the sources.

# One file that includes every header of src and tools. Two classes of one name would link without an error and share
# their inline functions, but here they do not compile.
file(GLOB_RECURSE headers CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR} src/*.h tools/*.h)
list(TRANSFORM headers REPLACE "^(src|tools)/(.*)$" "#include \"\\2\"\n")
list(JOIN headers "" includes)
file(CONFIGURE OUTPUT all_headers.cpp CONTENT "${includes}")
add_library(all_headers OBJECT EXCLUDE_FROM_ALL ${CMAKE_BINARY_DIR}/all_headers.cpp)
target_include_directories(all_headers PRIVATE src tools ${CMAKE_BINARY_DIR}/include/engine)
target_compile_options(all_headers PRIVATE -O0 -g0)
target_link_libraries(all_headers PRIVATE fmt::fmt)

# The engine's jobs, tasks and ECS with their tests, under the thread sanitizer. Built only when named.
file(GLOB threaded CONFIGURE_DEPENDS src/engine/base/*.cpp src/engine/time/*.cpp src/engine/files/folders.cpp
     tests/support/*.cpp)
foreach(folder job ecs task)
  file(GLOB sources CONFIGURE_DEPENDS src/engine/${folder}/*.cpp tests/engine/${folder}/*.cpp)
  list(APPEND threaded ${sources})
endforeach()
add_executable(thread_tests EXCLUDE_FROM_ALL ${threaded})
target_include_directories(thread_tests PRIVATE tests ${CMAKE_BINARY_DIR}/include/engine)
target_compile_definitions(thread_tests PRIVATE SANITIZED)
target_compile_options(thread_tests PRIVATE -fsanitize=thread -O1)
target_link_options(thread_tests PRIVATE -fsanitize=thread)
target_link_libraries(thread_tests PRIVATE fmt::fmt Threads::Threads GTest::gmock)
