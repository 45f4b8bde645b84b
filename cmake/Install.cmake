# cmake --install build/release --prefix FOLDER
# Programs find their assets relative to their own folder (Resources.h), so the installed tree can be moved.
include(GNUInstallDirs)
set(SHARED ${CMAKE_INSTALL_DATADIR}/veldaria)

install(PROGRAMS $<TARGET_FILE:game> DESTINATION ${CMAKE_INSTALL_BINDIR} RENAME veldaria)
install(PROGRAMS $<TARGET_FILE:server> DESTINATION ${CMAKE_INSTALL_BINDIR} RENAME veldaria-server)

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
install(FILES server/veldaria-server.service DESTINATION lib/systemd/system)
