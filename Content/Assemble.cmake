# Makes the data folders of the game equal to what Content asks for: copies of `copied`, the results of `made`, and
# nothing else. Run by the build.
cmake_minimum_required(VERSION 3.25)
include(${lists})

macro(claim file source)
    if(DEFINED "claimed ${file}")
        message(FATAL_ERROR "${source} and ${claimed ${file}} both make ${file}")
    endif()
    set("claimed ${file}" ${source})
    get_filename_component(parent ${game}/${file} DIRECTORY)
    file(MAKE_DIRECTORY ${parent})
endmacro()

foreach(file ${copied})
    claim(${file} ${file})
    file(COPY_FILE ${content}/${file} ${game}/${file} ONLY_IF_DIFFERENT)
endforeach()

# Results are linked, not copied: that takes neither time nor room on the disk.
foreach(source ${made})
    get_filename_component(folder ${source} DIRECTORY)
    file(GLOB names RELATIVE ${results}/${source} ${results}/${source}/*)
    foreach(name ${names})
        set(file ${folder}/${name})
        claim(${file} ${source})
        file(CREATE_LINK ${results}/${source}/${name} ${game}/${file} COPY_ON_ERROR)
    endforeach()
endforeach()

# What was made of a source that is gone must not pass for the results of the next file of that name.
file(GLOB_RECURSE stamps RELATIVE ${results} ${results}/*.made)
foreach(stamp ${stamps})
    string(REGEX REPLACE "\\.made$" "" source ${stamp})
    if(NOT source IN_LIST made)
        file(REMOVE_RECURSE ${results}/${source} ${results}/${stamp})
    endif()
endforeach()

foreach(folder ${folders})
    file(GLOB_RECURSE present RELATIVE ${game} ${game}/${folder}/*)
    foreach(file ${present})
        if(NOT DEFINED "claimed ${file}")
            file(REMOVE ${game}/${file})
        endif()
    endforeach()
endforeach()
