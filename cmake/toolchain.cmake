# What every target is compiled and linked with.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/bin)

# Compilers and CMake look into /usr/local first, but the libraries there may not fit Debian's.
file(GLOB foreign_headers /usr/local/include/*)
if(foreign_headers)
  set(CMAKE_PREFIX_PATH /usr)
  set(system_headers ${CMAKE_CXX_IMPLICIT_INCLUDE_DIRECTORIES})
  list(REMOVE_ITEM system_headers /usr/local/include)
  list(TRANSFORM system_headers PREPEND -isystem)
  add_compile_options(-nostdinc ${system_headers})
endif()

# A match must give the same result in every build: integers wrap, floats are never fused or reordered.
add_compile_options(-fwrapv -ffp-contract=off -fno-strict-aliasing -Wall -Wextra -Wno-missing-field-initializers)
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
  add_compile_options(-Wshadow=local
                      -Wno-subobject-linkage) # g++ takes the sources of a unity build for headers.
endif()
if(ARDENTIDE_WERROR)
  add_compile_options(-Werror)
endif()

if(ARDENTIDE_SANITIZE)
  # signed-integer-overflow is defined here (-fwrapv), so the sanitizer must not report it.
  add_compile_options(-fsanitize=address,undefined -fno-sanitize=signed-integer-overflow
                      -fno-sanitize-recover=undefined -fno-omit-frame-pointer
                      $<$<CXX_COMPILER_ID:GNU>:-Wno-maybe-uninitialized>) # The sanitizers' code causes false warnings.
  add_link_options(-fsanitize=address,undefined)
endif()

# Sources in a batch share the parsing of headers. __FILE__ is relative, so that work trees share the compiler's cache.
set(CMAKE_UNITY_BUILD_BATCH_SIZE 16)
add_compile_options(-fmacro-prefix-map=${CMAKE_SOURCE_DIR}/=)

# The cache is shared by all work trees, so paths in this folder are made relative. ccache cannot do so in its lists of
# dependencies if a path has a blank: other trees would then watch the sources here instead of their own.
find_program(CCACHE ccache)
if(CCACHE AND NOT CMAKE_SOURCE_DIR MATCHES " ")
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 ccache)
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

find_package(Threads REQUIRED)
find_package(fmt REQUIRED)
