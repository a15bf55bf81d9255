# Warnings and sanitizers for everything of ours.
add_library(halvex_options INTERFACE)
target_include_directories(halvex_options INTERFACE ${CMAKE_SOURCE_DIR}/src)
target_compile_options(halvex_options INTERFACE -Wall -Wextra -Werror=return-type -Wno-missing-field-initializers)
target_compile_definitions(halvex_options INTERFACE
  QT_NO_CAST_TO_ASCII QT_NO_FOREACH QT_MESSAGELOGCONTEXT
  HALVEX_VERSION="${PROJECT_VERSION}")
if(HALVEX_SANITIZE)
  target_compile_options(halvex_options INTERFACE -fsanitize=address,undefined -fno-omit-frame-pointer -O1 -g1)
  target_link_options(halvex_options INTERFACE -fsanitize=address,undefined)
endif()

# Two precompiled headers, shared by all libraries: without and with widgets.
file(WRITE ${CMAKE_BINARY_DIR}/pch.cpp "")
add_library(halvex_pch STATIC ${CMAKE_BINARY_DIR}/pch.cpp)
target_link_libraries(halvex_pch PUBLIC halvex_options Qt6::Core Qt6::Network)
target_precompile_headers(halvex_pch PRIVATE <QtCore> <QtNetwork> <algorithm> <functional> <map> <memory> <vector>)
add_library(halvex_pch_gui STATIC ${CMAKE_BINARY_DIR}/pch.cpp)
target_link_libraries(halvex_pch_gui PUBLIC halvex_options Qt6::Widgets Qt6::Network)
target_precompile_headers(halvex_pch_gui PRIVATE <QtWidgets> <QtNetwork> <algorithm> <functional> <map> <memory> <vector>)
set_target_properties(halvex_pch halvex_pch_gui PROPERTIES AUTOMOC OFF)

function(halvex_use_pch target gui)
  if(gui)
    target_link_libraries(${target} PUBLIC halvex_pch_gui)
    target_precompile_headers(${target} REUSE_FROM halvex_pch_gui)
  else()
    target_link_libraries(${target} PUBLIC halvex_pch)
    target_precompile_headers(${target} REUSE_FROM halvex_pch)
  endif()
endfunction()

# moc does not notice a header that is new since its last run; a new file leads to a new configuration, and that here.
function(halvex_run_moc target)
  file(REMOVE ${CMAKE_CURRENT_BINARY_DIR}/${target}_autogen/timestamp)
endfunction()

# halvex_library(core LINKS a b [GUI] [WITHOUT folder]): every source below this folder, as halvex_core.
function(halvex_library name)
  cmake_parse_arguments(A "GUI" "WITHOUT" "LINKS" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp ${CMAKE_CURRENT_SOURCE_DIR}/*.h)
  if(A_WITHOUT)
    list(FILTER sources EXCLUDE REGEX "^${CMAKE_CURRENT_SOURCE_DIR}/${A_WITHOUT}/")
  endif()
  add_library(halvex_${name} STATIC ${sources})
  set_target_properties(halvex_${name} PROPERTIES LINKER_LANGUAGE CXX)
  target_link_libraries(halvex_${name} PUBLIC ${A_LINKS})
  halvex_use_pch(halvex_${name} "${A_GUI}")
  halvex_run_moc(halvex_${name})
endfunction()

# halvex_tests(core LINKS halvex_core [GUI]): every source in tests/core as one program, each test a CTest case.
function(halvex_tests name)
  cmake_parse_arguments(A "GUI" "" "LINKS" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${name}/*.cpp ${CMAKE_CURRENT_SOURCE_DIR}/${name}/*.h)
  if(NOT sources)
    return()
  endif()
  add_executable(test_${name} ${sources} ${CMAKE_SOURCE_DIR}/tests/support/main.cpp)
  target_link_libraries(test_${name} PRIVATE ${A_LINKS} GTest::gtest GTest::gmock)
  target_include_directories(test_${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests ${CMAKE_SOURCE_DIR})
  # Tests run in the build folder. Paths from there are the same in every checkout, so that compiled tests are shared.
  file(RELATIVE_PATH source ${CMAKE_BINARY_DIR} ${CMAKE_SOURCE_DIR})
  target_compile_definitions(test_${name} PRIVATE HALVEX_SOURCE_DIR="${source}" HALVEX_BINARY_DIR=".")
  if(A_GUI)
    # Windows are tested in the program's own application object.
    target_compile_definitions(test_${name} PRIVATE HALVEX_TEST_GUI)
    target_link_libraries(test_${name} PRIVATE halvex_windows Qt6::Test)
  endif()
  halvex_use_pch(test_${name} "${A_GUI}")
  halvex_run_moc(test_${name})
  include(GoogleTest)
  gtest_discover_tests(test_${name} TEST_PREFIX "${name}." DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60
    PROPERTIES TIMEOUT 120 ENVIRONMENT "QT_QPA_PLATFORM=offscreen;LC_ALL=C.UTF-8")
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
