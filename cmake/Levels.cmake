# The level files, made of the texts in Data/Levels as part of the target `art`. The tool finds out by itself which
# have changed, in a blink; thousands of rules would slow down every run of cmake.
add_executable(make_levels art/tables/make_levels.cpp
               src/BubbleShooterFramework/queue/ColorRandomizer.cpp
               src/BubbleShooterFramework/data/BubbleFields.cpp
               src/BubbleShooterFramework/data/FlatLevelData.cpp
               src/BubbleShooterFramework/data/LevelFileWriter.cpp
               src/tools/levels/LevelShelf.cpp
               src/tools/levels/LevelTextForm.cpp
               src/tools/levels/LevelTextReader.cpp)
house_schemas(make_levels BubbleShooterFramework ${CMAKE_BINARY_DIR}/make_levels_schemas)
target_link_libraries(make_levels PRIVATE engine_parts PkgConfig::FLATBUFFERS)
target_compile_options(make_levels PRIVATE -O2)

add_custom_target(levels COMMAND make_levels ${CMAKE_SOURCE_DIR}/Data/Levels ${CMAKE_BINARY_DIR}/Resources/LevelData
                  COMMENT "Making the levels that have changed" VERBATIM)
add_dependencies(art levels)
