# A program for each folder of benchmarks. The tests run each once; to measure:
#   cmake -S . -B build/bench -G Ninja -DCMAKE_BUILD_TYPE=Release && ninja -C build/bench benchmarks
find_package(benchmark QUIET)
if(benchmark_FOUND)
  add_custom_target(benchmarks)
  file(GLOB folders CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/bench/*)
  foreach(folder ${folders})
    if(NOT IS_DIRECTORY ${folder})
      continue()
    endif()
    get_filename_component(name ${folder} NAME)
    file(GLOB sources CONFIGURE_DEPENDS ${folder}/*.cpp)
    add_executable(bench_${name} EXCLUDE_FROM_ALL ${sources})
    target_link_libraries(bench_${name} PRIVATE game test_support benchmark::benchmark_main)
    target_precompile_headers(bench_${name} REUSE_FROM standard_headers)
    target_compile_options(bench_${name} PRIVATE ${QUICK})
    add_dependencies(benchmarks bench_${name})
    # One that crashes or finds its place no more is to be noticed; nothing is measured.
    add_test(NAME bench/${name} COMMAND bench_${name} --benchmark_min_time=0)
    # The library frees with its own calls what ours have taken.
    set_tests_properties(bench/${name} PROPERTIES TIMEOUT 600 COST 50 FAIL_REGULAR_EXPRESSION "ERROR OCCURRED"
      ENVIRONMENT "ASAN_OPTIONS=detect_leaks=0:alloc_dealloc_mismatch=0")
  endforeach()
  add_dependencies(tests benchmarks)
endif()
