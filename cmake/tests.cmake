enable_testing()
find_package(GTest REQUIRED)

set(TEST_SHARDS 4)
set(PLAY_SHARDS 16)  # whole journeys take most of the time, so they begin first

# A failure names its file as seen from here, whichever clone has compiled it.
add_compile_options(-fmacro-prefix-map=${CMAKE_SOURCE_DIR}/=)

precompiled_headers(test_headers "" ${STANDARD_HEADERS} <gmock/gmock.h> <gtest/gtest.h>)
target_link_libraries(test_headers PUBLIC GTest::gtest)

# A program for each folder of tests; `support` holds what several of them share.
file(GLOB_RECURSE support CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/support/*.cpp)
add_library(test_support OBJECT ${support})
target_link_libraries(test_support PUBLIC libraries GTest::gtest)
target_precompile_headers(test_support REUSE_FROM test_headers)

file(GLOB folders CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/*)
foreach(folder ${folders})
  get_filename_component(name ${folder} NAME)
  if(NOT IS_DIRECTORY ${folder} OR name STREQUAL "support")
    continue()
  endif()
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  if(NOT sources)
    continue()
  endif()
  add_executable(test_${name} EXCLUDE_FROM_ALL ${sources})
  target_link_libraries(test_${name} PRIVATE game test_support GTest::gmock GTest::gtest_main)
  target_precompile_headers(test_${name} REUSE_FROM test_headers)
  # A process for each test would load the game some thousand times.
  set(shards ${TEST_SHARDS})
  set(cost 1)
  if(name STREQUAL "play")
    set(shards ${PLAY_SHARDS})
    set(cost 100)
  endif()
  foreach(shard RANGE 1 ${shards})
    math(EXPR index "${shard} - 1")
    add_test(NAME ${name}/${shard} COMMAND test_${name})
    set_tests_properties(${name}/${shard} PROPERTIES TIMEOUT 600 COST ${cost}
      ENVIRONMENT "GTEST_TOTAL_SHARDS=${shards};GTEST_SHARD_INDEX=${index};GTEST_BRIEF=1")
  endforeach()
  set_property(GLOBAL APPEND PROPERTY TEST_PROGRAMS test_${name})
endforeach()
add_dependencies(test_play ostravins)
get_property(programs GLOBAL PROPERTY TEST_PROGRAMS)
add_custom_target(tests DEPENDS ${programs})
