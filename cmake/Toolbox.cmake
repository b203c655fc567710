# Faster builds where the machine has the tools for it.
find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/cmake/compile)
  # A precompiled header from the cache is older than the files that it was made of, and may come from another folder.
  add_compile_options("$<$<CXX_COMPILER_ID:Clang>:SHELL:-Xclang -fno-pch-timestamp>")
  set(CMAKE_CXX_COMPILE_OPTIONS_CREATE_PCH -Xclang -emit-pch -Xclang -relocatable-pch -isysroot /proc/self/cwd
                                           -Xclang -include -Xclang <PCH_HEADER> -x c++-header)
  set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -isysroot . -include-pch <PCH_FILE>)
  # Debuggers find the sources from here, where the programs are started.
  add_compile_options(-fdebug-compilation-dir=src)
endif()
find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

set(HOUSE_OBJECTS "")

find_program(FLATC flatc REQUIRED)

# The C++ headers of a folder's FlatBuffers schemas, for one target's use: "Level.fbs" is included as
# "Level_generated.h". Made by each build, since they must match the library's version.
function(house_schemas target folder headers)
  file(GLOB_RECURSE schemas CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.fbs)
  foreach(schema IN LISTS schemas)
    get_filename_component(name ${schema} NAME_WE)
    set(header ${headers}/${name}_generated.h)
    add_custom_command(OUTPUT ${header} DEPENDS ${schema} VERBATIM
                       COMMAND ${FLATC} --cpp --no-warnings -o ${headers} ${schema})
    target_sources(${target} PRIVATE ${header})
    target_include_directories(${target} SYSTEM PRIVATE ${headers})
  endforeach()
endfunction()

option(TOGETHER "Compile each subfolder of the game as one file, which takes a third of the time for all" ON)

# Puts one file for each subfolder in place of the sources. CMake's own UNITY_BUILD would name the clone in it, so that
# no other clone found it in the cache.
function(house_together list)
  foreach(source IN LISTS ${list})
    file(RELATIVE_PATH source ${CMAKE_SOURCE_DIR}/src ${source})
    get_filename_component(subfolder ${source} DIRECTORY)
    list(APPEND subfolders ${subfolder})
    string(APPEND includes_${subfolder} "#include \"${source}\"\n")
  endforeach()
  list(REMOVE_DUPLICATES subfolders)
  foreach(subfolder IN LISTS subfolders)
    set(together ${CMAKE_BINARY_DIR}/together/${subfolder}.cpp)
    file(CONFIGURE OUTPUT ${together} CONTENT "${includes_${subfolder}}" @ONLY)
    list(APPEND files ${together})
  endforeach()
  set(${list} ${files} PARENT_SCOPE)
endfunction()

# house_library(folder libraries...): all sources below src/<folder> as one object library, if there are any.
function(house_library folder)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
  # The server and the build's tools take single files from the engine and the services.
  if(TOGETHER AND NOT folder MATCHES "^(engine|online)$")
    house_together(sources)
  endif()
  add_library(${folder} OBJECT ${sources})
  target_include_directories(${folder} PUBLIC ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${folder} PUBLIC ${ARGN})
  house_schemas(${folder} ${folder} ${CMAKE_BINARY_DIR}/schemas)
  if(folder STREQUAL "engine")
    target_compile_options(${folder} PRIVATE $<$<CONFIG:Quick>:-O2>)
  endif()
  if(folder MATCHES "^(engine|online)$")
    target_precompile_headers(${folder} PRIVATE <engine/Precompiled.h>)
  elseif(folder STREQUAL "foundation")
    target_precompile_headers(${folder} PRIVATE <foundation/Precompiled.h>)
  else()
    target_precompile_headers(${folder} REUSE_FROM foundation)
  endif()
  set(HOUSE_OBJECTS ${HOUSE_OBJECTS} ${folder} PARENT_SCOPE)
endfunction()

# Runs <folder>_tests in quarters, so that no core waits for the longest program.
function(house_quarters folder)
  foreach(quarter RANGE 3)
    add_test(NAME ${folder}.${quarter} COMMAND ${folder}_tests --gtest_brief=1 WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    set_tests_properties(${folder}.${quarter} PROPERTIES ENVIRONMENT "GTEST_TOTAL_SHARDS=4;GTEST_SHARD_INDEX=${quarter}")
  endforeach()
endfunction()

# One test program for each folder of tests/, but for what they share.
function(house_tests)
  find_package(GTest REQUIRED)
  file(GLOB_RECURSE support CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/support/*.cpp)
  add_library(test_support OBJECT ${support})
  target_include_directories(test_support PRIVATE ${CMAKE_SOURCE_DIR}/tests)
  target_link_libraries(test_support PUBLIC ${HOUSE_OBJECTS} GTest::gmock)
  target_precompile_headers(test_support PRIVATE <support/Precompiled.h>)
  # The longest first, so that all end together: who plays the whole game for days, or on several devices.
  set(longest whole account events social services story store village tools)
  list(REMOVE_ITEM ARGN ${longest})
  list(REVERSE ARGN)
  list(PREPEND ARGN ${longest})
  foreach(folder IN LISTS ARGN)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp)
    if(sources)
      add_executable(${folder}_tests ${sources})
      target_include_directories(${folder}_tests PRIVATE ${CMAKE_SOURCE_DIR}/tests)
      # The engine first: of an inline function that many have, the linker takes the first, which is optimized there.
      target_link_libraries(${folder}_tests PRIVATE ${HOUSE_OBJECTS} test_support GTest::gtest_main)
      target_precompile_headers(${folder}_tests REUSE_FROM test_support)
      house_quarters(${folder})
      add_dependencies(${folder}_tests art)
    endif()
  endforeach()
endfunction()

# The one test program of a release. Of the tools it takes only the reader of the tests' own levels.
function(house_release_test)
  find_package(GTest REQUIRED)
  set(support Faults GameTest PreparedRecord Reports Runs TestDevice WayToPlay WebSimulation)
  list(TRANSFORM support REPLACE ".+" "tests/support/\\0.cpp")
  add_executable(release_tests tests/release/ReleaseTest.cpp ${support} src/tools/levels/LevelTextForm.cpp
                               src/tools/levels/LevelTextReader.cpp)
  target_include_directories(release_tests PRIVATE ${CMAKE_SOURCE_DIR}/tests)
  target_link_libraries(release_tests PRIVATE ${HOUSE_OBJECTS} GTest::gmock GTest::gtest_main)
  target_precompile_headers(release_tests PRIVATE <support/Precompiled.h>)
  house_quarters(release)
  add_dependencies(release_tests game)
endfunction()

# All benchmarks in one program, so that two builds can be compared run by run.
function(house_benchmarks)
  find_package(benchmark REQUIRED)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/bench/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/bench/online/load/")
  add_executable(benchmarks ${sources})
  target_link_libraries(benchmarks PRIVATE ${HOUSE_OBJECTS} benchmark::benchmark_main)
  # One of them starts the game itself, another plays tests that fill popups.
  add_dependencies(benchmarks game)
  if(TARGET events_tests)
    add_dependencies(benchmarks events_tests social_tests store_tests level_tests progression_tests village_tests)
  endif()
endfunction()
