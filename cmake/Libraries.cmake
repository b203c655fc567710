find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(ZLIB REQUIRED)
find_package(CURL REQUIRED)
find_package(SQLite3 REQUIRED)
find_package(ICU REQUIRED COMPONENTS uc i18n)
pkg_check_modules(SDL REQUIRED IMPORTED_TARGET sdl2 SDL2_image SDL2_ttf vorbisfile)
pkg_check_modules(FLATBUFFERS REQUIRED IMPORTED_TARGET flatbuffers)

set(ENGINE_LIBRARIES PkgConfig::SDL OpenSSL::Crypto ZLIB::ZLIB CURL::libcurl SQLite::SQLite3 ICU::i18n ICU::uc
                     Threads::Threads)
set(GAME_LIBRARIES ${ENGINE_LIBRARIES} PkgConfig::FLATBUFFERS)
