#pragma once

#include "engine/data/Bytes.h"
#include "engine/data/DataError.h"

namespace engine {

// What a small damaged or hostile file may at most grow to in memory.
inline constexpr std::size_t kUnpackedLimit = 64 << 20;

// A raw deflate stream, without header or check sum.
Bytes Deflate(ByteView data);
// Both readers throw DataError for data that is damaged or cut off, or that unpacks to more than the limit.
Bytes Inflate(ByteView data, std::size_t limit = kUnpackedLimit);

Bytes Gzip(ByteView data);
Bytes Gunzip(ByteView data, std::size_t limit = kUnpackedLimit);

}  // namespace engine
