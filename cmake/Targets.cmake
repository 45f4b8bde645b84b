# The only sources that include Asio and Beast, whose headers take half a minute to compile.
set(SERVER_SOCKET_SOURCES server/HttpConnection.cpp server/Listener.cpp server/Loop.cpp server/Socket.cpp
    server/TlsAcceptor.cpp server/TlsCertificate.cpp server/rooms/HomeNetwork.cpp)
set(SOCKET_SOURCES engine/base/Boost.cpp engine/net/RoomSocket.cpp ${SERVER_SOCKET_SOURCES})
list(TRANSFORM SOCKET_SOURCES PREPEND ${CMAKE_SOURCE_DIR}/)

# Parsing headers takes most of the compile time, so sources of one folder are compiled together in batches. Therefore
# two sources of a folder must not define different things with the same name. The release uses larger batches: a full
# build is faster, and incremental builds don't matter there.
# Sources that include the player's data have batches of their own, because a new saved value compiles all of them again.
# In the game, one or two sources don't get a batch of their own, because even the smallest batch takes seconds: they join
# the last one of their folder, and folders with so few sources share one.
if(BUILD_KIND STREQUAL "release")
    set(MAX_SOURCES_IN_A_BATCH 40)
else()
    set(MAX_SOURCES_IN_A_BATCH 12)
endif()
# Batches include their sources by relative path, so that ccache hits from any clone.
function(compile_in_batches target max_sources)
    get_target_property(sources ${target} SOURCES)
    foreach(source ${sources})
        cmake_path(ABSOLUTE_PATH source)
        cmake_path(RELATIVE_PATH source BASE_DIRECTORY ${CMAKE_SOURCE_DIR} OUTPUT_VARIABLE path)
        string(REGEX MATCH "^server|^(tests/)?[a-z]+/[a-z]+" subsystem ${path})
        string(REPLACE "/" "_" subsystem ${subsystem})
        if(path MATCHES "^game/")
            file(STRINGS ${source} uses_player_data REGEX "^#include \"game/model/player/PlayerData" LIMIT_COUNT 1)
            if(uses_player_data)
                string(APPEND subsystem "_player")
            endif()
        endif()
        list(APPEND subsystems ${subsystem})
        list(APPEND in_${subsystem} ${path})
    endforeach()
    list(REMOVE_DUPLICATES subsystems)
    foreach(subsystem ${subsystems} shared)
        list(LENGTH in_${subsystem} count)
        set(min_sources 1)
        if(subsystem MATCHES "^game")
            set(min_sources 3)
        endif()
        if(count LESS min_sources)
            list(APPEND in_shared ${in_${subsystem}})
            continue()
        endif()
        math(EXPR last_batch "(${count} - ${min_sources}) / ${max_sources} + 1")
        set(index 0)
        foreach(path ${in_${subsystem}})
            math(EXPR number "${index} / ${max_sources} + 1")
            math(EXPR index "${index} + 1")
            if(number GREATER last_batch)
                set(number ${last_batch})
            endif()
            set(batch ${CMAKE_BINARY_DIR}/batches/${target}/${subsystem}_${number}.cpp)
            list(APPEND batches ${batch})
            string(APPEND text_of_${batch} "#include \"${path}\"\n")
        endforeach()
    endforeach()
    list(REMOVE_DUPLICATES batches)
    foreach(batch ${batches})
        file(CONFIGURE OUTPUT ${batch} CONTENT "${text_of_${batch}}" @ONLY)
    endforeach()
    set_target_properties(${target} PROPERTIES SOURCES "${batches}")

    # Never built: lists the single sources in compile_commands.json, for editors. They may not be able to read GCC's
    # precompiled header, so they get its text.
    get_target_property(libraries ${target} LINK_LIBRARIES)
    add_library(${target}_sources OBJECT EXCLUDE_FROM_ALL ${sources})
    target_link_libraries(${target}_sources PRIVATE ${libraries})
    target_compile_definitions(${target}_sources PRIVATE $<TARGET_PROPERTY:${target},COMPILE_DEFINITIONS>)
    target_compile_options(${target}_sources PRIVATE -include ${CMAKE_BINARY_DIR}/common.h)
