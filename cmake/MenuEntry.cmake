# Part of the installation: writes the entry for the desktop's menu, which names the folder that the program lies in.
set(project ${CMAKE_CURRENT_LIST_DIR}/..)
file(STRINGS ${project}/src/resources/texts/texts.tsv name REGEX "^1000\t" ENCODING UTF-8)
string(REPLACE "\t" ";" name "${name}")
list(GET name 2 english)
list(GET name 3 traditional)
list(GET name 4 simplified)
get_filename_component(folder "${CMAKE_INSTALL_PREFIX}" ABSOLUTE)  # `--prefix` may name it from where the caller is
configure_file(${project}/deploy/halvex.desktop.in $ENV{DESTDIR}${CMAKE_INSTALL_PREFIX}/halvex.desktop @ONLY)
