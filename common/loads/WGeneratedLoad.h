#pragma once
#include "common/loads/WLoad.h"

// The base class of generated loads. Archives store these with the name of their class, and all other loads without.
class WGeneratedLoad : public WLoad {
  RUNTIME_CLASS_OF(WGeneratedLoad)
 public:
  WGeneratedLoad() : WLoad(WLoadOrigin::Generated) {}
  std::unique_ptr<WLoad> Clone() const override { return std::make_unique<WGeneratedLoad>(*this); }
};
