#pragma once
#include <gtest/gtest.h>

#include "common/materials/WLMaterialData.h"
#include "common/units/RegionScope.h"

// A program of one country with the installed materials, for the length of a test.
class Country {
 public:
  explicit Country(REGION region) : region_(region) { EXPECT_TRUE(GetMaterialData().LoadInstalled()); }
  ~Country() { GetMaterialData().Clear(); }

 private:
  RegionScope region_;
};
