# The drawings of Data/Resources, rendered and packed into what the game loads: the target `art` fills art/hd and
# art/sd of the build folder with atlas pages and their sprites.json.
find_program(RSVG_CONVERT rsvg-convert DOC "Renders the drawings (Debian: librsvg2-bin)" REQUIRED)
pkg_check_modules(PNG REQUIRED IMPORTED_TARGET libpng)

add_executable(art_pack ${CMAKE_SOURCE_DIR}/art/Pack.cpp ${CMAKE_SOURCE_DIR}/art/Picture.cpp
                        ${CMAKE_SOURCE_DIR}/art/Shelf.cpp ${CMAKE_SOURCE_DIR}/src/engine/base/Json.cpp)
target_include_directories(art_pack PRIVATE ${CMAKE_SOURCE_DIR}/src)
target_link_libraries(art_pack PRIVATE PkgConfig::PNG Threads::Threads)
target_compile_options(art_pack PRIVATE -Wall -Wextra)

set(ART_DRAWINGS ${CMAKE_SOURCE_DIR}/Data/Resources)
set(ART_OUTPUT ${CMAKE_BINARY_DIR}/art)
set(ART_DENSITIES hd sd)
set(ART_SCALE_hd 1)
set(ART_SCALE_sd 0.5)

# Every drawing once at each density; ART_FOLDERS collects the top folders, ART_NAMES_<folder> what is in them.
function(art_render)
  file(GLOB_RECURSE drawings CONFIGURE_DEPENDS RELATIVE ${ART_DRAWINGS} ${ART_DRAWINGS}/*.svg)
  foreach(drawing IN LISTS drawings)
    string(REGEX REPLACE "\\.svg$" "" name ${drawing})
    string(REGEX MATCH "^[^/]+/" folder ${drawing})
    string(REPLACE "/" "" folder "${folder}")
    if(NOT folder)
      message(FATAL_ERROR "Data/Resources/${drawing}: a drawing belongs into a folder, which it is packed with")
    endif()
    list(APPEND folders ${folder})
    list(APPEND names_${folder} ${name})
    set(pictures "")
    set(commands "")
    foreach(density IN LISTS ART_DENSITIES)
      set(picture ${ART_OUTPUT}/rendered/${density}/${name}.png)
      get_filename_component(directory ${picture} DIRECTORY)
      file(MAKE_DIRECTORY ${directory})
      list(APPEND pictures ${picture})
      list(APPEND commands COMMAND ${RSVG_CONVERT} --zoom ${ART_SCALE_${density}} --output ${picture}
                                   ${ART_DRAWINGS}/${drawing})
    endforeach()
    add_custom_command(OUTPUT ${pictures} ${commands} DEPENDS ${ART_DRAWINGS}/${drawing}
                       COMMENT "Drawing ${name}" VERBATIM)
  endforeach()
  if(NOT folders)
    return()
  endif()
  list(REMOVE_DUPLICATES folders)
  set(ART_FOLDERS ${folders} PARENT_SCOPE)
  foreach(folder IN LISTS folders)
    set(ART_NAMES_${folder} ${names_${folder}} PARENT_SCOPE)
  endforeach()
endfunction()

function(art_atlases density)
  set(rendered ${ART_OUTPUT}/rendered/${density})
  set(output ${ART_OUTPUT}/${density})
  file(MAKE_DIRECTORY ${rendered} ${output})
  foreach(folder IN LISTS ART_FOLDERS)
    # The list changes, and with it the atlas, when a drawing comes or goes.
    list(JOIN ART_NAMES_${folder} "\n" names)
    file(CONFIGURE OUTPUT ${rendered}/${folder}.txt CONTENT "${names}\n" @ONLY)
    list(TRANSFORM ART_NAMES_${folder} PREPEND ${rendered}/ OUTPUT_VARIABLE pictures)
    list(TRANSFORM pictures APPEND .png)
    add_custom_command(
      OUTPUT ${rendered}/${folder}.json
      COMMAND art_pack folder ${folder} ${ART_SCALE_${density}} ${ART_DRAWINGS} ${rendered} ${output}
      DEPENDS art_pack ${rendered}/${folder}.txt ${pictures}
      COMMENT "Packing ${folder} (${density})" VERBATIM)
    list(APPEND parts ${rendered}/${folder}.json)
  endforeach()
  add_custom_command(
    OUTPUT ${output}/sprites.json
    COMMAND art_pack index ${ART_SCALE_${density}} ${rendered} ${output} ${ART_FOLDERS}
    DEPENDS art_pack ${parts}
    COMMENT "Listing the sprites (${density})" VERBATIM)
endfunction()

art_render()
foreach(density IN LISTS ART_DENSITIES)
  art_atlases(${density})
  list(APPEND ART_INDEXES ${ART_OUTPUT}/${density}/sprites.json)
endforeach()
add_custom_target(art ALL DEPENDS ${ART_INDEXES})

if(WITH_TESTS)
  find_package(GTest REQUIRED)
  add_executable(art_tests ${CMAKE_SOURCE_DIR}/art/PackTest.cpp ${CMAKE_SOURCE_DIR}/art/Picture.cpp
                           ${CMAKE_SOURCE_DIR}/src/engine/base/Json.cpp)
  target_include_directories(art_tests PRIVATE ${CMAKE_SOURCE_DIR}/src)
  target_compile_definitions(art_tests PRIVATE RSVG_CONVERT="${RSVG_CONVERT}" ART_PACK="$<TARGET_FILE:art_pack>")
  target_link_libraries(art_tests PRIVATE PkgConfig::PNG GTest::gmock GTest::gtest_main)
  add_dependencies(art_tests art_pack)
  add_test(NAME art COMMAND art_tests --gtest_brief=1)
endif()
