# The tables that players download, made from readable sources as part of the target `art`. Tables.cmake lists them.
add_executable(serve_table art/tables/Serve.cpp src/foundation/protection/Encryption.cpp)
target_link_libraries(serve_table PRIVATE engine_parts)

# One of them has the key.
file(GLOB SETTINGS_FILES CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/Data/settings.json
                                           ${CMAKE_SOURCE_DIR}/settings.local.json)

# served_table(file source [PLAIN]): the source as Content/Production/<file>, enciphered unless PLAIN. A source is a
# file of Data or, if it isn't there, one that generated_tables makes. One below Resources is the built-in copy, too.
function(served_table file source)
  cmake_parse_arguments(TABLE PLAIN "" "" ${ARGN})
  set(form enciphered)
  if(TABLE_PLAIN)
    set(form plain)
  endif()
  set(path ${CMAKE_SOURCE_DIR}/Data/${source})
  if(NOT EXISTS ${path})
    set(path ${CMAKE_BINARY_DIR}/${source})
  endif()
  set(output ${CMAKE_BINARY_DIR}/Content/Production/${file})
  add_custom_command(OUTPUT ${output} COMMAND serve_table ${form} ${CMAKE_SOURCE_DIR}/Data ${path} ${output}
                     DEPENDS serve_table ${path} ${SETTINGS_FILES} COMMENT "Serving ${file}" VERBATIM)
  set(TABLE_OUTPUTS ${TABLE_OUTPUTS} ${output} PARENT_SCOPE)
endfunction()

# generated_tables(tool input outputs...): the program art/tables/<tool>.cpp, which may use the folders of the engine
# that are in engine_parts, is called with the full paths of Data/<input> and of the outputs in the build folder. The
# game finds an output below Resources as if it stood in Data/Resources; one that is only served goes below Tables.
function(generated_tables tool input)
  if(NOT TARGET ${tool})
    add_executable(${tool} art/tables/${tool}.cpp)
    target_link_libraries(${tool} PRIVATE engine_parts)
  endif()
  list(TRANSFORM ARGN PREPEND ${CMAKE_BINARY_DIR}/ OUTPUT_VARIABLE outputs)
  foreach(output IN LISTS outputs)
    get_filename_component(directory ${output} DIRECTORY)
    file(MAKE_DIRECTORY ${directory})
  endforeach()
  add_custom_command(OUTPUT ${outputs} COMMAND ${tool} ${CMAKE_SOURCE_DIR}/Data/${input} ${outputs}
                     DEPENDS ${tool} ${CMAKE_SOURCE_DIR}/Data/${input} COMMENT "Expanding ${input}" VERBATIM)
  set(TABLE_OUTPUTS ${TABLE_OUTPUTS} ${outputs} PARENT_SCOPE)
endfunction()

include(Tables)

add_custom_target(tables DEPENDS ${TABLE_OUTPUTS})
add_dependencies(art tables)
