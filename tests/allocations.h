#pragma once
// How often memory was asked for so far: what runs every frame must not ask for any once it is warm.
#include <cstddef>

size_t Allocations();
