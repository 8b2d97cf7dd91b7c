/*
 * Draws a skin pixel by pixel from distances to a few outlines. DrawSkin derives the outlines of
 * body, face, gloss and shadow, turns each pixel's distances into the cover of six layers, and
 * lays these over each other in Paint from the shadow up to the gloss. Lengths are scaled by k
 * from canvas units to pixels first. Only the left end of a row is computed; the rest is mirrored
 * or filled.
 */
#include "engine/render/skin.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace engine {

REGISTER(Skin);

namespace {

// The outline of a skin around 0; `Distance` is below 0 inside.
struct Outline {
  float half_w, half_h, radius, foot, notch;

  float Distance(float x, float y) const {  // y goes down
    // Limited to half of each side, so a very large radius gives round ends.
    float r = std::min({y > 0 ? foot : radius, half_w, half_h});
    // Offset from the centre of the corner's circle. With half sides 50 and 20 and radius 10, the
    // point (50, 0) gives 10 and -10, hence distance 0, and the middle gives -20.
    float qx = std::abs(x) - half_w + r, qy = std::abs(y) - half_h + r;
    float d = std::sqrt(Vec2{std::max(qx, 0.0f), std::max(qy, 0.0f)}.LengthSquared()) +
              std::min(std::max(qx, qy), 0.0f) - r;
    if (notch == 0) return d;
    // A line from the corner towards the middle of the end, notch deep.
    float depth = std::abs(notch), length = std::hypot(depth, half_h);
    // Where the end lies at this height: with half_w 50 and notch 10 it is 40 in the middle and 50
    // at the corners; with -10 it is the other way round.
    float end = half_w - depth * (notch > 0 ? 1 - std::abs(y) / half_h : std::abs(y) / half_h);
    // The factor turns the horizontal distance into that at right angles to the slanted line; the
    // larger distance keeps only what lies inside both shapes.
    return std::max(d, (std::abs(x) - end) * half_h / length);
  }
  Outline Inner(float by) const {
    return {half_w - by, half_h - by, std::max(radius - by, 0.0f), std::max(foot - by, 0.0f), notch};
  }
};

struct Paint {
  float c[3] = {}, a = 0;  // colours times alpha
  void Over(Color by, float share) {
    if (share <= 0 || by.a == 0) return;
    share = std::min(share, 1.0f) * float(by.a) / 255;
    const float channels[3] = {float(by.r), float(by.g), float(by.b)};
    for (int k = 0; k < 3; ++k) c[k] = channels[k] * share + c[k] * (1 - share);
    a = share + a * (1 - share);
  }
  uint32_t Argb() const {
    // Colours are divided by alpha again, as Pixels wants them: a channel of 200 at half cover is
    // kept as 100 and comes out as 200 with alpha 128.
    uint32_t out = uint32_t(a * 255 + 0.5f) << 24;
    for (int k = 0; k < 3 && a > 0; ++k)
      out |= uint32_t(std::clamp(c[k] / a + 0.5f, 0.0f, 255.0f)) << (16 - 8 * k);
    return out;
  }
};

float Soft(float t) {
  t = std::clamp(t, 0.0f, 1.0f);
  return t * t * (3 - 2 * t);
}

}  // namespace

int SkinMargin(const Skin& s, float k) {
  constexpr float kWidest = 512;  // a much enlarged skin loses the outer part of its glow
  // Shadow 10, drop -4, glow 6 and k 2 give max(14, 6) * 2 = 28.
  return int(std::ceil(std::min(std::max(s.shadow + std::abs(s.drop), s.glow) * k, kWidest)));
}

