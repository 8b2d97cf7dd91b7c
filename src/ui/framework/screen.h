#pragma once
// The one header that a screen's source includes: the screen bases, lists, text and picture setters, and the
// widgets without their namespace.
#include "engine/ui/button.h"
#include "engine/ui/graphic.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "framework/action.h"
#include "framework/loading/table_pictures.h"
#include "framework/open_ui.h"
#include "ui/framework/osa_list_adapter.h"
#include "ui/framework/text_extend.h"
#include "ui/framework/ui_display.h"
#include "util/scene_objects.h"

using engine::Button;
using engine::Image;
using engine::Label;
using engine::Prefab;
using engine::Slider;
using engine::Sprite;
using engine::Toggle;
using TextExtend::Plain;
using TextExtend::SetText;
using TextExtend::SetTextEx;
using Utils::SetObjActive;
