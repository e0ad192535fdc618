#pragma once
// Plies have connectors only in one maker's glulam, of which none is installed.
#include "common/base/SetRevert.h"
#include "member/model/wmember/WMember.h"

// The member's glulam is that maker's while the result lives.
[[nodiscard]] inline SetRevert<ProductCode> MakeMakersGlulam(const WMember& member) {
  return {const_cast<MaterialEntry*>(member.GetMaterial())->productCode, ProductCode::PemroseGlulam};
}
