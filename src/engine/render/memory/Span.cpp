/*
 * Blends a row of pixels into the target, two at a time, in vectors of 16-bit lanes. Fill picks
 * the cheapest source of texels that suits the walk: plain white, a straight copy, a row mixed
 * beforehand, or a full mix of four neighbours. FillTextured multiplies these by the span's
 * colour, and FillPairs blends the result over what is there. Sources keep their own place and
 * step on when called, so they must be asked strictly from left to right.
 */
#include "engine/render/memory/Span.h"

#include <cstring>

namespace engine {
namespace {

// Two pixels, channel by channel, wide enough for products of bytes.
using Lanes = std::uint16_t __attribute__((vector_size(16)));
using Bytes = std::uint8_t __attribute__((vector_size(16)));
using Pair = std::uint64_t __attribute__((vector_size(16)));

Lanes Widen(std::uint64_t pixels) {
  auto bytes = reinterpret_cast<Bytes>(Pair{pixels, 0});
  // Indices from 16 on take from the zero vector, which puts a zero byte above each colour byte:
  // 0x80 becomes 0x0080.
  return reinterpret_cast<Lanes>(
      __builtin_shufflevector(bytes, Bytes{}, 0, 16, 1, 17, 2, 18, 3, 19, 4, 20, 5, 21, 6, 22, 7, 23));
}

std::uint64_t Narrow(Lanes lanes) {
  using HalfBytes = std::uint8_t __attribute__((vector_size(8)));
  // Keeps the low byte of each lane, so values must be at most 255 by now. Blend sees to that.
  return reinterpret_cast<std::uint64_t>(__builtin_convertvector(lanes, HalfBytes));
}

std::uint64_t LoadTwo(const std::uint32_t* from) {
  std::uint64_t pixels;
  // Copied because pixels begin at any multiple of four bytes, which needn't suit an eight-byte
  // load.
  std::memcpy(&pixels, from, sizeof pixels);
  return pixels;
}

// From 0..255 to 0..256, so that a shift can stand in for the division by 255.
Lanes Factor(Lanes byte) {
  // 255 becomes 256 and 128 becomes 129, while 127 and less stay.
  return byte + (byte >> 7);
}

Lanes Times(Lanes value, Lanes factor) {
  // The largest product, 255 * 256 + 128 = 65408, still fits 16 bits and gives 255 again.
  return (value * factor + 128) >> 8;
}

Lanes Blend(Lanes source, Lanes target) {
  Lanes alpha = __builtin_shufflevector(source, source, 3, 3, 3, 3, 7, 7, 7, 7);
  // Source colours are already multiplied by their alpha. Alpha 255 leaves a factor of 0 for the
  // target; alpha 0 leaves 256, which keeps it unchanged.
  Lanes sum = source + Times(target, 256 - Factor(alpha));
  using Signed = std::int16_t __attribute__((vector_size(16)));
  auto is = reinterpret_cast<Signed>(sum);
  // A colour brighter than its alpha allows can take the sum as far as 510, which would wrap
  // around in Narrow.
  return reinterpret_cast<Lanes>(is > 255 ? Signed{} + 255 : is);
}

Lanes Mix(Lanes from, Lanes to, Lanes weight) {
  // The weights add up to 256, so this can't overflow either. From 0 to 200 at weight 64: (12800 +
  // 128) >> 8 = 50.
  return (from * (256 - weight) + to * weight + 128) >> 8;
}

// Mixes each pixel from its four neighbours. The fractions of the place are kept in all lanes that need them.
class Sampler {
 public:
  explicit Sampler(const Walk& walk)
      : walk_(walk), u_(Fractions(walk.u, walk.u + walk.du)), v_(Fractions(walk.v, walk.v)) {}

  Lanes operator()(bool both) {
    Lanes first = Next(), second = both ? Next() : first;
    Lanes weight = u_ >> 8;
    // The lanes hold two neighbouring pixels, so both move on by two steps. Whole texels overflow
    // and vanish, which leaves the fraction; walk_ keeps the whole place.
    u_ += static_cast<std::uint16_t>(2 * walk_.du);
    // Each of first and second holds a left and a right texel. The shuffles gather both left ones
    // and both right ones.
    return Mix(__builtin_shufflevector(first, second, 0, 1, 2, 3, 8, 9, 10, 11),
               __builtin_shufflevector(first, second, 4, 5, 6, 7, 12, 13, 14, 15), weight);
  }

  static Lanes Fractions(int first, int second) {
    auto p = static_cast<std::uint16_t>(first), q = static_cast<std::uint16_t>(second);
    return Lanes{p, p, p, p, q, q, q, q};
  }

 private:
  // The pixels to the left and right of the place, each mixed from the rows above and below it.
  Lanes Next() {
    const std::uint32_t* above = walk_.At(walk_.u, walk_.v);
    Lanes column = Mix(Widen(LoadTwo(above)), Widen(LoadTwo(above + walk_.stride)), v_ >> 8);
    walk_.u += walk_.du;
    walk_.v += walk_.dv;
    v_ += static_cast<std::uint16_t>(walk_.dv);
    return column;
  }

  Walk walk_;
  Lanes u_, v_;
};

// The same along a row of the texture, whose mixture with the next row is reckoned only once.
class RowSampler {
 public:
  static constexpr int kLongest = 2048;

