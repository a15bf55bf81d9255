# Warnings and sanitizers for everything of ours.
add_library(halvex_options INTERFACE)
target_include_directories(halvex_options INTERFACE ${CMAKE_SOURCE_DIR}/src ${CMAKE_BINARY_DIR}/generated)
# One way for all, or the programs could not use the headers that were compiled for the libraries.
target_compile_options(halvex_options INTERFACE -fPIC)
# A failing test names its source from the project's root on, not in the clone that has filled the cache.
target_compile_options(halvex_options INTERFACE -fmacro-prefix-map=${CMAKE_SOURCE_DIR}/=)
target_compile_options(halvex_options INTERFACE -Wall -Wextra -Werror=return-type -Wno-missing-field-initializers)
# GCC takes the files of a batch for headers, and would warn of every class that is local to one.
# It also takes whatever is found by a temporary name for a part of that name.
target_compile_options(halvex_options INTERFACE
  "$<$<CXX_COMPILER_ID:GNU>:-Wno-subobject-linkage;-Wno-dangling-reference>")
target_compile_definitions(halvex_options INTERFACE
  QT_NO_CAST_TO_ASCII QT_NO_FOREACH QT_MESSAGELOGCONTEXT)
if(HALVEX_SANITIZE)
  # The web engine is built without type information: the check of dynamic types would take its objects for damaged.
  target_compile_options(halvex_options INTERFACE
    -fsanitize=address,undefined -fno-sanitize=vptr -fno-omit-frame-pointer -O0 -g1)
  target_link_options(halvex_options INTERFACE -fsanitize=address,undefined)
endif()
if(HALVEX_FUZZ)
  set(fuzz_options -fsanitize=fuzzer-no-link,address,undefined -fno-sanitize-recover=undefined)
  target_compile_options(halvex_options INTERFACE ${fuzz_options} -g1)
  target_link_options(halvex_options INTERFACE ${fuzz_options})
endif()

# Precompiled headers, shared by all libraries: without and with widgets; for tests, with the test framework on top.
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/pch.cpp CONTENT "")
function(halvex_pch name qt)
  add_library(${name} STATIC ${CMAKE_BINARY_DIR}/pch.cpp)
  target_link_libraries(${name} PUBLIC halvex_options ${qt} Qt6::Network)
  target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR})
  target_precompile_headers(${name} PRIVATE ${ARGN} <QtNetwork> <algorithm> <functional> <map> <memory> <vector>)
  set_target_properties(${name} PROPERTIES AUTOMOC OFF)
endfunction()
halvex_pch(halvex_pch Qt6::Core <QtCore>)
halvex_pch(halvex_pch_gui Qt6::Widgets <QtWidgets>)
set(for_tests <gtest/gtest.h> <gmock/gmock.h> <tests/support/PrintValues.h>)
halvex_pch(halvex_pch_tests Qt6::Core <QtCore> ${for_tests})
halvex_pch(halvex_pch_tests_gui Qt6::Widgets <QtWidgets> ${for_tests})
# Their flags must be those of the tests.
target_link_libraries(halvex_pch_tests PUBLIC GTest::gtest GTest::gmock)
target_link_libraries(halvex_pch_tests_gui PUBLIC GTest::gtest GTest::gmock)

function(halvex_use_pch target gui)
  set(pch halvex_pch${ARGN})
  if(gui)
    string(APPEND pch _gui)
  endif()
  target_link_libraries(${target} PUBLIC ${pch})
  target_precompile_headers(${target} REUSE_FROM ${pch})
endfunction()

# moc does not notice a header that is new since its last run; a new file leads to a new configuration, and that here.
function(halvex_run_moc target)
  file(REMOVE ${CMAKE_CURRENT_BINARY_DIR}/${target}_autogen/timestamp)
endfunction()

