# Compiler settings for all of our own code.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
if(NOT CMAKE_BUILD_TYPE)
    set(CMAKE_BUILD_TYPE Release)
endif()

# Puzzles compare sums of angles and places exactly: never -ffast-math.
# Records are written with the fields that matter; the others have their defaults.
add_compile_options(-Wall -Wextra -Wno-missing-field-initializers)
add_compile_options($<$<COMPILE_LANGUAGE:CXX>:-Wsuggest-override>) # no hook is overridden by chance

option(SANITIZE "Find wrong memory access and undefined behaviour while running" OFF)
if(SANITIZE)
    set(sanitizers -fsanitize=address,undefined)
    set(sanitizerOptions ${sanitizers} -fno-sanitize-recover=undefined -fno-omit-frame-pointer -g1)
    add_compile_options(${sanitizerOptions})
    add_link_options(${sanitizers})
endif()

# With paths counted from the checkout, all checkouts of a machine share what has been compiled.
find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_DEPEND=1
                                    CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
                                    ${CCACHE})
    add_compile_options(-fpch-preprocess)
endif()

# Every test program links the whole game; this linker does that in a fraction of the time.
find_program(MOLD mold)
if(MOLD AND NOT WIN32) # it knows no programs for Windows
    add_link_options(-fuse-ld=mold)
endif()

# The game lies in one folder with its data: it can be copied away and started.
set(GAME_FOLDER ${CMAKE_BINARY_DIR}/Game)
