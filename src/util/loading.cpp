#include "util/loading.h"

#include "engine/core/app.h"

using engine::App;

namespace {

struct Loading {
  bool running = false;
};

}  // namespace

bool& Utils::IsLoading() { return App::State<Loading>().running; }
