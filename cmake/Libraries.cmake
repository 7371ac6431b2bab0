# Libraries from the system's packages (Tools/install-packages names them).
find_package(PkgConfig REQUIRED)
find_package(fmt REQUIRED)
if(WIN32)
    add_subdirectory(/usr/src/googletest ${CMAKE_BINARY_DIR}/GoogleTest EXCLUDE_FROM_ALL)
else()
    find_package(GTest REQUIRED)
    set(fontFinder fontconfig)
    pkg_check_modules(Svg       REQUIRED IMPORTED_TARGET librsvg-2.0 cairo libpng) # for the content
    pkg_check_modules(Checksums REQUIRED IMPORTED_TARGET glib-2.0)
endif()
pkg_check_modules(TinyXml  REQUIRED IMPORTED_TARGET tinyxml)
pkg_check_modules(Drawing  REQUIRED IMPORTED_TARGET sdl2 SDL2_image SDL2_ttf harfbuzz epoxy ${fontFinder})
pkg_check_modules(Sound    REQUIRED IMPORTED_TARGET openal)
# The code suits three versions of FFmpeg at once: Debian 12's, Debian 13's and the newest, which Windows gets.
pkg_check_modules(Decoding REQUIRED IMPORTED_TARGET libavformat libavcodec libavutil libswscale libswresample)
