# With the tree's own root as base directory, every work tree and every fresh clone shares one cache.
find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env
    CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
    CCACHE_PCH_EXTSUM=1
    ${CCACHE})
  add_compile_options(-fpch-preprocess)
  # Two precompiled headers of the same sources differ in their bytes; this says that they are the same.
  file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/CMakeFiles/standard_headers.dir/cmake_pch.hxx.gch.sum
    CONTENT "standard headers of ${CMAKE_CXX_COMPILER_ID} ${CMAKE_CXX_COMPILER_VERSION}\n")
endif()