endfunction()

# Finds sources by folder. Links them as objects, because a static library would drop classes that are only referenced
# by their own registration.
function(object_library name)
    cmake_parse_arguments(ARG "" "" "FOLDERS;LIBRARIES" ${ARGN})
    set(sources "")
    foreach(folder ${ARG_FOLDERS})
        file(GLOB_RECURSE found CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*.cpp)
        list(APPEND sources ${found})
    endforeach()
    list(REMOVE_ITEM sources ${SOCKET_SOURCES} ${CMAKE_SOURCE_DIR}/server/Main.cpp)
    add_library(${name} OBJECT ${sources})
    target_link_libraries(${name} PRIVATE options ${ARG_LIBRARIES})
    precompile_headers(${name})
    compile_in_batches(${name} ${MAX_SOURCES_IN_A_BATCH})
endfunction()

# Only headers in angle brackets, because quoted ones would be written with their absolute path.
set(COMMON_HEADERS <algorithm> <array> <cmath> <cstdint> <filesystem> <functional> <map> <memory>
    <optional> <string> <string_view> <unordered_map> <utility> <vector> <fmt/format.h>)
list(TRANSFORM COMMON_HEADERS PREPEND "#include " OUTPUT_VARIABLE common_text)
list(JOIN common_text "\n" common_text)
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/common.h CONTENT "${common_text}\n" @ONLY)
# All targets that link headless_libraries share two precompiled headers: compilers refuse one that was made with another
# optimisation level. `rules` owns the normal one, `server_objects` that of light_work.
function(precompile_headers name)
    get_target_property(libraries ${name} LINK_LIBRARIES)
    set(owner rules)
    if("light_work" IN_LIST libraries)
        set(owner server_objects)
    endif()
    if(name STREQUAL owner)
        target_precompile_headers(${name} PRIVATE ${COMMON_HEADERS})
    else()
        target_precompile_headers(${name} REUSE_FROM ${owner})
    endif()
endfunction()

# The rules are linked without window and graphics libraries.
object_library(rules
    FOLDERS engine/base engine/data game/records game/rules
    LIBRARIES headless_libraries)
object_library(engine_headless FOLDERS engine/scene engine/motion engine/net LIBRARIES headless_libraries)
object_library(engine_window
    FOLDERS engine/draw engine/widgets engine/sound engine/input engine/platform
    LIBRARIES headless_libraries window_libraries)

add_library(sockets OBJECT engine/base/Boost.cpp)
target_link_libraries(sockets PRIVATE options light_work socket_libraries)
function(socket_library name)
    add_library(${name} OBJECT ${ARGN})
    target_link_libraries(${name} PRIVATE options light_work headless_libraries socket_libraries)
    target_compile_options(${name} PRIVATE -Wno-mismatched-new-delete)   # false positives with Asio's coroutines
endfunction()
socket_library(server_sockets ${SERVER_SOCKET_SOURCES})
target_precompile_headers(server_sockets PRIVATE ${COMMON_HEADERS}
    <boost/asio.hpp> <boost/asio/ssl.hpp> <boost/beast.hpp> <boost/beast/ssl.hpp>)
socket_library(client_sockets engine/net/RoomSocket.cpp)
target_precompile_headers(client_sockets REUSE_FROM server_sockets)

object_library(server_objects FOLDERS server LIBRARIES light_work headless_libraries database_library)

