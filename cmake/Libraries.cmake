# Debian's libraries, not those of conda or Homebrew, which CMake would otherwise find beside the programs in PATH.
set(CMAKE_FIND_USE_SYSTEM_ENVIRONMENT_PATH OFF)

find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(fmt REQUIRED)
find_package(Boost REQUIRED CONFIG)
find_package(OpenSSL REQUIRED)
find_library(SOCI_CORE soci_core REQUIRED)
find_library(SOCI_SQLITE soci_sqlite3 REQUIRED)
find_library(SOCI_POSTGRES soci_postgresql REQUIRED)

pkg_check_modules(SQLITE REQUIRED IMPORTED_TARGET sqlite3)
pkg_check_modules(POSTGRES REQUIRED IMPORTED_TARGET libpq)
pkg_check_modules(SODIUM REQUIRED IMPORTED_TARGET libsodium)
pkg_check_modules(CURL REQUIRED IMPORTED_TARGET libcurl)
pkg_check_modules(ZIP REQUIRED IMPORTED_TARGET libzip zlib)
pkg_check_modules(SPDLOG REQUIRED IMPORTED_TARGET spdlog)
pkg_check_modules(PUGIXML REQUIRED IMPORTED_TARGET pugixml)
pkg_check_modules(SDL2 REQUIRED IMPORTED_TARGET sdl2)
pkg_check_modules(GIO REQUIRED IMPORTED_TARGET gio-unix-2.0)
pkg_check_modules(EPOXY REQUIRED IMPORTED_TARGET epoxy)
pkg_check_modules(PANGO REQUIRED IMPORTED_TARGET pangocairo pangoft2 fontconfig)
pkg_check_modules(ICU REQUIRED IMPORTED_TARGET icu-uc)
pkg_check_modules(PNG REQUIRED IMPORTED_TARGET libpng)
pkg_check_modules(SNDFILE REQUIRED IMPORTED_TARGET sndfile)

add_library(headless_libraries INTERFACE)
target_link_libraries(headless_libraries INTERFACE
    fmt::fmt PkgConfig::SPDLOG PkgConfig::SODIUM PkgConfig::CURL PkgConfig::PUGIXML PkgConfig::ZIP Threads::Threads)

add_library(window_libraries INTERFACE)
target_link_libraries(window_libraries INTERFACE
    PkgConfig::SDL2 PkgConfig::GIO PkgConfig::EPOXY PkgConfig::PANGO PkgConfig::ICU PkgConfig::PNG
    PkgConfig::SNDFILE)

if(NOT BUILD_KIND STREQUAL "release")   # tests, benchmarks and developers' panels
    find_package(GTest REQUIRED)
    find_package(benchmark REQUIRED)
    pkg_check_modules(IMGUI REQUIRED IMPORTED_TARGET imgui)
    target_link_libraries(window_libraries INTERFACE PkgConfig::IMGUI)
endif()

if(BUILD_KIND STREQUAL "development")   # simulated mouse input
    pkg_check_modules(XTEST REQUIRED IMPORTED_TARGET x11 xtst)
endif()

add_library(database_library INTERFACE)
target_link_libraries(database_library INTERFACE
    ${SOCI_CORE} ${SOCI_SQLITE} ${SOCI_POSTGRES} PkgConfig::SQLITE PkgConfig::POSTGRES)
if(BUILD_KIND STREQUAL "sanitizer")
    target_compile_options(database_library INTERFACE -fno-sanitize=vptr)   # the library hides its type information
endif()

# Asio and Beast: their non-template parts are compiled once, in engine/base/Boost.cpp.
add_library(socket_libraries INTERFACE)
target_link_libraries(socket_libraries INTERFACE Boost::headers OpenSSL::SSL OpenSSL::Crypto)
target_compile_definitions(socket_libraries INTERFACE
    BOOST_ASIO_SEPARATE_COMPILATION BOOST_BEAST_SEPARATE_COMPILATION BOOST_ASIO_NO_DEPRECATED)
