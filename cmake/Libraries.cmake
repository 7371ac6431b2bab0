# Libraries from the system's packages (Tools/install-packages names them).
find_package(PkgConfig REQUIRED)
find_package(fmt REQUIRED)
find_package(GTest REQUIRED)
pkg_check_modules(TinyXml  REQUIRED IMPORTED_TARGET tinyxml)
pkg_check_modules(Drawing  REQUIRED IMPORTED_TARGET sdl2 SDL2_image SDL2_ttf epoxy fontconfig)
pkg_check_modules(Sound    REQUIRED IMPORTED_TARGET openal)
pkg_check_modules(Decoding REQUIRED IMPORTED_TARGET libavformat libavcodec libavutil libswscale libswresample)
pkg_check_modules(Svg      REQUIRED IMPORTED_TARGET librsvg-2.0 cairo libpng)