Pixels DrawSkin(const Skin& s, int w, int h, float k) {
  const int margin = SkinMargin(s, k);
  Pixels out(w + 2 * margin, h + 2 * margin);
  const float half_w = float(w) / 2, half_h = float(h) / 2, lip = s.lip * k, border = s.border * k;
  const float foot = (s.foot < 0 ? s.radius : s.foot) * k, blur = std::max(s.shadow * k, 0.01f);
  const Outline whole{half_w, half_h, s.radius * k, foot, s.notch * k};
  // The face is shorter than the whole by the lip and later shifted up by half of it: at height
  // 100 and lip 10 it leaves the lowest 10 to the lip.
  const Outline face{half_w, half_h - lip / 2, whole.radius, foot, whole.notch}, inner = face.Inner(border);
  const float gap = border + 4 * k, shine_h = (half_h - lip / 2 - gap) / 2 + 2 * k;
  const Outline gloss{half_w - gap, shine_h, std::max(whole.radius - gap, 0.0f),
                      std::min(shine_h, std::max(whole.radius - gap, 0.0f)), whole.notch};
  const Outline cast{half_w, half_h, whole.radius + blur / 2, foot + blur / 2, whole.notch};

  const bool hollow = s.top.a == 0 && s.bottom.a == 0;  // a rim alone

  // How much of a pixel each layer covers.
  struct Cover {
    float shadow = 0, glow = 0, lip = 0, rim = 0, face = 0, gloss = 0;
  };
  auto cover = [&](float x, float y) {
    Cover c;
    // Fades from full at blur inside the cast outline, through half on it, to nothing at blur
    // outside.
    if (s.shadow > 0) c.shadow = s.dark * Soft((blur - cast.Distance(x, y - s.drop * k)) / (2 * blur));
    const float fy = y + lip / 2;  // the face lies above the lip
    if (s.glow > 0) {
      float near = std::clamp(1 - whole.Distance(x, y) / (s.glow * k), 0.0f, 1.0f);
      c.glow = 0.8f * near * near * (hollow && inner.Distance(x, y) < 0 ? 0 : 1);
    }
    // Lip and rim may leave the range 0 to 1 here; Paint::Over drops what is below and cuts what
    // is above.
    if (lip > 0) c.lip = 0.5f - whole.Distance(x, y);
    c.face = std::clamp(0.5f - inner.Distance(x, fy), 0.0f, 1.0f);
    // Normally the rim runs on beneath the face, which covers it. A hollow skin has no face to
    // hide it, so that part is taken away.
    if (border > 0) c.rim = std::min(0.5f - face.Distance(x, fy), hollow ? 1 - c.face : 1);
    if (s.shine > 0)
      c.gloss =
          s.shine * std::clamp(0.5f - gloss.Distance(x, fy + half_h - lip / 2 - gap - shine_h), 0.0f, 1.0f);
    return c;
  };

  // Between its ends every row is of one colour, and between those of the skin all rows are covered alike.
  const int end = margin +
                  int(std::ceil(std::max(whole.radius, foot) + border + std::abs(whole.notch) + 1.5f * blur +
                                s.glow * k)) +
                  6;
  const int painted = std::min(end + 1, (out.w + 1) / 2);
  const int ends = end + int(std::ceil(std::abs(s.drop * k) + lip));
  const bool alike = whole.notch == 0 && s.shine == 0;
  std::vector<Cover> covers(size_t(std::max(painted, 0)));
  for (int py = 0; py < out.h && painted > 0; ++py) {
    uint32_t* const row = &out.At(0, py);
    const float y = float(py - margin) + 0.5f - half_h;
    // The lip is left out of the height, so the bottom colour is reached where the face ends.
    const Color color = Lerp(s.top, s.bottom, std::clamp((y + half_h) / (2 * half_h - lip), 0.0f, 1.0f));
    // Such rows reuse the covers left by the row above and differ only in colour. A notch or shine
    // changes the cover with the height, which rules this out.
    const bool as_above = alike && py > ends && py < out.h - ends;
    for (int px = 0; px < painted; ++px) {
      Cover& c = covers[size_t(px)];
      if (!as_above) c = cover(float(px - margin) + 0.5f - half_w, y);
      Paint paint;
      paint.Over({8, 10, 30, 255}, c.shadow);
      paint.Over(s.edge, c.glow);
      paint.Over(s.under, c.lip);
      paint.Over(s.edge, c.rim);
      paint.Over(color, c.face);
      paint.Over({255, 255, 255, 255}, c.gloss);
      row[px] = row[out.w - 1 - px] = paint.Argb();  // the right half mirrors the left one
    }
    if (2 * painted < out.w) std::fill(row + painted, row + out.w - painted, row[painted - 1]);
  }
  return out;
}

}  // namespace engine
