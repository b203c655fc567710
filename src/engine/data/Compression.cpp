#include "engine/data/Compression.h"

#include <zlib.h>

#include <algorithm>
#include <climits>

namespace engine {
namespace {

// The library's way to tell the two forms apart.
constexpr int kRawWindow = -MAX_WBITS;
constexpr int kGzipWindow = MAX_WBITS + 16;
// From 1 to 9.
constexpr int kEffort = 4;

z_stream StreamOver(ByteView data) {
  if (data.size() > INT_MAX) throw DataError("Too much data for one call");
  z_stream stream{};
  stream.next_in = const_cast<Bytef*>(data.data());
  stream.avail_in = static_cast<uInt>(data.size());
  return stream;
}

Bytes Pack(ByteView data, int window) {
  z_stream stream = StreamOver(data);
  // A large record is packed within a frame. The usual effort takes two thirds longer and saves a twentieth.
  if (deflateInit2(&stream, kEffort, Z_DEFLATED, window, 8, Z_DEFAULT_STRATEGY) != Z_OK)
    throw std::bad_alloc();
  Bytes packed(deflateBound(&stream, stream.avail_in));
  stream.next_out = packed.data();
  stream.avail_out = static_cast<uInt>(packed.size());
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

Bytes Unpack(ByteView data, int window, std::size_t limit) {
  z_stream stream = StreamOver(data);
  if (inflateInit2(&stream, window) != Z_OK) throw std::bad_alloc();
  Bytes unpacked;
  int state = Z_OK;
  while (state == Z_OK && unpacked.size() <= limit) {
    // One byte above the limit tells a stream that ends there from one that goes on.
    std::size_t room = std::min(std::max(unpacked.size(), data.size() * 4 + 64), limit + 1 - unpacked.size());
    unpacked.resize(unpacked.size() + room);
    stream.next_out = unpacked.data() + (unpacked.size() - room);
    stream.avail_out = static_cast<uInt>(room);
    state = inflate(&stream, Z_NO_FLUSH);
    unpacked.resize(unpacked.size() - stream.avail_out);
  }
  bool whole = state == Z_STREAM_END && stream.avail_in == 0;
  inflateEnd(&stream);
  if (unpacked.size() > limit) throw DataError("The compressed data grows beyond its limit");
  if (!whole) throw DataError("The compressed data is damaged");
  return unpacked;
}

}  // namespace

Bytes Deflate(ByteView data) {
  return Pack(data, kRawWindow);
}
Bytes Inflate(ByteView data, std::size_t limit) {
  return Unpack(data, kRawWindow, limit);
}

Bytes Gzip(ByteView data) {
  return Pack(data, kGzipWindow);
}
Bytes Gunzip(ByteView data, std::size_t limit) {
  return Unpack(data, kGzipWindow, limit);
}

}  // namespace engine
