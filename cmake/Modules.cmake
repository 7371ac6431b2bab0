include(GoogleTest)

set(outsideLibraries PkgConfig::TinyXml fmt::fmt PkgConfig::Drawing PkgConfig::Sound PkgConfig::Decoding)
add_precompiled(GameHeaders HEADERS ${standardHeaders} LIKE ${outsideLibraries})

# Where each system has a way of its own, Name.linux.cpp and Name.windows.cpp stand side by side.
function(drop_other_system listName)
    string(TOLOWER ${CMAKE_SYSTEM_NAME} own)
    list(FILTER ${listName} INCLUDE REGEX "/[^./]+(\\.${own})?\\.cpp$")
    set(${listName} ${${listName}} PARENT_SCOPE)
endfunction()

# Sources of a folder; with NOT_RECURSIVE only those that lie directly in it. A single source may stand for a folder:
# it then belongs to no later module.
function(collect_sources result folder)
    set(glob GLOB_RECURSE)
    if("NOT_RECURSIVE" IN_LIST ARGN)
        set(glob GLOB)
    endif()
    if(folder MATCHES "\\.cpp$")
        set(sources ${CMAKE_SOURCE_DIR}/${folder})
        set_property(GLOBAL APPEND PROPERTY SINGLE_SOURCES ${sources})
    else()
        file(${glob} sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*.cpp)
        get_property(taken GLOBAL PROPERTY SINGLE_SOURCES)
        list(REMOVE_ITEM sources ${taken} "")
    endif()
    drop_other_system(sources)
    list(JOIN CHAPTERS "|" chapters)
    list(FILTER sources EXCLUDE REGEX "/Source/(Levels|Regions)/(${chapters})/")
    set(${result} ${sources} PARENT_SCOPE)
endfunction()

# The files of a chapter's scenes and close-ups, below Source or below its mirror in Tests.
function(collect_chapter result root chapter pattern)
    file(GLOB files CONFIGURE_DEPENDS ${root}/Levels/${chapter}/${pattern} ${root}/Regions/${chapter}/${pattern})
    set(${result} ${files} PARENT_SCOPE)
endfunction()

# add_module(<name> <folder> [NOT_RECURSIVE] <libraries...>): the static library of one folder. Its tests,
# Tests/<folder>/*.cpp, become the program Test<name>.
function(add_module name folder)
    set(needs ${ARGN})
    list(REMOVE_ITEM needs NOT_RECURSIVE)
    collect_sources(sources ${folder} ${ARGN})
    add_library(${name} STATIC ${sources})
    target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/Engine ${CMAKE_SOURCE_DIR}/Source)
    target_link_libraries(${name} PUBLIC ${needs})
    # Libraries that need one another: how often the linker walks through them.
    set_target_properties(${name} PROPERTIES LINK_INTERFACE_MULTIPLICITY 5)
    if(NOT folder MATCHES "^Engine/Tavo") # its modules link fewer libraries, so their options differ
        target_precompile_headers(${name} REUSE_FROM GameHeaders)
    endif()
    set_property(GLOBAL APPEND PROPERTY MODULES ${name})
    set_property(GLOBAL PROPERTY FOLDER_OF_${name} ${folder})
endfunction()

# add_chapters(<name> <libraries...>): a library for each chapter, and all of them under this name. No code refers to
# their classes, which join the game by themselves; so they are linked whole.
function(add_chapters name)
    add_module_group(${name} ${ARGN})
    foreach(chapter ${CHAPTERS})
        collect_chapter(sources ${CMAKE_SOURCE_DIR}/Source ${chapter} *.cpp)
        add_library(${name}-${chapter} STATIC ${sources})
        target_link_libraries(${name}-${chapter} PRIVATE ${ARGN})
        target_precompile_headers(${name}-${chapter} REUSE_FROM GameHeaders)
        target_link_libraries(${name} INTERFACE $<LINK_LIBRARY:WHOLE_ARCHIVE,${name}-${chapter}>)
    endforeach()
endfunction()

# Several modules under one name, for those that need them all.
function(add_module_group name)
    add_library(${name} INTERFACE)
    target_link_libraries(${name} INTERFACE ${ARGN})
endfunction()

# The program itself, in the folder that also gets its data.
function(add_program name folder)
    collect_sources(sources ${folder})
    add_executable(${name} ${sources})
    target_link_libraries(${name} PRIVATE ${ARGN})
    set_target_properties(${name} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${GAME_FOLDER}
                          WIN32_EXECUTABLE ON) # no console beside the window
endfunction()
