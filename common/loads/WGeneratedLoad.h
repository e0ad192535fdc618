#pragma once
#include "common/loads/WLoad.h"

// The base of what load generation makes. Archives hold these as tagged objects, all other loads as plain bodies.
class WGeneratedLoad : public WLoad {
  RUNTIME_CLASS_OF(WGeneratedLoad)
 public:
  WGeneratedLoad() : WLoad(WLoadOrigin::Generated) {}
  std::unique_ptr<WLoad> Clone() const override { return std::make_unique<WGeneratedLoad>(*this); }
};
