# cmake --install build/release --prefix FOLDER
# With "--component server" only the server, which doesn't need the game.
# Programs find their assets relative to their own folder (Resources.h), so the installed tree can be moved.
include(GNUInstallDirs)
set(SHARED ${CMAKE_INSTALL_DATADIR}/veldaria)

set(CMAKE_INSTALL_DEFAULT_COMPONENT_NAME server)
install(PROGRAMS $<TARGET_FILE:server> DESTINATION ${CMAKE_INSTALL_BINDIR} RENAME veldaria-server)
install(FILES assets/config/gameProfile.json assets/config/gameSettings.json DESTINATION ${SHARED}/assets/config)
install(FILES server/veldaria-server.service DESTINATION lib/systemd/system)

set(CMAKE_INSTALL_DEFAULT_COMPONENT_NAME game)
install(PROGRAMS $<TARGET_FILE:game> DESTINATION ${CMAKE_INSTALL_BINDIR} RENAME veldaria)
# Music scores and stage lists are only needed for building.
install(DIRECTORY assets DESTINATION ${SHARED}
    PATTERN README.md EXCLUDE
    PATTERN assets/music EXCLUDE
    PATTERN assets/levels EXCLUDE)
install(DIRECTORY ${GENERATED_DIR} DESTINATION ${SHARED}
    PATTERN made EXCLUDE
    PATTERN atlases/older.* EXCLUDE)   # only used by development builds

install(FILES cmake/veldaria.desktop DESTINATION ${CMAKE_INSTALL_DATADIR}/applications)
install(FILES ${GENERATED_DIR}/app_icon.png
    DESTINATION ${CMAKE_INSTALL_DATADIR}/icons/hicolor/256x256/apps RENAME veldaria.png)
install(FILES ${GENERATED_DIR}/app_icon_48.png
    DESTINATION ${CMAKE_INSTALL_DATADIR}/icons/hicolor/48x48/apps RENAME veldaria.png)
