#pragma once
// The loads that a member brings into a connection.
#include <string>

#include "platform/core/Object.h"

// Load duration codes as they are stored. The load duration factor follows each.
namespace ConnectionDuration {
enum : int {
  LongTerm = 0,      // Canada: 0.65
  Standard = 1,      // 1.0
  ShortTerm = 2,     // 1.15
  Permanent = 100,   // US: 0.9
  TenYears = 101,    // 1.0
  TwoMonths = 102,   // 1.15
  SevenDays = 103,   // 1.25
  TenMinutes = 104,  // 1.6
};
}

class CLoad : public CObject {
  RUNTIME_CLASS_OF(CLoad)
  void Serialize(CArchive& archive) override;

  std::string name;
  int kind = 0;
};

class CPointLoad : public CLoad {
  RUNTIME_CLASS_OF(CPointLoad)
  void Serialize(CArchive& archive) override;

  float force1 = 0;  // kN, along the member: pulls it out of the connection
  float force2 = 0;  // kN, across the member: gravity
  float value3 = 0;  // stored only
  int duration1 = ConnectionDuration::Standard;
  int duration2 = ConnectionDuration::Standard;
};