# halvex_library(core LINKS a b [GUI] [WITHOUT folder …]): every source below this folder, as halvex_core.
function(halvex_library name)
  cmake_parse_arguments(A "GUI" "" "LINKS;WITHOUT" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp ${CMAKE_CURRENT_SOURCE_DIR}/*.h)
  foreach(folder IN LISTS A_WITHOUT)
    file(GLOB_RECURSE others ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/*)
    list(REMOVE_ITEM sources ${others})
  endforeach()
  add_library(halvex_${name} STATIC ${sources})
  set_target_properties(halvex_${name} PROPERTIES LINKER_LANGUAGE CXX)
  target_link_libraries(halvex_${name} PUBLIC ${A_LINKS})
  halvex_use_pch(halvex_${name} "${A_GUI}")
  halvex_batch(halvex_${name})
  halvex_run_moc(halvex_${name})
endfunction()

# halvex_tests(core LINKS halvex_core [GUI] [COST 1]): every source in tests/core as one program, each test a CTest case.
# Where CTest has yet to learn how long they take, those that cost most begin first.
function(halvex_tests name)
  cmake_parse_arguments(A "GUI" "COST" "LINKS" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${name}/*.cpp ${CMAKE_CURRENT_SOURCE_DIR}/${name}/*.h)
  if(NOT sources)
    return()
  endif()
  if(NOT A_COST)
    set(A_COST 0)
  endif()
  add_executable(test_${name} ${sources})
  target_link_libraries(test_${name} PRIVATE ${A_LINKS})
  target_include_directories(test_${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests ${CMAKE_SOURCE_DIR})
  # Tests run in the build folder. Paths from there are the same in every checkout, so that compiled tests are shared.
  file(RELATIVE_PATH source ${CMAKE_BINARY_DIR} ${CMAKE_SOURCE_DIR})
  target_compile_definitions(test_${name} PRIVATE HALVEX_SOURCE_DIR="${source}" HALVEX_BINARY_DIR=".")
  if(A_GUI)
    target_link_libraries(test_${name} PRIVATE halvex_tests_main_gui)
  else()
    target_link_libraries(test_${name} PRIVATE halvex_tests_main)
  endif()
  set_target_properties(test_${name} PROPERTIES AUTOMOC OFF)
  halvex_use_pch(test_${name} "${A_GUI}" _tests)
  halvex_batch(test_${name})
  include(GoogleTest)
  gtest_discover_tests(test_${name} TEST_PREFIX "${name}." DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60
    PROPERTIES TIMEOUT 600 COST ${A_COST} ENVIRONMENT "QT_QPA_PLATFORM=offscreen;LC_ALL=C.UTF-8")
endfunction()

# The main function of all test programs. Windows are tested in the program's own application object.
function(halvex_tests_main)
  add_library(halvex_tests_main STATIC support/main.cpp)
  halvex_use_pch(halvex_tests_main "" _tests)
  add_library(halvex_tests_main_gui STATIC support/main.cpp)
  target_compile_definitions(halvex_tests_main_gui PRIVATE HALVEX_TEST_GUI)
  target_link_libraries(halvex_tests_main_gui PUBLIC halvex_windows Qt6::Test)
  halvex_use_pch(halvex_tests_main_gui GUI _tests)
  set_target_properties(halvex_tests_main halvex_tests_main_gui PROPERTIES AUTOMOC OFF)
endfunction()

# halvex_benchmark(texts LINKS halvex_core [GUI]): bench/texts.cpp as bench_texts.
function(halvex_benchmark name)
  cmake_parse_arguments(A "GUI" "" "LINKS" ${ARGN})
  add_executable(bench_${name} ${CMAKE_CURRENT_SOURCE_DIR}/${name}.cpp)
  target_link_libraries(bench_${name} PRIVATE ${A_LINKS})
  target_include_directories(bench_${name} PRIVATE ${CMAKE_SOURCE_DIR})
  target_compile_definitions(bench_${name} PRIVATE HALVEX_BINARY_DIR="${CMAKE_BINARY_DIR}")
  halvex_use_pch(bench_${name} "${A_GUI}")
endfunction()
