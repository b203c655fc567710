# What players get, as archives of the build folder: the target `package` of a release makes valley-game.tar.gz, which
# they install, and valley-content.tar.gz, of which the server hands them a part later. Unpacked together they also run
# without another server.
set(CMAKE_INSTALL_DEFAULT_COMPONENT_NAME game)
install(TARGETS game DESTINATION .)
install(DIRECTORY Data DESTINATION . PATTERN *.svg EXCLUDE PATTERN Data/Bundles EXCLUDE PATTERN Data/Levels EXCLUDE
                                     PATTERN Data/Tables EXCLUDE PATTERN Data/Tools EXCLUDE)
foreach(folder art/hd art/sd AssetBundles Resources)
  get_filename_component(place ${folder} DIRECTORY)
  install(DIRECTORY ${CMAKE_BINARY_DIR}/${folder} DESTINATION ./${place})
endforeach()
install(DIRECTORY ${CMAKE_BINARY_DIR}/Content DESTINATION . COMPONENT content)

set(CPACK_GENERATOR TGZ)
set(CPACK_ARCHIVE_COMPONENT_INSTALL ON)
set(CPACK_COMPONENTS_ALL game content)
set(CPACK_PACKAGE_FILE_NAME valley)
set(CPACK_INCLUDE_TOPLEVEL_DIRECTORY OFF)
set(CPACK_COMPONENT_INCLUDE_TOPLEVEL_DIRECTORY OFF)
include(CPack)
