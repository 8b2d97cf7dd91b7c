#pragma once
// A price is what is taken: compares what the player has paid with the amounts that he could read before,
// beside the picture of what he pays with.
#include <string>
#include <vector>

#include "framework/base.h"

class PriceWatch {
 public:
  void Begin();                       // forgets what was shown and paid
  void Look();                        // reads the open screens, besides what was read before
  std::vector<std::string> Unsaid();  // what has been paid and was not shown; forgets the payments
  const IntMap& Paid() const;         // since then

 private:
  struct Amount {
    std::string picture;
    double value = 0, unit = 0;  // "23.4K" stands for 23400 to 23499
  };
  static void Read(std::string_view text, const std::string& picture, std::vector<Amount>& to);

  std::vector<Amount> shown_;
};
