#include "engine/core.h"

int main() {
  engine::App app;
  app.Step(0.02);
}
