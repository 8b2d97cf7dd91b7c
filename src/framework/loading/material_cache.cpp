/*
 * Reads the template of shared pictures when Cache() is first called and hands out that same root
 * afterwards.
 */
#include "framework/loading/material_cache.h"

#include "engine/assets/resources.h"
#include "framework/paths.h"

REGISTER(MaterialCacheComponent);
REGISTER(MaterialCacheComponentShell);

const MaterialCacheComponent& MaterialCacheComponentShell::Cache() {
  if (!_cache)
    _cache.root =
        App::State<engine::Resources>().Get(Const::Path::TemplateAt(Const::Path::Prefab::MaterialCache)).root;
  return *_cache;
}
