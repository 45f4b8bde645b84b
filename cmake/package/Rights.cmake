# Read by cpack for each package. Everybody may read installed files, even if the person who packs them is stricter (umask).
execute_process(COMMAND chmod -R u=rwX,go=rX ${CPACK_TEMPORARY_DIRECTORY})
