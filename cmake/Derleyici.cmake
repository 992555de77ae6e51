# g++ 12 destroys awaited temporaries twice, so coroutines that clang runs clean end in use after free.
if(NOT CMAKE_CXX_COMPILER_ID STREQUAL "Clang" OR CMAKE_CXX_COMPILER_VERSION VERSION_LESS 16)
    message(FATAL_ERROR
        "Kovenar needs clang 16 or newer (found ${CMAKE_CXX_COMPILER_ID} ${CMAKE_CXX_COMPILER_VERSION}).\n"
        "Run ./sina once: it installs the compiler and chooses it.")
endif()

option(KOVENAR_TESTLER "Build the tests" ON)
option(KOVENAR_OLCUM "Build the benchmark program" OFF)
option(KOVENAR_DENETLE "Build with the address and undefined-behaviour sanitizers, and take warnings for errors" OFF)
option(KOVENAR_ON_DERLEME "Precompile the headers of others; OFF lets ccache serve several worktrees" ON)
option(KOVENAR_BULANIK "Build the fuzzing program, and the libraries for it" OFF)

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_CXX_VISIBILITY_PRESET hidden)
set(CMAKE_POSITION_INDEPENDENT_CODE ON)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_AUTOMOC ON)
set(CMAKE_AUTORCC ON)

add_compile_options(-Wall -Wextra -Wshadow -Wnon-virtual-dtor -Woverloaded-virtual -Wno-missing-field-initializers)
add_compile_definitions(QT_NO_CAST_FROM_BYTEARRAY QT_NO_FOREACH QT_NO_KEYWORDS)
# What newer versions call deprecated has no successor yet in the oldest that the program is built with.
add_compile_definitions(QT_WARN_DEPRECATED_UP_TO=0x060400)
add_link_options(-fuse-ld=lld)

if(KOVENAR_DENETLE)
    # Line tables are all that a sanitizer's report needs, and compile and link much faster.
    set(CMAKE_CXX_FLAGS_DEBUG -gline-tables-only)
    add_compile_options(-Werror -fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address,undefined)
endif()
if(KOVENAR_BULANIK)
    add_compile_options(-fsanitize=fuzzer-no-link)
endif()

if(CMAKE_BUILD_TYPE STREQUAL "Release")
    # What the distribution builds its own packages with.
    add_compile_options(-fstack-protector-strong -D_FORTIFY_SOURCE=2 -Wformat -Werror=format-security)
    add_link_options(-Wl,-z,relro,-z,now)
endif()

find_program(KOVENAR_CCACHE ccache)
if(KOVENAR_CCACHE)
    # Lets sibling checkouts share results.
    get_filename_component(ustKlasor "${CMAKE_SOURCE_DIR}" DIRECTORY)
    set(ccacheAyari CCACHE_BASEDIR=${ustKlasor} CCACHE_NOHASHDIR=1)
    if(KOVENAR_ON_DERLEME)
        # A precompiled header holds its own path and, unless told not to, its time: results serve this folder only.
        # Without depend mode every file would be preprocessed once more, and that without the header.
        list(APPEND ccacheAyari CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_DEPEND=1)
        add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
    endif()
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env ${ccacheAyari} ${KOVENAR_CCACHE})
endif()
