#pragma once
// Provides glulam for tests of the connectors between plies. Only the glulam of one maker is designed with such
// connectors, and no database of this maker is installed.
#include "common/base/SetRevert.h"
#include "member/model/wmember/WMember.h"

// Turns the member's glulam into the product of the maker whose plies are joined by
// connectors, as long as the returned object lives.
[[nodiscard]] inline SetRevert<ProductCode> MakeMakersGlulam(const WMember& member) {
  return {const_cast<MaterialEntry*>(member.GetMaterial())->productCode, ProductCode::PemroseGlulam};
}
