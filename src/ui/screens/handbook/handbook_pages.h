#pragma once
// The four pages of the handbook. Each is a scrolling column of sections. A page queues its cells when it is
// first shown and creates a few each frame, so that a full handbook opens without a stall.
#include <deque>

#include "engine/ui/scroll.h"
#include "framework/enumerations/items.h"
#include "ui/framework/screen.h"

class HandBookBondPrefab;
class HandbookInfo;
struct DRGuideListEx;

// A section: its heading, and a grid for small cells.
class HandbookItemInfo : public ComponentBase {
 public:
  Ref<Label> title, unlockNum;
  Ref<Object> root;
  DESCRIBE(title, unlockNum, root)
};

class HandBookBasePage : public GameComponent {
 public:
  virtual void ShowPage();

  Ref<engine::ScrollArea> scrollRect;
  Ref<Object> root;
  Prefab section, cell;
  int onceCreate = 5;  // cells a frame
  DESCRIBE(scrollRect, root, section, cell, onceCreate)

 protected:
  virtual void InitData() = 0;
  void QueueSection(std::string titleKey, std::string count = "");
  void Queue(std::function<void()> create) { waiting_.push_back(std::move(create)); }
  Object& NewCell() { return cell.New(last_section_->root.Get()); }

 private:
  void Update() override;

  std::deque<std::function<void()>> waiting_;
  Ref<HandbookItemInfo> last_section_;
  bool queued_ = false;
};

// Monsters or skills.
class HandBookEntryPage : public HandBookBasePage {
 public:
  Ref<HandbookInfo> unitInfo;
  DESCRIBE_MORE(HandBookBasePage, unitInfo)

 protected:
  struct Section {
    Const::TableDefine::HandbookSubType kind;
    const char* title;
  };
  void QueueEntries(Const::TableDefine::HandbookType type, std::initializer_list<Section> sections);
};

class HandBookMonsterPage : public HandBookEntryPage {
  void InitData() override;
  DESCRIBE_MORE(HandBookEntryPage)
};

class HandBookSkillPage : public HandBookEntryPage {
  void InitData() override;
  DESCRIBE_MORE(HandBookEntryPage)
};

// Skins and bonds. Only one bond panel shows its effects at a time.
class HandBookBaseExPage : public HandBookBasePage {
 public:
  Prefab bondPrefab;
  DESCRIBE_MORE(HandBookBasePage, bondPrefab)

 protected:
  void PushData(Const::TableDefine::HandbookExType kind, const char* titleKey);

 private:
  void Create(const DRGuideListEx& row);

  Ref<HandBookBondPrefab> expanded_;
};

class HandBookHeroPage : public HandBookBaseExPage {
  void ShowPage() override;
  void InitData() override;
  DESCRIBE_MORE(HandBookBaseExPage)
};

class HandBookEquipPage : public HandBookBaseExPage {
  void ShowPage() override;
  void InitData() override;
  DESCRIBE_MORE(HandBookBaseExPage)
};
