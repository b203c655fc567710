# The drawings of Data/Resources, rendered and packed into what the game loads, and the bundles of Data/Bundles: the
# target `art` fills art/hd and art/sd of the build folder with atlas pages and their sprites.json, and Content with
# what a player downloads.
pkg_check_modules(RSVG REQUIRED IMPORTED_TARGET librsvg-2.0)

add_executable(art_pack ${CMAKE_SOURCE_DIR}/art/Files.cpp ${CMAKE_SOURCE_DIR}/art/Pack.cpp
                        ${CMAKE_SOURCE_DIR}/art/Picture.cpp ${CMAKE_SOURCE_DIR}/art/Shelf.cpp ${CMAKE_SOURCE_DIR}/src/engine/base/Json.cpp)
target_include_directories(art_pack PRIVATE ${CMAKE_SOURCE_DIR}/src)
target_link_libraries(art_pack PRIVATE PkgConfig::PICTURES Threads::Threads)
target_compile_options(art_pack PRIVATE -Wall -Wextra -O2)
target_precompile_headers(art_pack PRIVATE <engine/Precompiled.h>)

add_executable(art_draw ${CMAKE_SOURCE_DIR}/art/Draw.cpp ${CMAKE_SOURCE_DIR}/art/Files.cpp)
target_link_libraries(art_draw PRIVATE PkgConfig::RSVG)

# To pack a page takes long, and its name says what is on it, so each is packed once for all clones; where they can't
# share a folder, once for all build folders of this one.
set(ART_WRITTEN "")
if(IS_ABSOLUTE "$ENV{XDG_CACHE_HOME}")
  set(ART_WRITTEN "$ENV{XDG_CACHE_HOME}/valley-art")
elseif(IS_DIRECTORY "$ENV{HOME}")
  set(ART_WRITTEN "$ENV{HOME}/.cache/valley-art")
endif()
execute_process(COMMAND sh -c "mkdir -p \"$1\" && test -w \"$1\"" sh "${ART_WRITTEN}"
                RESULT_VARIABLE is_elsewhere OUTPUT_QUIET ERROR_QUIET)
if(is_elsewhere)
  set(ART_WRITTEN ${CMAKE_SOURCE_DIR}/build-art/Pages)
endif()

set(ART_DENSITIES hd sd)
set(ART_SCALE_hd 1)
set(ART_SCALE_sd 0.5)
# A scene's memory holds each page of which it shows something, so they are small. Not so where parts of many drawings
# are drawn in turns, as of figures and bubbles: a graphics card would change the page for each.
set(ART_PAGE_SIZE 512)
set(ART_PAGE_SIZE_Title 1024)
foreach(folder BossAnims Bubbles Characters Villagers)
  set(ART_PAGE_SIZE_${folder} 2048)
endforeach()

