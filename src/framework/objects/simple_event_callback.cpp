/*
 * Removes a listener by id, taking it from the map before unsubscribing it.
 */
#include "framework/objects/simple_event_callback.h"

REGISTER(SimpleEventCallbackComponent);

bool SimpleEventCallbackComponent::UnRegistCallback(int32_t registId) {
  const auto found = _callbackList.extract(registId);
  if (found) found.mapped().unsubscribe();
  return !found.empty();
}
