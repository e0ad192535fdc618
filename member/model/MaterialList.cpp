#include "member/model/MaterialList.h"

DatabaseType MapUsageToDatabaseType(Usage usage) {
  switch (usage) {
    case Usage::Column: return DatabaseType::Column;
    case Usage::WallStud: return DatabaseType::Wall;
    case Usage::Beam:
    case Usage::RoofBeam: return DatabaseType::Beam;
    case Usage::FloorJoist:
    case Usage::RoofJoist:
    case Usage::RoofPurlin: return DatabaseType::Joist;
    case Usage::FloorPanel:
    case Usage::RoofPanel: return DatabaseType::Slab;
    case Usage::WallPanel: return DatabaseType::WallSlab;
    default: return DatabaseType::None;
  }
}