# The drawings below a folder: ART_FOLDERS collects the top folders, ART_NAMES_<folder> what is in them and
# ART_HOME_<folder> where they lie. All build folders have the same pictures, which are drawn once, into build-art, and
# seen below <output>/drawn.
function(art_find drawings output)
  file(GLOB_RECURSE found CONFIGURE_DEPENDS RELATIVE ${drawings} ${drawings}/*.svg)
  foreach(drawing IN LISTS found)
    string(REGEX REPLACE "\\.svg$" "" name ${drawing})
    string(REGEX MATCH "^[^/]+/" folder ${drawing})
    string(REPLACE "/" "" folder "${folder}")
    if(NOT folder)
      message(FATAL_ERROR "${drawings}/${drawing}: a drawing belongs into a folder, which it is packed with")
    endif()
    list(APPEND folders ${folder})
    list(APPEND names_${folder} ${name})
  endforeach()
  list(REMOVE_DUPLICATES folders)
  get_filename_component(kind ${drawings} NAME)
  set(ART_FOLDERS ${folders} PARENT_SCOPE)
  foreach(folder IN LISTS folders)
    set(ART_HOME_${folder} ${drawings} PARENT_SCOPE)
    set(ART_NAMES_${folder} ${names_${folder}} PARENT_SCOPE)
    list(APPEND sums ${output}/drawn/${folder}.sums)
    set(ART_SUMS_${folder} ${output}/drawn/${folder}.sums PARENT_SCOPE)
    set(ART_PICTURES_${folder} ${CMAKE_SOURCE_DIR}/build-art/${kind} PARENT_SCOPE)
    foreach(density IN LISTS ART_DENSITIES)
      set(pictures ${CMAKE_SOURCE_DIR}/build-art/${kind}/${density}/${folder})
      file(MAKE_DIRECTORY ${pictures} ${output}/drawn/${density})
      file(CREATE_LINK ${pictures} ${output}/drawn/${density}/${folder} SYMBOLIC)
    endforeach()
  endforeach()
  # Not by their times: a drawing that is copied or moved here may be older than the last build.
  add_custom_target(drawings_${kind} BYPRODUCTS ${sums}
                    COMMAND ${CMAKE_COMMAND} -P ${CMAKE_SOURCE_DIR}/cmake/Sums.cmake ${drawings} ${output}/drawn ${folders}
                    COMMENT "Looking for changed drawings (${kind})" VERBATIM)
endfunction()

# art_packed(form folder density rendered outputs arguments...): what `art_pack <form>` makes of one folder's pictures.
# Those that are missing or old are drawn right before, whatever has happened to build-art.
function(art_packed form folder density rendered outputs)
  # The list changes, and with it the outputs, when a drawing comes or goes.
  list(JOIN ART_NAMES_${folder} "\n" names)
  file(CONFIGURE OUTPUT ${rendered}/${folder}.txt CONTENT "${names}\n" @ONLY)
  set(scale ${ART_SCALE_${density}})
  add_custom_command(
    OUTPUT ${outputs}
    COMMAND art_draw ${ART_HOME_${folder}}/${folder} ${ART_PICTURES_${folder}}/${density}/${folder} ${scale}
    COMMAND art_pack ${form} ${folder} ${scale} ${ART_HOME_${folder}} ${rendered} ${ARGN}
    DEPENDS art_draw art_pack ${rendered}/${folder}.txt ${ART_SUMS_${folder}}
    COMMENT "Packing ${folder} (${density})" VERBATIM)
endfunction()

# Some folders as pages with their sprites.json.
function(art_atlas output density pages)
  set(rendered ${output}/drawn/${density})
  file(MAKE_DIRECTORY ${pages})
  foreach(folder IN LISTS ARGN)
    set(size ${ART_PAGE_SIZE})
    if(ART_PAGE_SIZE_${folder})
      set(size ${ART_PAGE_SIZE_${folder}})
    endif()
    art_packed(folder ${folder} ${density} ${rendered} ${rendered}/${folder}.json
               ${pages} ${size} ${ART_WRITTEN})
    list(APPEND parts ${rendered}/${folder}.json)
  endforeach()
  add_custom_command(
    OUTPUT ${pages}/sprites.json
    COMMAND art_pack index ${ART_SCALE_${density}} ${rendered} ${pages} ${ARGN}
    DEPENDS art_pack ${parts}
    COMMENT "Listing the sprites (${density})" VERBATIM)
endfunction()

if(NOT RELEASE_BUILD)
  art_find(${CMAKE_SOURCE_DIR}/Data/Tools ${CMAKE_BINARY_DIR}/art)
  set(tool_folders ${ART_FOLDERS})
endif()
art_find(${CMAKE_SOURCE_DIR}/Data/Resources ${CMAKE_BINARY_DIR}/art)
foreach(folder IN LISTS tool_folders)
  if(folder IN_LIST ART_FOLDERS)
    message(FATAL_ERROR "Data/Tools/${folder}: the tools' drawings need a folder that the game's don't use")
  endif()
endforeach()
foreach(density IN LISTS ART_DENSITIES)
  set(pages ${CMAKE_BINARY_DIR}/art/${density})
  art_atlas(${CMAKE_BINARY_DIR}/art ${density} ${pages} ${ART_FOLDERS} ${tool_folders})
  list(APPEND ART_OUTPUTS ${pages}/sprites.json)
endforeach()

# Data/Bundles/<name> as one file of the build folder, its drawings at one density. What players download goes below
# Content/Production, what comes with the game into AssetBundles/<platform>; the file's name ends in the platform and
# the variant that the game asks for.
set(ART_BUNDLES ${CMAKE_SOURCE_DIR}/Data/Bundles)
art_find(${ART_BUNDLES} ${CMAKE_BINARY_DIR}/bundles)
function(art_bundle name density file)
  set(folders ${ART_BUNDLES}/${name})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${ART_BUNDLES}/${name}/*)
  # The list changes, and with it the bundle, when a file comes or goes.
  file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/bundles/${name}.txt CONTENT "${sources}\n" @ONLY)
  list(APPEND sources ${CMAKE_BINARY_DIR}/bundles/${name}.txt)
  if(name IN_LIST ART_FOLDERS)
    set(pages ${CMAKE_BINARY_DIR}/bundles/${density}/${name})
    art_atlas(${CMAKE_BINARY_DIR}/bundles ${density} ${pages} ${name})
    list(APPEND folders ${pages})
    list(APPEND sources ${pages}/sprites.json)
  endif()
  set(output ${CMAKE_BINARY_DIR}/${file})
  get_filename_component(directory ${output} DIRECTORY)
  file(MAKE_DIRECTORY ${directory})
  add_custom_command(OUTPUT ${output} COMMAND art_pack bundle ${name} ${output} ${folders}
                     DEPENDS art_pack ${sources} COMMENT "Packing ${file}" VERBATIM)
  set(ART_OUTPUTS ${ART_OUTPUTS} ${output} PARENT_SCOPE)
endfunction()

# The drawings of Data/Bundles/<name> as an atlas that players download: the picture <file>.png and its description
# <file>.txt, as TPImageEx shows them. They must fit on one page.
function(art_atlas_pair name density file)
  set(output ${CMAKE_BINARY_DIR}/${file})
  art_packed(pair ${name} ${density} ${CMAKE_BINARY_DIR}/bundles/drawn/${density}
             "${output}.png;${output}.txt" ${output})
  set(ART_OUTPUTS ${ART_OUTPUTS} ${output}.png ${output}.txt PARENT_SCOPE)
endfunction()

include(Bundles)

add_custom_target(art ALL DEPENDS ${ART_OUTPUTS})

if(WITH_TESTS)
  find_package(GTest REQUIRED)
  find_program(RSVG_CONVERT rsvg-convert REQUIRED)
  add_executable(art_tests ${CMAKE_SOURCE_DIR}/art/Files.cpp ${CMAKE_SOURCE_DIR}/art/PackTest.cpp
                           ${CMAKE_SOURCE_DIR}/art/Picture.cpp ${CMAKE_SOURCE_DIR}/src/engine/base/Json.cpp)
  target_include_directories(art_tests PRIVATE ${CMAKE_SOURCE_DIR}/src)
  target_compile_definitions(art_tests PRIVATE RSVG_CONVERT="${RSVG_CONVERT}")
  target_link_libraries(art_tests PRIVATE PkgConfig::PICTURES GTest::gmock GTest::gtest_main)
  add_dependencies(art_tests art_draw art_pack)
  add_test(NAME art COMMAND art_tests --gtest_brief=1)
endif()
