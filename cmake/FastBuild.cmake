# What keeps a build short: a cache that all clones share, and batches of sources.

find_program(CCACHE ccache)
if(CCACHE)
  # Without these settings ccache passes over whatever uses a precompiled header, and tells clones apart by their paths.
  # It must go on to heed the time of headers: what is compiled while one of them changes belongs to neither version.
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env
    CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_ctime
    CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1 CCACHE_INODECACHE=1 ${CCACHE})
endif()

# moc needs no library to be built first: so all libraries compile side by side.
set(CMAKE_AUTOGEN_ORIGIN_DEPENDS OFF)

# The third level makes the build longer and the program no faster: its time goes to Qt.
string(REPLACE "-O3" "-O2" CMAKE_CXX_FLAGS_RELEASE "${CMAKE_CXX_FLAGS_RELEASE}")

# Compiles the target's sources some eight at a time, so that their headers are read once. Names that are local to a file
# must therefore differ within a folder. CMake's own unity build names the sources by absolute paths, which no other clone
# finds in the cache, and mixes the folders, so that one new file changes every batch.
function(halvex_batch target)
  if(NOT HALVEX_BATCHES)
    return()
  endif()
  get_target_property(sources ${target} SOURCES)
  list(FILTER sources INCLUDE REGEX "\\.cpp$")
  set_source_files_properties(${sources} PROPERTIES HEADER_FILE_ONLY ON)
  foreach(source IN LISTS sources)
    file(RELATIVE_PATH path ${CMAKE_SOURCE_DIR} ${source})
    string(REGEX REPLACE "^src/" "" path ${path})
    get_filename_component(folder ${path} DIRECTORY)
    string(MAKE_C_IDENTIFIER ${folder} folder)
    list(APPEND folders ${folder})
    list(APPEND in_${folder} "#include \"${path}\"\n")
  endforeach()
  list(REMOVE_DUPLICATES folders)
  foreach(folder IN LISTS folders)
    list(LENGTH in_${folder} count)
    math(EXPR batches "(${count} + 9) / 10")
    math(EXPR size "(${count} + ${batches} - 1) / ${batches}")
    math(EXPR last "${count} - 1")
    foreach(first RANGE 0 ${last} ${size})
      list(SUBLIST in_${folder} ${first} ${size} lines)
      list(JOIN lines "" text)
      set(batch ${CMAKE_CURRENT_BINARY_DIR}/batches/${target}/${folder}_${first}.cpp)
      file(CONFIGURE OUTPUT ${batch} CONTENT "${text}")
      target_sources(${target} PRIVATE ${batch})
      set_source_files_properties(${batch} PROPERTIES SKIP_AUTOMOC ON)
    endforeach()
  endforeach()
endfunction()
