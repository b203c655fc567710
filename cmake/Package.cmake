# What players get: the target `archive` of a release makes valley.tar.gz, a folder with the game, all that it needs to
# be played alone, and the server that several share.
set(CMAKE_INSTALL_MESSAGE NEVER)
install(TARGETS game server DESTINATION .)
install(DIRECTORY Data DESTINATION . PATTERN *.svg EXCLUDE PATTERN Data/Bundles EXCLUDE PATTERN Data/Levels EXCLUDE
                                     PATTERN Data/Tables EXCLUDE PATTERN Data/Tools EXCLUDE)
foreach(density IN LISTS ART_DENSITIES)
  install(DIRECTORY ${CMAKE_BINARY_DIR}/art/${density} DESTINATION art)
endforeach()
foreach(folder AssetBundles Resources Content)
  install(DIRECTORY ${CMAKE_BINARY_DIR}/${folder} DESTINATION .)
endforeach()

add_custom_target(archive COMMAND ${CMAKE_COMMAND} -E rm -rf valley
                          COMMAND ${CMAKE_COMMAND} --install . --prefix valley
                          COMMAND ${CMAKE_COMMAND} -E tar czf valley.tar.gz valley
                          COMMAND ${CMAKE_COMMAND} -E rm -rf valley
                  WORKING_DIRECTORY ${CMAKE_BINARY_DIR} COMMENT "Packing what players get" VERBATIM)
add_dependencies(archive game server art)
