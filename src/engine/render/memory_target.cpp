// Draws triangles into memory: for machines and tests without a graphics card.
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <new>

#include "engine/render/target.h"

namespace engine {

// The part that both rectangles share. Without one, width or height is 0 and never negative, but x
// and y may then lie outside of both.
PixelRect PixelRect::Cut(const PixelRect& o) const {
  const int left = std::max(x, o.x), top = std::max(y, o.y);
  return {left, top, std::max(0, std::min(x + w, o.x + o.w) - left),
          std::max(0, std::min(y + h, o.y + o.h) - top)};
}

namespace {

// Memory from calloc has to go back through free, not delete[].
struct Frees {
  void operator()(void* p) const { std::free(p); }
};
struct MemoryTexture : Texture {
  std::unique_ptr<uint32_t[], Frees> argb;  // clear, and no memory is spent before something is written
  uint32_t* Row(int y) const { return &argb[size_t(y) * size_t(w)]; }
};

uint32_t Pack(Color c) { return uint32_t(c.a) << 24 | uint32_t(c.r) << 16 | uint32_t(c.g) << 8 | c.b; }

// Two colour channels at a time: red and blue, alpha and green.
constexpr uint32_t kPair = 0x00ff00ff;
// Each channel has 8 free bits above it, so a product of up to 255 * 256 cannot spill into its
// neighbour. Alpha and green are moved down before they are multiplied, which leaves their result
// in its final place; a mask is enough.
uint32_t Mix(uint32_t a, uint32_t b, uint32_t share) {  // share of b, 0 to 256
  const uint32_t rb = ((a & kPair) * (256 - share) + (b & kPair) * share) >> 8 & kPair;
  const uint32_t ag = ((a >> 8 & kPair) * (256 - share) + (b >> 8 & kPair) * share) & ~kPair;
  return rb | ag;
}
uint32_t Times(uint32_t a, uint32_t b) {  // channel by channel, 255 is the whole
  if (b == 0xffffffff) return a;
  uint32_t out = 0;
  for (int s = 0; s < 32; s += 8) {
    // Division by 255 with rounding, without a divide: 255 * 128 + 128 = 32768, plus 128 from the
    // shift, gives 128 again.
    const uint32_t p = (a >> s & 255) * (b >> s & 255) + 128;
    out |= ((p + (p >> 8)) >> 8) << s;
  }
  return out;
}
// Lays a colour with plain, not premultiplied, alpha over an opaque pixel, which stays opaque.
// Adding a >> 7 stretches 0 to 255 into the 0 to 256 that Mix takes, so 127 stays 127 and 128
// becomes 129.
void Blend(uint32_t& to, uint32_t c) {
  const uint32_t a = c >> 24;
  if (a == 255)
    to = c;
  else if (a)
    to = Mix(to, c, a + (a >> 7)) | 0xff000000;
}

// Place on a texture: texels times 65536, from the middle of the first one.
struct Spot {
  // 64 bits, because 32 would overflow from 32768 texels on.
  int64_t u, v;
  Spot operator+(Spot o) const { return {u + o.u, v + o.v}; }
  Spot operator*(int n) const { return {u * n, v * n}; }
};
// Mixes the four texels around the place, first downwards, then across. At u = 81920, which is
// 1.25 texels, x is 1 and fx is 64: a quarter of the next texel. Beyond the border the outermost
// texels repeat.
uint32_t Sample(const MemoryTexture& t, Spot s) {
  const int x = int(s.u >> 16), y = int(s.v >> 16);
  const uint32_t fx = uint32_t(s.u >> 8 & 255), fy = uint32_t(s.v >> 8 & 255);
  const int x0 = std::clamp(x, 0, t.w - 1), x1 = std::clamp(x + 1, 0, t.w - 1);
  const int y0 = std::clamp(y, 0, t.h - 1), y1 = std::clamp(y + 1, 0, t.h - 1);
  const uint32_t *above = t.Row(y0), *below = t.Row(y1);
  return Mix(Mix(above[x0], below[x0], fy), Mix(above[x1], below[x1], fy), fx);
}

// Two neighbours, channel by channel.
using Bytes = uint8_t __attribute__((vector_size(8)));
using Lanes = uint16_t __attribute__((vector_size(16)));
// Spreads two pixels over eight lanes of 16 bits, the left one in lanes 0 to 3 with its alpha in
// lane 3.
Lanes Load(const uint32_t* two) {
  Bytes b;
  std::memcpy(&b, two, sizeof b);
  return __builtin_convertvector(b, Lanes);
}

Lanes Mix(Lanes a, Lanes b, Lanes share) {  // share of b, 0 to 256; what runs over on the way comes back
  // The difference may wrap below zero, but the sum is right modulo 65536 and its true value is at
  // most 65280. From 200 to 100 with share 128: 51200 - 12800 = 38400, which is 150.
  return ((a << 8) + (b - a) * share) >> 8;
}
template <int... I>
Lanes Take(Lanes from) {
  return __builtin_shufflevector(from, from, I...);
}

// A run of pixels in one colour: where most of the time goes.
void Span(uint32_t* out, int n, const MemoryTexture& t, Spot at, Spot step, uint32_t color) {
  auto inside = [&](Spot s) {  // with its neighbours
    return s.u >= 0 && s.v >= 0 && s.u >> 16 < t.w - 1 && s.v >> 16 < t.h - 1;
  };
  const uint64_t twice = uint64_t(color) << 32 | color;
  const Lanes tint = Load(reinterpret_cast<const uint32_t*>(&twice));
  // The places lie on a straight line, so if both ends are inside, those between are too, and the
  // test for each pixel can be skipped.
  const bool tinted = color != 0xffffffff, all = inside(at) && inside(at + step * (n - 1));
  for (uint32_t* end = out + n; out < end; ++out, at = at + step) {
    if (!all && !inside(at)) {
      Blend(*out, Times(Sample(t, at), color));
      continue;
    }
    const uint32_t *above = t.Row(int(at.v >> 16)) + (at.u >> 16), *below = above + t.w;
    // Four clear texels leave the target as it is, whatever the tint.
    if ((above[0] | above[1] | below[0] | below[1]) >> 24 == 0) continue;
    Lanes c = Mix(Load(above), Load(below), Lanes{} + uint16_t(at.v >> 8 & 255));
    // The right column moves onto the left one and is mixed in. From here on only lanes 0 to 3
    // count.
    c = Mix(c, Take<4, 5, 6, 7, 4, 5, 6, 7>(c), Lanes{} + uint16_t(at.u >> 8 & 255));
    if (tinted) {
      // The same rounding as in Times; the largest sum, 65407, still fits 16 bits.
      c = c * tint + 128;
      c = (c + (c >> 8)) >> 8;
    }
    // Alpha goes to every lane as the share, stretched to 256 as in Blend.
    Lanes alpha = Take<3, 3, 3, 3, 3, 3, 3, 3>(c);
    alpha += alpha >> 7;
    const uint64_t under = *out;
    c = Mix(Load(reinterpret_cast<const uint32_t*>(&under)), c, alpha);
    const Bytes bytes = __builtin_convertvector(c, Bytes);
    uint32_t pixel;
    std::memcpy(&pixel, &bytes, sizeof pixel);
    *out = pixel | 0xff000000;
  }
}

// Draws into the given pixels, which it refers to and does not own, so they must outlive it.
// Textures handed to Write and Draw must come from its own NewTexture, as they are cast without a
// check.
class MemoryTarget : public RenderTarget {
 public:
  explicit MemoryTarget(Pixels& target) : to_(target) {}

