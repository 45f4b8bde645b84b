# cmake --install build/release --prefix FOLDER
# With "--component server" only the server, which doesn't need the game.
# Each program has its files in a folder of its own below lib/, where it finds them (Resources.h), and a link in bin/.
# So the game and a public server can be installed, updated and removed independently, and the installed tree can be moved.
include(GNUInstallDirs)

function(install_link program)   # created only there, because some file systems, as of USB sticks, have no links
    install(CODE "set(folder \"\$ENV{DESTDIR}\${CMAKE_INSTALL_PREFIX}/bin\")
        file(MAKE_DIRECTORY \"\${folder}\")
        file(CREATE_LINK ../lib/${program}/${program} \"\${folder}/${program}\" SYMBOLIC)
        list(APPEND CMAKE_INSTALL_MANIFEST_FILES \"\${CMAKE_INSTALL_PREFIX}/bin/${program}\")")
endfunction()

# Each build has a version of its own, so that its packages replace those of earlier ones.
set(documents ${CMAKE_BINARY_DIR}/documents)
add_custom_target(documents ALL COMMAND ${CMAKE_SOURCE_DIR}/cmake/package/documents.sh ${documents} ${CMAKE_BINARY_DIR}
    ${PROJECT_VERSION} COMMENT "Writing manual pages" VERBATIM)
add_dependencies(documents game server)
foreach(program game server)   # ./play builds one of them alone: the version of the last complete build is no longer true
    add_custom_command(TARGET ${program} POST_BUILD COMMAND ${CMAKE_COMMAND} -E rm -f ${documents}/version VERBATIM)
endforeach()

function(install_documents program)
    install(FILES ${documents}/version DESTINATION lib/${program} OPTIONAL)
    install(FILES ${documents}/changelog.Debian.gz DESTINATION ${CMAKE_INSTALL_DATADIR}/doc/${program} OPTIONAL)
    install(FILES ${documents}/${program}.6.gz DESTINATION ${CMAKE_INSTALL_MANDIR}/man6 OPTIONAL)
endfunction()

set(CMAKE_INSTALL_DEFAULT_COMPONENT_NAME server)
install(PROGRAMS $<TARGET_FILE:server> DESTINATION lib/veldaria-server RENAME veldaria-server)
install(FILES assets/config/gameProfile.json assets/config/gameSettings.json
    DESTINATION lib/veldaria-server/assets/config)
install(FILES server/veldaria-server.service DESTINATION lib/systemd/system)
install_link(veldaria-server)
install_documents(veldaria-server)

set(CMAKE_INSTALL_DEFAULT_COMPONENT_NAME game)
install(PROGRAMS $<TARGET_FILE:game> DESTINATION lib/veldaria RENAME veldaria)
install(PROGRAMS $<TARGET_FILE:server> DESTINATION lib/veldaria)   # for the matches of this computer
# Music scores and stage lists are only needed for building.
install(DIRECTORY assets DESTINATION lib/veldaria
    PATTERN README.md EXCLUDE
    PATTERN assets/music EXCLUDE
    PATTERN assets/levels EXCLUDE)
install(DIRECTORY ${GENERATED_DIR} DESTINATION lib/veldaria
    PATTERN made EXCLUDE
    PATTERN badges EXCLUDE           # parts of other pictures
    PATTERN atlases/older.* EXCLUDE)   # only used by development builds
install_link(veldaria)
install_documents(veldaria)
# Where versions up to 4.1.0 installed them. Players keep their data in the same folder of ~/.local.
install(CODE "file(REMOVE_RECURSE \$ENV{DESTDIR}\${CMAKE_INSTALL_PREFIX}/share/veldaria/assets
    \$ENV{DESTDIR}\${CMAKE_INSTALL_PREFIX}/share/veldaria/generated)")

install(FILES cmake/veldaria.desktop DESTINATION ${CMAKE_INSTALL_DATADIR}/applications)
install(FILES ${GENERATED_DIR}/app_icon.png
    DESTINATION ${CMAKE_INSTALL_DATADIR}/icons/hicolor/256x256/apps RENAME veldaria.png)
install(FILES ${GENERATED_DIR}/app_icon_48.png
    DESTINATION ${CMAKE_INSTALL_DATADIR}/icons/hicolor/48x48/apps RENAME veldaria.png)

# cmake --build build/release && cpack --config build/release/CPackConfig.cmake -B build/packages
# creates a Debian package of each component.
file(STRINGS tools/packages-game.txt game_packages REGEX "^[a-z]")
set(CPACK_GENERATOR DEB)
set(CPACK_PACKAGING_INSTALL_PREFIX /usr)
set(CPACK_COMPONENTS_ALL game server)
set(CPACK_PACKAGE_CONTACT "Veldaria <packages@veldaria.example>")
set(CPACK_DEB_COMPONENT_INSTALL ON)
set(CPACK_PROJECT_CONFIG_FILE ${CMAKE_SOURCE_DIR}/cmake/package/Packages.cmake)
set(CPACK_PRE_BUILD_SCRIPTS ${CMAKE_SOURCE_DIR}/cmake/package/Rights.cmake)
set(CPACK_DOCUMENTS ${documents})
set(CPACK_PROGRAMS ${CMAKE_BINARY_DIR})
set(CPACK_DEBIAN_GAME_FILE_NAME veldaria.deb)
set(CPACK_DEBIAN_SERVER_FILE_NAME veldaria-server.deb)
set(CPACK_DEBIAN_GAME_PACKAGE_NAME veldaria)
set(CPACK_DEBIAN_GAME_PACKAGE_SECTION games)
set(CPACK_DEBIAN_GAME_PACKAGE_DEPENDS "${game_packages}")
set(CPACK_DEBIAN_GAME_PACKAGE_CONTROL_EXTRA ${CMAKE_SOURCE_DIR}/cmake/package/postinst)
set(CPACK_COMPONENT_GAME_DESCRIPTION "puzzle of sliding, merging buildings
Slide the tiles, merge equal buildings into taller ones
and raise the landmarks of six countries.")
set(CPACK_DEBIAN_SERVER_PACKAGE_NAME veldaria-server)
set(CPACK_DEBIAN_SERVER_PACKAGE_SECTION net)
set(CPACK_DEBIAN_SERVER_PACKAGE_CONTROL_EXTRA
    ${CMAKE_SOURCE_DIR}/cmake/package/postinst ${CMAKE_SOURCE_DIR}/cmake/package/prerm ${CMAKE_SOURCE_DIR}/cmake/package/postrm)
set(CPACK_COMPONENT_SERVER_DESCRIPTION "server for matches of Veldaria
Rooms for matches and the players' accounts,
for a home network or the internet.")
include(CPack)
