#pragma once
// A strip of gifts that the player earns one after the other by watching videos, with a wait after each. The
// talent page and the recruit privilege screen have one: `adInfo curType=Talent`, then adInfo->InitInfo(…).
#include "framework/enumerations/shop.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/screen.h"
#include "util/table.h"

struct DRAdResource;

class AdResourceInfo : public GameComponent {
 public:
  // DRAdResource::Type. Pet has no record: all its steps show as taken.
  using AdResType = Const::TableDefine::AdResType;

  // `callBack` runs after each step; the first one is kept.
  void InitInfo(bool isShow, Action<> callBack = {});
  bool IsAllWatch() const;  // always true for kinds other than Talent
  // The talent strip slides between its two roots, once the tutorial has come to it.
  void Show() override { MoveTo(showRoot); }
  void Hide() override { MoveTo(hideRoot); }

  Action<> CloseTalentWindow;  // runs after a talent step

  AdResType curType = AdResType::Role;
  Ref<Object> itemlist;
  Prefab cell;
  Ref<Label> Desc;
  Ref<CountdownCommon> countdown;
  Ref<Object> showRoot, hideRoot;
  float speed = 0.5f;  // seconds of a slide
  bool IsMove = true;
  DESCRIBE(curType, itemlist, cell, Desc, countdown, showRoot, hideRoot, speed, IsMove)

 private:
  struct Progress {
    IntList taken;
    int64_t readyAt = 0;
  };
  void CpnAwake() override;
  const std::vector<const DRAdResource*>& Steps() const;
  Progress ProgressNow() const;
  const DRAdResource* NextStep() const;  // null when all are taken
  void UpdateItemList();
  void MoveTo(const Ref<Object>& place);
  Task<> OnAdRes(Row<DRAdResource> step);

  Action<> callBack_;
  bool busy_ = false;
};
