# Most of a source's compile time goes into the headers of the standard library and of the test library, so these are
# compiled once. Only headers from outside belong here: none of ours, or every change would compile everything anew.
set(standardHeaders algorithm array chrono cmath filesystem functional map memory numbers optional ranges set span
                    string string_view unordered_map utility vector tinyxml.h fmt/printf.h)
set(testHeaders ${standardHeaders} fstream gtest/gtest.h gmock/gmock.h)

# add_precompiled(<name> HEADERS <headers...> LIKE <libraries...>): for targets that link the same libraries, and so
# are compiled with the same options. They take it with target_precompile_headers(<target> REUSE_FROM <name>).
function(add_precompiled name)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "HEADERS;LIKE")
    file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/Empty.cpp CONTENT "")
    add_library(${name} OBJECT ${CMAKE_BINARY_DIR}/Empty.cpp)
    list(TRANSFORM arg_HEADERS REPLACE ".+" "<\\0>")
    target_precompile_headers(${name} PRIVATE ${arg_HEADERS})
    target_link_libraries(${name} PRIVATE ${arg_LIKE})
endfunction()
