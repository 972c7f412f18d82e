# module(<folder> [USES <folder>…] [FOLDERS <name>…] [LINKS <library>…] [APART <source>…] [PROGRAM <name>])
#
# One folder under src/ is one library, and so is server/ with all its folders: shared ones in the presets for tests, so
# that a hundred programs don't each hold the whole game. USES names the folders above it in the list that its files may
# include, each with all that it uses in turn; the test "floors" holds them to it.
# FOLDERS are those within it that only sort its files, and its tests: they belong to this module.
#
#   main.cpp                        becomes the program <name>
#   tests/<folder>/*.cpp            become the program <folder>_test, with "_" for "/", which ctest runs
#   tests/<folder>/*_bench.cpp      go into tidewheel_bench, which measures all modules
#
# Most of compiling is reading headers, so a folder's sources are compiled as one unit: what a file keeps to itself
# needs a name that no other file of the folder has. APART are those with a heavy header that only they need.
function(module folder)
  cmake_parse_arguments(PARSE_ARGV 1 arg "" "PROGRAM" "USES;FOLDERS;LINKS;APART")
  string(REPLACE "/" "_" name ${folder})
  if(folder STREQUAL "server")
    set(root ${CMAKE_SOURCE_DIR})
    set(glob GLOB_RECURSE)
  else()
    set(root ${CMAKE_SOURCE_DIR}/src)
    set(glob GLOB)
  endif()

  list(TRANSFORM arg_FOLDERS PREPEND ${folder}/)
  set(folders ${folder} ${arg_FOLDERS})
  list(TRANSFORM folders REPLACE ".+" "${root}/\\0/*.cpp" OUTPUT_VARIABLE patterns)
  file(${glob} sources CONFIGURE_DEPENDS ${patterns})
  list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
  if(sources)
    add_library(${name} ${sources})
    list(TRANSFORM arg_APART PREPEND ${root}/${folder}/)
    if(folder STREQUAL "server")
      compile_as_one(${name} BY_FOLDER APART ${arg_APART})
    else()
      compile_as_one(${name} APART ${arg_APART})
    endif()
    set(scope PUBLIC)
  else()
    add_library(${name} INTERFACE)
    set(scope INTERFACE)
  endif()
  target_include_directories(${name} ${scope} ${root})
  target_link_libraries(${name} ${scope} ${arg_LINKS})
  foreach(used ${arg_USES})
    string(REPLACE "/" "_" library ${used})
    if(NOT TARGET ${library})
      message(FATAL_ERROR "module(${folder} …) uses ${used}, but no line above it declares module(${used} …)")
    endif()
    target_link_libraries(${name} ${scope} ${library})
  endforeach()
  set_property(GLOBAL APPEND PROPERTY MODULES ${folder})
  string(JOIN " " floor ${folders} USES ${arg_USES})
  file(APPEND ${FLOORS} "${floor}\n")

  if(arg_PROGRAM)
    add_executable(${arg_PROGRAM} ${root}/${folder}/main.cpp)
    target_link_libraries(${arg_PROGRAM} ${name})
  endif()
  list(TRANSFORM folders REPLACE ".+" "${CMAKE_SOURCE_DIR}/tests/\\0/*.cpp" OUTPUT_VARIABLE patterns)
  file(GLOB tests CONFIGURE_DEPENDS ${patterns})
  add_tests(${folder} "${tests}" ${arg_PROGRAM})
  add_benches(${folder} "${tests}" ${arg_PROGRAM})
endfunction()

# titles(<folder> USES <folder>…)
#
# Each folder in this one is a module, found by the build; `common` is what the others share. A title has a function
# AddTypes(Types&) in a namespace of its folder's name, and AddTitleTypes calls them all. Their tests are one program.
function(titles folder)
  cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "USES")
  file(GLOB_RECURSE titles CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/src/${folder}
       ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
  list(FILTER titles INCLUDE REGEX "/")
  list(TRANSFORM titles REPLACE "/.*" "")
  list(REMOVE_DUPLICATES titles)
  list(REMOVE_ITEM titles common)

  file(GLOB_RECURSE sorted RELATIVE ${CMAKE_SOURCE_DIR}/src/${folder}/common
       ${CMAKE_SOURCE_DIR}/src/${folder}/common/*/*.h)
  list(TRANSFORM sorted REPLACE "/[^/]*$" "")
  list(REMOVE_DUPLICATES sorted)
  module(${folder}/common USES ${arg_USES} FOLDERS ${sorted})
  set(folders ${folder}/common)
  foreach(title ${titles})
    # A title that has outgrown one folder has its parts in folders below it.
    file(GLOB_RECURSE parts CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/src
         ${CMAKE_SOURCE_DIR}/src/${folder}/${title}/*.cpp)
    list(TRANSFORM parts REPLACE "/[^/]*$" "")
    list(REMOVE_DUPLICATES parts)
    list(REMOVE_ITEM parts ${folder}/${title})
    set(shared ${folder}/common)
    if(${folder}/${title}/common IN_LIST parts)
      list(REMOVE_ITEM parts ${folder}/${title}/common)
      module(${folder}/${title}/common USES ${shared})
      set(shared ${folder}/${title}/common)
    endif()
    foreach(part ${parts})
      module(${part} USES ${shared})
    endforeach()
    module(${folder}/${title} USES ${shared} ${parts})
    list(APPEND folders ${folder}/${title})
    string(APPEND lines "TITLE(${title})\n")
  endforeach()
  module(${folder} USES ${folders})

  string(REPLACE "/" "_" name ${folder})
  file(CONFIGURE OUTPUT titles/titles.inc CONTENT "${lines}")
  target_include_directories(${name} PRIVATE ${CMAKE_CURRENT_BINARY_DIR}/titles)
endfunction()

# compile_as_one(<target> [BY_FOLDER] [APART <source>…])
#
# Has all sources of a target but those APART compiled as one unit, or as one for each folder. CMake can do that too, but
# its units name the sources by their whole paths, so that no other worktree would find them in the cache.
function(compile_as_one target)
  cmake_parse_arguments(PARSE_ARGV 1 arg "BY_FOLDER" "" "APART")
  get_target_property(sources ${target} SOURCES)
  list(REMOVE_ITEM sources ${arg_APART})
  set(units)
  foreach(source ${sources})
    file(RELATIVE_PATH path ${CMAKE_SOURCE_DIR} ${source})
    set(unit ${target})
    if(arg_BY_FOLDER)
      string(REGEX REPLACE ".*/([^/]+)/[^/]+$" "\\1" unit ${path})
    endif()
    list(APPEND units ${unit})
    string(APPEND lines_${unit} "#include \"${path}\"\n")
  endforeach()
  list(REMOVE_DUPLICATES units)

  set(files)
  foreach(unit ${units})
    set(file ${CMAKE_CURRENT_BINARY_DIR}/units/${target}/${unit}.cpp)
    file(CONFIGURE OUTPUT ${file} CONTENT "${lines_${unit}}" @ONLY)
    list(APPEND files ${file})
  endforeach()
  set_target_properties(${target} PROPERTIES SOURCES "${files};${arg_APART}")
  target_include_directories(${target} PRIVATE ${CMAKE_SOURCE_DIR})
endfunction()

# The table that the test reads: one line a module, its folders and what it USES.
set(FLOORS ${CMAKE_BINARY_DIR}/floors.txt)
file(WRITE ${FLOORS} "")
