# Read by cpack before it creates the packages.
file(STRINGS ${CPACK_DOCUMENTS}/version CPACK_DEBIAN_PACKAGE_VERSION)

# add_libraries(COMPONENT PROGRAM...): the package needs those that contain the programs' libraries. CPack's own search
# would examine each picture and sound, too, and takes minutes.
function(add_libraries component)
    file(WRITE ${CPACK_DOCUMENTS}/debian/control "")   # dpkg-shlibdeps expects one
    execute_process(COMMAND dpkg-shlibdeps -O ${ARGN} WORKING_DIRECTORY ${CPACK_DOCUMENTS}
        OUTPUT_VARIABLE libraries ERROR_VARIABLE problems RESULT_VARIABLE code OUTPUT_STRIP_TRAILING_WHITESPACE)
    if(code)   # otherwise they are warnings, because the programs aren't in a package yet
        message(FATAL_ERROR "${problems}")
    endif()
    string(REPLACE "shlibs:Depends=" "" libraries "${libraries}")
    list(APPEND libraries ${CPACK_DEBIAN_${component}_PACKAGE_DEPENDS})
    list(JOIN libraries ", " libraries)
    set(CPACK_DEBIAN_${component}_PACKAGE_DEPENDS "${libraries}" PARENT_SCOPE)
endfunction()

add_libraries(GAME ${CPACK_PROGRAMS}/game ${CPACK_PROGRAMS}/server)
add_libraries(SERVER ${CPACK_PROGRAMS}/server)
