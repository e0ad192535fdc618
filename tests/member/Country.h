#pragma once
#include <gtest/gtest.h>

#include "common/materials/WLMaterialData.h"
#include "common/units/RegionScope.h"

// Sets the program to one country and loads the installed materials, as long as the object lives.
class Country {
 public:
  explicit Country(REGION region) : region_(region) { EXPECT_TRUE(GetMaterialData().LoadInstalled()); }
  ~Country() { GetMaterialData().Clear(); }

 private:
  RegionScope region_;
};