  // Only the fraction is kept, because row begins at the whole texel where the walk starts.
  RowSampler(const Walk& walk, int count, Lanes* row) : row_(row), u_(walk.u & 0xFFFF), du_(walk.du) {
    fractions_ = Sampler::Fractions(walk.u, walk.u + walk.du);
    const std::uint32_t* above = walk.At(walk.u, walk.v);
    Lanes weight = Sampler::Fractions(walk.v, walk.v) >> 8;
    // The last pixel's texel, its right neighbour, and one for counting from zero. From fraction
    // 0.5 with step 1, ten pixels end at 9.5, so 9 + 2 = 11 texels are mixed, in six pairs.
    int texels = ((u_ + du_ * (count - 1)) >> 16) + 2;
    for (int i = 0; i < texels; i += 2)
      row[i / 2] = Mix(Widen(LoadTwo(above + i)), Widen(LoadTwo(above + walk.stride + i)), weight);
  }
  static bool Suits(const Walk& walk, int count) {
    // The row is filled from its first texel onwards, so the walk must go forwards and stay level.
    // At one texel a pixel 2043 pixels suit and 2044 don't.
    return walk.dv == 0 && walk.du > 0 && walk.du <= 2 * kTexel &&
           count * (walk.du >> 8) < (kLongest - 4) << 8;
  }

  Lanes operator()(bool both) {
    Pair first = Next(), second = both ? Next() : first;
    Lanes weight = fractions_ >> 8;
    fractions_ += static_cast<std::uint16_t>(2 * du_);
    return Mix(reinterpret_cast<Lanes>(__builtin_shufflevector(first, second, 0, 2)),
               reinterpret_cast<Lanes>(__builtin_shufflevector(first, second, 1, 3)), weight);
  }

 private:
  Pair Next() {
    Pair pixels;
    // A widened texel takes eight bytes, so this loads one and its right neighbour, even where
    // they lie in two different Lanes.
    std::memcpy(&pixels, reinterpret_cast<const char*>(row_) + std::ptrdiff_t{8} * (u_ >> 16), sizeof pixels);
    u_ += du_;
    return pixels;
  }

  const Lanes* row_;
  int u_, du_;
  Lanes fractions_;
};

Lanes ToLanes(Channels first, Channels second) {
  using Numbers = std::int32_t __attribute__((vector_size(16)));
  auto whole = [](Channels color) {
    // Adding a half makes the cut to whole numbers round: 127.6 becomes 128.1 and then 128.
    color += 0.5f;
    color = color > 0 ? color : Channels{};
    color = color < 255 ? color : Channels{} + 255;
    return reinterpret_cast<Lanes>(__builtin_convertvector(color, Numbers));
  };
  // Takes the low half of each 32-bit number, which holds all of it after the clamping.
  return __builtin_shufflevector(whole(first), whole(second), 0, 2, 4, 6, 8, 10, 12, 14);
}

// Takes the pixels from source in pairs and blends them in. An odd last one comes alone: there need be no
// texture beyond it.
template <class Source>
void FillPairs(std::uint32_t* to, int count, Source source) {
  for (; count >= 2; count -= 2, to += 2) {
    std::uint64_t pixels = Narrow(Blend(source(true), Widen(LoadTwo(to))));
    std::memcpy(to, &pixels, sizeof pixels);
  }
  // The lanes of the missing second pixel are dropped by the cast.
  if (count == 1) *to = static_cast<std::uint32_t>(Narrow(Blend(source(false), Widen(*to))));
}

template <class Texels>
void FillTextured(const Span& span, Texels texels) {
  if (span.shaded) {
    // Counting begins at the skipped pixels, since color belongs to the start of the uncut span.
    FillPairs(span.to, span.count, [=, &span, at = static_cast<float>(span.skipped)](bool both) mutable {
      Lanes factor =
          Factor(ToLanes(span.color + span.colorStep * at, span.color + span.colorStep * (at + 1)));
      at += 2;
      return Times(texels(both), factor);
    });
    return;
  }
  Lanes color = ToLanes(span.color, span.color);
  // All four channels at 255 would change nothing, so the multiplication is left out.
  if (reinterpret_cast<Pair>(color)[0] == 0x00FF00FF00FF00FF) return FillPairs(span.to, span.count, texels);
  Lanes factor = Factor(color);
  FillPairs(span.to, span.count, [=](bool both) mutable { return Times(texels(both), factor); });
}

}  // namespace

void Fill(const Span& span) {
  const Walk& walk = span.walk;
  if (!walk.pixels) return FillTextured(span, [](bool) { return Lanes{} + 255; });
  // Close to pixel on pixel nothing is mixed.
  constexpr int kNearly = kTexel / 128;
  // Shifts the tolerance of 512 either way to 0..1023, so one comparison does. 65530, just short
  // of texel 1, becomes 66042: its fraction 506 passes, and At finds texel 1.
  int u = walk.u + kNearly, v = walk.v + kNearly;
  if (walk.dv == 0 && walk.du == kTexel && (u & 0xFFFF) < 2 * kNearly && (v & 0xFFFF) < 2 * kNearly) {
    return FillTextured(span, [from = walk.At(u, v)](bool) mutable {
      Lanes texels = Widen(LoadTwo(from));
      from += 2;
      return texels;
    });
  }
  if (!RowSampler::Suits(walk, span.count)) return FillTextured(span, Sampler(walk));
  // 16 KiB on the stack, left unset as RowSampler writes what it reads. The sampler points into it
  // and mustn't outlive this call.
  Lanes row[RowSampler::kLongest / 2];
  FillTextured(span, RowSampler(walk, span.count, row));
}

}  // namespace engine
