# How the game is compiled and linked.

find_program(CCACHE ccache)
if(CCACHE)
    # Works with precompiled headers only when told so, and for every copy of the repository alike.
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
        CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1 ${CCACHE})
    if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
        add_compile_options(-fpch-preprocess)
    endif()
endif()

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

# A library only names its objects, and holds no copy of them.
set(CMAKE_CXX_ARCHIVE_CREATE "<CMAKE_AR> qcT <TARGET> <OBJECTS>")
set(CMAKE_CXX_ARCHIVE_APPEND "<CMAKE_AR> qT <TARGET> <OBJECTS>")

# Programs at a fixed address are a third smaller. Only those that stay with the developer are built so.
if(CMAKE_BUILD_TYPE STREQUAL Debug)
    add_compile_options(-fno-pie)
    add_link_options(-no-pie)
endif()

# Nearly all of a frame is spent in the engine, and nearly all of a build outside of it.
# g++ 12 takes inlined string code for an overflow.
set(optimised -O2 -Wno-stringop-overflow -Wno-restrict -Wno-array-bounds)
set(warnings -Wall -Wextra -Werror -Wno-subobject-linkage) # which takes the files of a batch for headers
set(CMAKE_CXX_FLAGS_RELEASE "")
set(CMAKE_CXX_FLAGS_DEBUG "")
# The build with checks is clang's, which takes half the time for it. The warnings are those of g++.
if(CHECKED)
    # Undefined behaviour ends the program with an "ILL" and the stack that led there. A message for each place would
    # be more than half of a program, and take a second to set up at each start.
    add_compile_options(-w -g1 -fsanitize=address,undefined -fsanitize-trap=undefined -fno-sanitize=vptr,function
                        -fsanitize-address-use-after-return=never)
    # Each test and each run is forked off, and would look up the libraries' functions anew. What lies at a multiple of
    # two megabytes in the file and in memory is mapped in pages of that size, not in five thousand small ones.
    add_link_options(-fsanitize=address -Wl,-z,now -Wl,-z,max-page-size=2097152)
    # The tests play for longer than a build takes. Without inlining, half of the game's own time went into calls of
    # the standard library.
    set(engine_options -O1 -finline-functions)
    set(game_options ${engine_options})
else()
    add_compile_options(${warnings})
    set(engine_options ${optimised})
    set(game_options ${optimised})
    if(CMAKE_BUILD_TYPE STREQUAL Debug)
        set(game_options -O0 -g1)
    endif()
endif()

# Players meet servers that nobody here knows. An overflow that we have missed ends the game, and opens nothing.
if(CMAKE_BUILD_TYPE STREQUAL Release)
    add_compile_options(-fPIE -fstack-protector-strong -fstack-clash-protection -fcf-protection
                        -U_FORTIFY_SOURCE -D_FORTIFY_SOURCE=2)
    add_link_options(-pie -Wl,-z,relro,-z,now,-z,ibt,-z,shstk)
endif()

# The game is built where it is played: the engine paints as many pixels at once as that processor can. It rounds as
# any other does, so that a fight goes the same way on all.
# The plain Debug build keeps to what every processor has, so that the tests go both ways.
if(CHECKED OR NOT CMAKE_BUILD_TYPE STREQUAL Debug)
    include(CheckCXXSourceRuns)
    check_cxx_source_runs("int main() { return !(__builtin_cpu_supports(\"avx2\") && __builtin_cpu_supports(\"fma\")); }" LANES_8)
    check_cxx_source_runs("int main() { return !__builtin_cpu_supports(\"avx512bw\"); }" LANES_16)
    if(LANES_16)
        list(APPEND engine_options -mavx512bw -mavx512dq -mavx512vl -ffp-contract=off)
    elseif(LANES_8)
        list(APPEND engine_options -mavx2 -mfma -ffp-contract=off)
    endif()
endif()

# Nobody uses these parts of the JSON library, which every file that includes it would compile.
add_compile_definitions(JSON_HAS_FILESYSTEM=0 JSON_HAS_EXPERIMENTAL_FILESYSTEM=0 JSON_HAS_RANGES=0)
