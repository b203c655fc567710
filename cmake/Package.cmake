# What players get: the target `archives` of a release makes valley-game.tar.gz, which they install, and
# valley-content.tar.gz, of which the server hands them a part later. Unpacked together they also run without another
# server.
set(CMAKE_INSTALL_MESSAGE NEVER)
set(CMAKE_INSTALL_DEFAULT_COMPONENT_NAME game)
install(TARGETS game DESTINATION .)
install(DIRECTORY Data DESTINATION . PATTERN *.svg EXCLUDE PATTERN Data/Bundles EXCLUDE PATTERN Data/Levels EXCLUDE
                                     PATTERN Data/Tables EXCLUDE PATTERN Data/Tools EXCLUDE)
foreach(density IN LISTS ART_DENSITIES)
  install(DIRECTORY ${CMAKE_BINARY_DIR}/art/${density} DESTINATION art)
endforeach()
install(DIRECTORY ${CMAKE_BINARY_DIR}/AssetBundles ${CMAKE_BINARY_DIR}/Resources DESTINATION .)
install(DIRECTORY ${CMAKE_BINARY_DIR}/Content DESTINATION . COMPONENT content)

set(commands COMMAND ${CMAKE_COMMAND} -E rm -rf players)
foreach(part game content)
  list(APPEND commands COMMAND ${CMAKE_COMMAND} --install . --component ${part} --prefix players/${part}
                       COMMAND ${CMAKE_COMMAND} -E chdir players/${part}
                               ${CMAKE_COMMAND} -E tar czf ${CMAKE_BINARY_DIR}/valley-${part}.tar.gz .)
endforeach()
add_custom_target(archives ${commands} COMMAND ${CMAKE_COMMAND} -E rm -rf players
                  WORKING_DIRECTORY ${CMAKE_BINARY_DIR} COMMENT "Packing what players get" VERBATIM)
add_dependencies(archives game art)