  int AtlasSide() const override { return 2048; }  // draw calls cost nothing here
  std::unique_ptr<Texture> NewTexture(int w, int h) override {
    auto t = std::make_unique<MemoryTexture>();
    t->w = w;
    t->h = h;
    t->argb.reset(static_cast<uint32_t*>(std::calloc(size_t(w) * size_t(h), 4)));
    if (!t->argb) throw std::bad_alloc();
    return t;
  }
  // Copies without clipping: the picture must fit on the texture at x, y.
  void Write(Texture& to, int x, int y, const Pixels& from) override {
    auto& t = static_cast<MemoryTexture&>(to);
    for (int row = 0; row < from.h; ++row)
      std::copy_n(&from.argb[size_t(row * from.w)], from.w, t.Row(y + row) + x);
  }
  void Clear(const PixelRect& area, Color c) override {
    const PixelRect r = area.Cut({0, 0, to_.w, to_.h});
    // Blend counts on an opaque target.
    c.a = 255;
    // With an empty width, r.x may lie outside the picture, so no row is touched then.
    for (int y = r.y; y < r.y + r.h && r.w > 0; ++y) std::fill_n(&to_.At(r.x, y), r.w, Pack(c));
  }
  // Takes the indices three at a time, but looks ahead for two triangles that form one picture,
  // which is cheaper to draw whole. Pictures that stand upright go to Rectangle, other
  // parallelograms of one colour to Shape with four corners, and the rest to Shape as single
  // triangles.
  void Draw(Texture* texture, bool solid, const PixelRect& clip, const std::vector<Corner>& corners,
            const std::vector<int>& indices) override {
    auto* t = static_cast<MemoryTexture*>(texture);
    clip_ = clip.Cut({0, 0, to_.w, to_.h});
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
      const Corner &a = corners[size_t(indices[i])], &b = corners[size_t(indices[i + 1])],
                   &c = corners[size_t(indices[i + 2])];
      // Most are pictures, sent as 0 1 2, 0 2 3.
      if (t && i + 5 < indices.size() && indices[i + 3] == indices[i] && indices[i + 4] == indices[i + 2]) {
        const Corner& d = corners[size_t(indices[i + 5])];
        // a must be the top left corner and c the bottom right one; mirrored corners fail here.
        // Colour may still change from top to bottom, as Rectangle picks it row by row.
        const bool upright = a.at.y == b.at.y && b.at.x == c.at.x && c.at.y == d.at.y && d.at.x == a.at.x &&
                             a.uv.y == b.uv.y && b.uv.x == c.uv.x && a.at.x < c.at.x && a.at.y < c.at.y;
        // Zero for a parallelogram, where the slopes from three corners also hold at the fourth.
        // The tolerance is a hundredth of a pixel.
        const Vec2 skew = a.at + c.at - b.at - d.at;
        if (upright && a.color == b.color && c.color == d.color) {
          Rectangle(*t, solid, a, c);
          // Skips the second triangle, together with the step of the loop.
          i += 3;
          continue;
        }
        if (skew.LengthSquared() < 1e-4f && a.color == b.color && b.color == c.color && c.color == d.color) {
          Shape(t, {&a, &b, &c, &d});
          i += 3;
          continue;
        }
      }
      Shape(t, {&a, &b, &c});
    }
  }