file(GLOB_RECURSE game_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/game/*.cpp)
list(FILTER game_sources EXCLUDE REGEX "/game/(records|rules|Main\\.cpp)")
if(BUILD_KIND STREQUAL "release")   # developers' pages, and the previous match screens
    list(FILTER game_sources EXCLUDE REGEX "/game/(debug|older)/")
endif()
add_library(game_objects OBJECT ${game_sources})
target_link_libraries(game_objects PRIVATE options light_work headless_libraries window_libraries)
precompile_headers(game_objects)
compile_in_batches(game_objects ${MAX_SOURCES_IN_A_BATCH})

function(add_program name)
    cmake_parse_arguments(ARG "" "" "SOURCES;OBJECTS;LIBRARIES" ${ARGN})
    add_executable(${name} ${ARG_SOURCES})
    target_link_libraries(${name} PRIVATE options ${ARG_OBJECTS} ${ARG_LIBRARIES})
    target_link_options(${name} PRIVATE ${LINKER})
    if("GTest::gtest" IN_LIST ARG_LIBRARIES)
        target_link_libraries(${name} PRIVATE light_work)
        compile_in_batches(${name} 6)
        if(name STREQUAL "rules_tests")   # a precompiled header for all tests
            target_precompile_headers(rules_tests PRIVATE ${COMMON_HEADERS} <gtest/gtest.h>)
        else()
            target_precompile_headers(${name} REUSE_FROM rules_tests)
        endif()
    elseif("headless_libraries" IN_LIST ARG_LIBRARIES)
        precompile_headers(${name})
    endif()
endfunction()

set(ALL_OBJECTS rules engine_headless engine_window game_objects sockets client_sockets)
set(ALL_LIBRARIES headless_libraries window_libraries socket_libraries)
set(SERVER_OBJECTS rules server_objects sockets server_sockets)
set(SERVER_LIBRARIES headless_libraries socket_libraries database_library)

add_program(server SOURCES server/Main.cpp OBJECTS ${SERVER_OBJECTS} LIBRARIES ${SERVER_LIBRARIES})

add_program(game SOURCES game/Main.cpp OBJECTS ${ALL_OBJECTS} LIBRARIES ${ALL_LIBRARIES})
add_dependencies(game server)   # the game starts the server

if(NOT BUILD_KIND STREQUAL "release")
    file(GLOB_RECURSE rules_tests CONFIGURE_DEPENDS
        ${CMAKE_SOURCE_DIR}/tests/engine/base/*.cpp ${CMAKE_SOURCE_DIR}/tests/engine/data/*.cpp
        ${CMAKE_SOURCE_DIR}/tests/game/rules/*.cpp ${CMAKE_SOURCE_DIR}/tests/support/rules/*.cpp)
    add_program(rules_tests SOURCES ${rules_tests} OBJECTS rules
        LIBRARIES headless_libraries GTest::gtest GTest::gtest_main)

    file(GLOB_RECURSE game_tests CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/*.cpp)
    list(FILTER game_tests EXCLUDE REGEX "/tests/(engine/(base|data)|game/rules|server|tools|bench|trial|tour)/")
    if(TESTS)
        list(FILTER game_tests INCLUDE REGEX "/tests/support/|${TESTS}")
    endif()
    foreach(shared FrameWatch Phrasebook ScreenCheck ScreenCheckTest Scenarios KeysTest)   # shared with the tour
        list(APPEND game_tests ${CMAKE_SOURCE_DIR}/tests/tour/${shared}.cpp)
    endforeach()
    foreach(shared ServerProcess PostgresServer)
        list(APPEND game_tests ${CMAKE_SOURCE_DIR}/tests/server/support/${shared}.cpp)
    endforeach()
    add_program(game_tests SOURCES ${game_tests} OBJECTS ${ALL_OBJECTS}
        LIBRARIES ${ALL_LIBRARIES} GTest::gtest GTest::gtest_main)
    add_dependencies(game_tests game server)   # some tests start the game

    file(GLOB_RECURSE server_tests CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/server/*.cpp)
    add_program(server_tests SOURCES ${server_tests}
        OBJECTS ${SERVER_OBJECTS} engine_headless client_sockets
        LIBRARIES ${SERVER_LIBRARIES} GTest::gtest GTest::gtest_main)
    add_dependencies(server_tests server)

    set(trial ${CMAKE_SOURCE_DIR}/tests/trial)   # programs that start the game and play it
    file(GLOB match_sources CONFIGURE_DEPENDS ${trial}/matches/*.cpp)
    add_program(whole_games SOURCES ${match_sources} ${trial}/BoardsWatch.cpp ${trial}/GameProcess.cpp
        ${CMAKE_SOURCE_DIR}/tests/support/BusyThreads.cpp ${CMAKE_SOURCE_DIR}/tests/server/support/ServerProcess.cpp
        ${CMAKE_SOURCE_DIR}/tests/server/support/PostgresServer.cpp LIBRARIES fmt::fmt)
    add_dependencies(whole_games game server)

    file(GLOB tour_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/tour/*.cpp)
    list(FILTER tour_sources EXCLUDE REGEX "(Test|/Tour)\\.cpp$")
    list(APPEND tour_sources tests/support/Pace.cpp tests/support/BusyThreads.cpp)
    add_program(random_presses SOURCES ${trial}/presses/RandomPresses.cpp ${tour_sources}
        OBJECTS ${ALL_OBJECTS} LIBRARIES ${ALL_LIBRARIES})
    add_dependencies(random_presses server)
endif()

if(BUILD_KIND STREQUAL "development")
    add_library(slow_renderer MODULE ${trial}/renderer/SlowRenderer.cpp)   # preloaded by ./check --all
    target_link_libraries(slow_renderer PRIVATE options)

    add_program(nothing_lost SOURCES ${trial}/NothingLost.cpp ${trial}/GameProcess.cpp
        ${CMAKE_SOURCE_DIR}/tests/support/BusyThreads.cpp LIBRARIES fmt::fmt)
    add_program(four_boards SOURCES ${trial}/FourBoards.cpp ${trial}/MatchRelay.cpp ${trial}/BoardsWatch.cpp
        ${trial}/GameProcess.cpp OBJECTS ${SERVER_OBJECTS} LIBRARIES ${SERVER_LIBRARIES})
    add_program(developers_pages SOURCES ${trial}/DevelopersPages.cpp ${trial}/GameProcess.cpp LIBRARIES fmt::fmt)
    add_program(updated_while_running
        SOURCES ${trial}/UpdatedWhileRunning.cpp ${trial}/GameProcess.cpp LIBRARIES fmt::fmt)
    add_dependencies(developers_pages game)
    add_dependencies(nothing_lost game)
    add_dependencies(updated_while_running game)
    add_dependencies(four_boards game)

    file(GLOB room_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/trial/rooms/*.cpp)
    add_program(many_rooms SOURCES ${room_sources} tests/server/support/ServerProcess.cpp
        tests/server/support/PostgresServer.cpp engine/base/Build.cpp engine/base/CommandLine.cpp LIBRARIES fmt::fmt Threads::Threads)
    add_dependencies(many_rooms server)

    add_program(played_by_mouse SOURCES ${trial}/window/PlayedByMouse.cpp ${trial}/window/VirtualDisplay.cpp
        ${trial}/GameProcess.cpp ${CMAKE_SOURCE_DIR}/tests/support/BusyThreads.cpp LIBRARIES fmt::fmt PkgConfig::XTEST)
    add_dependencies(played_by_mouse game)   # the game prints the saved data
    add_program(shown_in_window SOURCES ${trial}/window/ShownInWindow.cpp ${trial}/window/VirtualDisplay.cpp
        ${CMAKE_SOURCE_DIR}/tests/support/BusyThreads.cpp
        OBJECTS ${ALL_OBJECTS} LIBRARIES ${ALL_LIBRARIES} PkgConfig::XTEST)

    add_program(tour SOURCES tests/tour/Tour.cpp ${tour_sources}
        OBJECTS ${ALL_OBJECTS} LIBRARIES ${ALL_LIBRARIES})

    file(GLOB_RECURSE bench_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/bench/*.cpp
        ${CMAKE_SOURCE_DIR}/tests/support/MainThread.cpp)
    add_program(bench OBJECTS ${ALL_OBJECTS}
        SOURCES ${bench_sources} tests/server/support/ServerProcess.cpp tests/server/support/PostgresServer.cpp
        LIBRARIES ${ALL_LIBRARIES} database_library benchmark::benchmark benchmark::benchmark_main)
    add_dependencies(bench game)   # measures the start-up time
endif()
