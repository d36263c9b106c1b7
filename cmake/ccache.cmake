# With the tree's own root as base directory, every work tree and every fresh clone shares one cache.
find_program(CCACHE ccache)
# Where root has left folders in the cache, it would fail at every file.
execute_process(
  COMMAND sh -c "cache=$(\"$1\" -k cache_dir) && mkdir -p \"$cache\" && test -z \"$(find \"$cache\" -maxdepth 2 -type d ! -writable)\""
    - ${CCACHE}
  RESULT_VARIABLE NO_CCACHE ERROR_QUIET)
if(CCACHE AND NO_CCACHE EQUAL 0)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env
    CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1 CCACHE_DEPEND=1
    CCACHE_SLOPPINESS=pch_defines,time_macros
    ${CCACHE})
  if(CMAKE_CXX_COMPILER_ID STREQUAL Clang)
    add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
    # As CMake writes it, the tree's own path would count.
    set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -include <PCH_HEADER>)
  else()
    add_compile_options(-fpch-preprocess)
  endif()
endif()

# Precompiled headers of the same sources differ in their bytes and hold paths of their tree. So each tree makes its
# own, and a checksum of all they hold, beside them, says whether they are the same.
function(share_precompiled_headers name)
  set_target_properties(${name} PROPERTIES CXX_COMPILER_LAUNCHER "${CMAKE_SOURCE_DIR}/cmake/precompile;${CMAKE_SOURCE_DIR}")
endfunction()
