add_library(options INTERFACE)
target_include_directories(options INTERFACE ${CMAKE_SOURCE_DIR})
target_compile_definitions(options INTERFACE GAME_VERSION="${PROJECT_VERSION}")

# -ffp-contract=off: results must not depend on the processor.
target_compile_options(options INTERFACE -ffp-contract=off -fpch-preprocess -ffile-prefix-map=${CMAKE_SOURCE_DIR}=.)

# The release's game and server have none. Shadowed globals are allowed: they may be those of another source of the batch.
set(WARNINGS -Wall -Wextra -Wpedantic -Wshadow=local -Wnon-virtual-dtor -Woverloaded-virtual -Wno-subobject-linkage -Werror)

# Linked after `options`, by what seldom works hard: it is compiled sooner.
add_library(light_work INTERFACE)

if(BUILD_KIND STREQUAL "development")
    target_compile_options(options INTERFACE -O2 -g1 ${WARNINGS})
    target_compile_definitions(options INTERFACE BUILD_DEVELOPMENT=1)
elseif(BUILD_KIND STREQUAL "release")
    target_compile_options(options INTERFACE -O2 -pthread -Wno-subobject-linkage)   # batches look like headers
    target_compile_options(light_work INTERFACE -O1)
    target_compile_definitions(options INTERFACE NDEBUG BUILD_RELEASE=1)
elseif(BUILD_KIND STREQUAL "sanitizer")
    set(SANITIZERS -fsanitize=address,undefined,float-cast-overflow -fno-sanitize-recover=all)
    # Instrumented code makes the compiler see uninitialised members within the standard library.
    target_compile_options(options INTERFACE
        -O1 -g1 -fno-omit-frame-pointer ${WARNINGS} -Wno-maybe-uninitialized ${SANITIZERS})
    target_link_options(options INTERFACE ${SANITIZERS})
    target_compile_definitions(options INTERFACE BUILD_DEVELOPMENT=1 BUILD_SANITIZER=1)
else()
    message(FATAL_ERROR "BUILD_KIND is '${BUILD_KIND}': use development, release or sanitizer")
endif()

# The cache must hit from a clone in another folder too. CCACHE_DEPEND: what isn't in it yet costs no more than without.
find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env
        CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1
        CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
endif()

# Programs that hold the whole game link in a tenth of the time.
find_program(MOLD mold)
if(MOLD)
    set(LINKER -fuse-ld=mold)
endif()
