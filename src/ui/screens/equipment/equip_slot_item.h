#pragma once
// Lies over one worn piece and shows its level, the level of its body part beside the hammer of the forge,
// and a coloured dot for each gem socket.
#include "engine/ui/graphic.h"
#include "framework/objects/component_base.h"

namespace proto::guild {
class GuildMemberDetailInfo;
}

class EquipSlotItem : public ComponentBase {
 public:
  void ShowOwn();  // with the active gem set
  void SetGuildPlayerGeminfo(const proto::guild::GuildMemberDetailInfo& member);

  int32_t part = 1;
  Ref<engine::Label> level, slotLevel;
  Ref<Object> forged;                             // holds slotLevel
  Ref<Object> GemRoot;                            // its children are the dots
  std::vector<engine::Sprite> GemQualitySprites;  // by quality; the first is an empty socket
  DESCRIBE(part, level, forged, slotLevel, GemRoot, GemQualitySprites)

 private:
  void Show(int32_t pieceLevel, int32_t partLevel, const IntList& sockets);
};

// Of another player's body part: kGemSockets gem ids, 0 for an empty socket, and the slot level.
IntList MemberSockets(const proto::guild::GuildMemberDetailInfo& member, int32_t part);
int32_t MemberSlotLevel(const proto::guild::GuildMemberDetailInfo& member, int32_t part);
