#pragma once
// Fixed time step for the real-time loop: turns the time that has passed into a number of frames to play, so
// that the game takes the same steps on a display of any refresh rate.

namespace engine {

class FramePacer {
 public:
  struct Due {
    int frames = 0;      // to play now; only the last needs to be drawn
    double skipped = 0;  // seconds that are not played: after a hitch the game goes on where it was
  };
  Due Advance(double passed, double frame_seconds);
  double SecondsToNext(double frame_seconds) const { return frame_seconds - owed_; }

 private:
  double owed_ = 0;  // time that has passed and is not played yet; negative after an early frame
};

}  // namespace engine
