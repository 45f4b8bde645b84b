# Read by cpack before it creates the packages.
file(STRINGS ${CPACK_VERSION_FILE} CPACK_DEBIAN_PACKAGE_VERSION)