 private:
  void Rectangle(const MemoryTexture& t, bool solid, const Corner& a, const Corner& c) {
    // The first pixel whose middle is not left of the edge: 10.3 gives 10, and 10.6 gives 11. The
    // right end follows the same rule but is excluded, so rectangles that share an edge neither
    // overlap nor leave a gap.
    const int x0 = std::max(clip_.x, int(std::ceil(a.at.x - 0.5f))),
              y0 = std::max(clip_.y, int(std::ceil(a.at.y - 0.5f)));
    const int x1 = std::min(clip_.x + clip_.w, int(std::ceil(c.at.x - 0.5f)));
    const int y1 = std::min(clip_.y + clip_.h, int(std::ceil(c.at.y - 0.5f)));
    if (x0 >= x1 || y0 >= y1) return;
    const Vec2 side{float(t.w), float(t.h)}, from = a.uv * side;
    const Vec2 span = c.uv * side - from, size = c.at - a.at;
    const Vec2 step{span.x / size.x, span.y / size.y};
    // The texture place under the middle of the first visible pixel, so clipping does not move the
    // picture.
    const Vec2 start{from.x + (float(x0) + 0.5f - a.at.x) * step.x,
                     from.y + (float(y0) + 0.5f - a.at.y) * step.y};
    const auto near_whole = [](float f) { return std::abs(f - std::round(f)) < 0.02f; };
    // One texel for each pixel, with middles that meet: nothing needs mixing, and texels can be
    // taken as they are.
    const bool exact = std::abs(step.x - 1) < 1e-4f && std::abs(step.y - 1) < 1e-4f &&
                       near_whole(start.x - 0.5f) && near_whole(start.y - 0.5f);
    for (int y = y0; y < y1; ++y) {
      uint32_t* out = &to_.At(x0, y);
      const float down = (float(y) + 0.5f - a.at.y) / size.y;
      const uint32_t color = Pack(a.color == c.color ? a.color : Lerp(a.color, c.color, down));
      if (exact) {
        const int row = std::clamp(int(std::lround(start.y - 0.5f)) + y - y0, 0, t.h - 1);
        const int column = std::clamp(int(std::lround(start.x - 0.5f)), 0, t.w - 1);
        const uint32_t* in = t.Row(row) + column;
        const int n = std::min(x1 - x0, t.w - column);
        // Here texels replace the target, alpha included, so `solid` is only for textures without
        // clear parts.
        if (solid && color == 0xffffffff)
          std::copy_n(in, n, out);
        else
          for (int i = 0; i < n; ++i)
            if (in[i] >> 24) Blend(out[i], Times(in[i], color));
        continue;
      }
      // Computed anew for each row, so rounding does not add up over the height. Half a texel
      // comes off because a Spot counts from the middle of the first one.
      const Spot at{std::llround((double(start.x) - 0.5) * 65536),
                    std::llround((double(start.y) - 0.5 + double(y - y0) * double(step.y)) * 65536)};
      Span(out, x1 - x0, t, at, {std::llround(double(step.x) * 65536), 0}, color);
    }
  }

