add_library(options INTERFACE)
target_include_directories(options INTERFACE ${CMAKE_SOURCE_DIR})
target_compile_definitions(options INTERFACE GAME_VERSION="${PROJECT_VERSION}")

# -ffp-contract=off: floating-point results must be the same on all processors.
target_compile_options(options INTERFACE -pthread -ffp-contract=off -fpch-preprocess)

# Not used for the release's game and server. Shadowing globals is allowed, because they may belong to another source in
# the same batch. Only developers use -Werror: the compilers of players may know more warnings.
set(WARNINGS -Wall -Wextra -Wpedantic -Wshadow=local -Wnon-virtual-dtor -Woverloaded-virtual -Wno-subobject-linkage)

# Linked after `options` by code that isn't performance-critical: lower optimisation compiles faster.
add_library(light_work INTERFACE)
if(CMAKE_BUILD_TYPE STREQUAL "Debug")
    set(CCACHE OFF)   # debuggers find sources by absolute paths, and ccache could return those of another clone
else()
    target_compile_options(light_work INTERFACE -O1)
    target_compile_options(options INTERFACE -ffile-prefix-map=${CMAKE_SOURCE_DIR}=.)
endif()

if(BUILD_KIND STREQUAL "development")
    target_compile_options(options INTERFACE "$<$<NOT:$<CONFIG:Debug>>:-O2;-g1>" ${WARNINGS} -Werror)
    target_compile_definitions(options INTERFACE BUILD_DEVELOPMENT=1)
elseif(BUILD_KIND STREQUAL "release")
    target_compile_options(options INTERFACE -O2 -Wno-subobject-linkage)   # false positives in batches
    target_compile_definitions(options INTERFACE NDEBUG BUILD_RELEASE=1)
elseif(BUILD_KIND STREQUAL "sanitizer")
    set(SANITIZERS -fsanitize=address,undefined,float-cast-overflow -fno-sanitize-recover=all)
    # With sanitizers, GCC reports false positives about uninitialised members in the standard library.
    target_compile_options(options INTERFACE
        -O1 -g1 -fno-omit-frame-pointer ${WARNINGS} -Werror -Wno-maybe-uninitialized ${SANITIZERS})
    target_link_options(options INTERFACE ${SANITIZERS})
    target_compile_definitions(options INTERFACE BUILD_DEVELOPMENT=1 BUILD_SANITIZER=1)
else()
    message(FATAL_ERROR "BUILD_KIND is '${BUILD_KIND}': use development, release or sanitizer")
endif()

# Ninja starts a compiler for each core. Most need less than 0.8 GB, and the desktop has 2 GB to itself, so computers with
# little memory start fewer.
cmake_host_system_information(RESULT megabytes QUERY TOTAL_PHYSICAL_MEMORY)
math(EXPR compilers "(${megabytes} - 2000) / 800")
if(compilers LESS 1)
    set(compilers 1)
endif()
set_property(GLOBAL APPEND PROPERTY JOB_POOLS compiling=${compilers})
set(CMAKE_JOB_POOL_COMPILE compiling)

# In a folder such as "Bob's games", ninja 1.11 misreads the names of dependencies, and would compile everything each time.
# Relative names have no such characters. The compiler writes a backslash before some of them. The ccache of the same age
# confuses the names of different folders.
execute_process(COMMAND ${CMAKE_MAKE_PROGRAM} --version OUTPUT_VARIABLE ninja_version)
if(CMAKE_SOURCE_DIR MATCHES "[ '&]" AND ninja_version VERSION_LESS 1.12)
    set(CCACHE OFF)
    string(REGEX REPLACE "[^/a-zA-Z0-9]" "..?" folder_pattern ${CMAKE_SOURCE_DIR})
    file(RELATIVE_PATH folder ${CMAKE_BINARY_DIR} ${CMAKE_SOURCE_DIR})
    string(APPEND CMAKE_CXX_COMPILE_OBJECT ";LC_ALL=C sed -Ei \"s|${folder_pattern}/|${folder}|g\" <OBJECT>.d")
endif()

# Cache hits must also work from clones in other folders. CCACHE_DEPEND avoids extra preprocessing on a cache miss.
# Searched only once: if it is installed later, its use would change all commands, and everything would be built again.
if(NOT DEFINED CCACHE)
    find_program(CCACHE ccache)
endif()
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env
        CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1
        CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})
endif()

# Links programs that contain the whole game ten times faster.
find_program(MOLD mold)
if(MOLD)
    set(LINKER -fuse-ld=mold)
endif()

# Ninja believes for ever that a finished step has written its files. So each step waits until they are on the disk, because
# a power cut would leave them empty. Only in the release, which players build: editors can't read such commands.
if(BUILD_KIND STREQUAL "release")
    string(APPEND CMAKE_CXX_COMPILE_OBJECT ";sync <OBJECT>")
    string(APPEND CMAKE_CXX_ARCHIVE_FINISH ";sync <TARGET>")
    string(APPEND CMAKE_CXX_LINK_EXECUTABLE ";sync <TARGET>")
endif()