  // A triangle or a turned rectangle, row by row between the two edges that cross it. A pixel belongs to the
  // shape that has its middle; where two shapes share an edge, both find it at the same place, so there are
  // no gaps and nothing is drawn twice.
  void Shape(const MemoryTexture* t, std::initializer_list<const Corner*> corners) {
    const Corner &a = *corners.begin()[0], &b = *corners.begin()[1], &c = *corners.begin()[2];
    // Twice the area, with a sign that depends on the direction of turning. The slopes divide by
    // it, so both directions work.
    const float area = Cross(b.at - a.at, c.at - a.at);
    if (std::abs(area) < 1e-6f) return;
    // How a value that the corners give changes from pixel to pixel.
    auto slope = [&](Vec2 ua, Vec2 ub, Vec2 uc) {
      const Vec2 ab = ub - ua, ac = uc - ua, pb = b.at - a.at, pc = c.at - a.at;
      // Solves for the change per pixel to the right and down. With corners at (0,0), (10,0),
      // (0,10) and values 0, 20, 0, it is 20 * 10 / 100 = 2 to the right and 0 down.
      return std::pair{(ab * pc.y - ac * pb.y) / area, (ac * pb.x - ab * pc.x) / area};
    };
    const Vec2 side = t ? Vec2{float(t->w), float(t->h)} : Vec2{};
    const auto [across, down] = slope(a.uv * side, b.uv * side, c.uv * side);
    const bool plain = a.color == b.color && b.color == c.color;
    const uint32_t color = Pack(a.color);

    struct Edge {
      float top, bottom, x, slope;
    } edges[4];
    float top = 1e9f, bottom = -1e9f;
    // Starts with the last corner, so that the first edge closes the shape. Corners must come in
    // order around it.
    const Corner* p = corners.end()[-1];
    for (size_t i = 0; i < corners.size(); ++i) {
      const Corner* q = corners.begin()[i];
      // Edges run from top to bottom whichever way the shape turns, so a neighbour computes the
      // same x for a shared edge.
      const auto [high, low] = p->at.y > q->at.y ? std::pair(q->at, p->at) : std::pair(p->at, q->at);
      // A level edge divides by zero here, but its top equals its bottom, so no row ever uses it.
      edges[i] = {high.y, low.y, high.x, (low.x - high.x) / (low.y - high.y)};
      top = std::min(top, high.y);
      bottom = std::max(bottom, low.y);
      p = q;
    }
    const int y0 = std::max(clip_.y, int(std::ceil(top - 0.5f))),
              y1 = std::min(clip_.y + clip_.h, int(std::ceil(bottom - 0.5f)));
    for (int y = y0; y < y1; ++y) {
      const float middle = float(y) + 0.5f;
      float left = 1e9f, right = -1e9f;
      for (size_t i = 0; i < corners.size(); ++i) {
        const Edge& e = edges[i];
        // The bottom end is excluded, so a corner where one edge follows another downwards counts
        // once.
        if (middle < e.top || middle >= e.bottom) continue;
        const float x = e.x + (middle - e.top) * e.slope;
        left = std::min(left, x);
        right = std::max(right, x);
      }
      const int x0 = std::max(clip_.x, int(std::ceil(left - 0.5f))),
                x1 = std::min(clip_.x + clip_.w, int(std::ceil(right - 0.5f)));
      // Also skips rows that no edge crosses, where left is still far right of right.
      if (x0 >= x1) continue;
      const Vec2 offset = Vec2{float(x0) + 0.5f, middle} - a.at;
      const Vec2 uv = a.uv * side + across * offset.x + down * offset.y - Vec2{0.5f, 0.5f};
      Spot at{int64_t(uv.x * 65536), int64_t(uv.y * 65536)};
      const Spot step{int64_t(across.x * 65536), int64_t(across.y * 65536)};
      uint32_t* out = &to_.At(x0, y);
      if (t && plain) {
        Span(out, x1 - x0, *t, at, step, color);
        continue;
      }
      for (int x = x0; x < x1; ++x, ++out, at = at + step) {
        const uint32_t tint = plain ? color : Between(a, b, c, area, {float(x) + 0.5f, middle});
        Blend(*out, t ? Times(Sample(*t, at), tint) : tint);
      }
    }
  }
  static uint32_t Between(const Corner& a, const Corner& b, const Corner& c, float area, Vec2 p) {
    // Weights of b and c from the areas opposite them; a gets the rest. Half way from a to b they
    // are 0.5 and 0, so 0 and 100 mix to 50.
    const float kb = Cross(p - a.at, c.at - a.at) / area, kc = Cross(b.at - a.at, p - a.at) / area;
    auto mix = [&](uint8_t Color::* k) {
      const float v = float(a.color.*k) * (1 - kb - kc) + float(b.color.*k) * kb + float(c.color.*k) * kc;
      // Rounds to the nearest value; the clamp catches weights that rounding puts slightly outside
      // 0 to 1.
      return uint8_t(std::clamp(v + 0.5f, 0.0f, 255.0f));
    };
    return Pack({mix(&Color::r), mix(&Color::g), mix(&Color::b), mix(&Color::a)});
  }

  Pixels& to_;
  PixelRect clip_;
};

}  // namespace

// The pixels must stay alive as long as the target that is returned.
std::unique_ptr<RenderTarget> TargetFor(Pixels& target) { return std::make_unique<MemoryTarget>(target); }

}  // namespace engine
