#pragma once
// The loads of a member at a connection.
#include <string>

#include "platform/core/Object.h"

// Codes of load durations, as stored in files.
namespace ConnectionDuration {
enum : int {
  LongTerm = 0,      // Canada: load duration factor 0.65
  Standard = 1,      // Canada: load duration factor 1.0
  ShortTerm = 2,     // Canada: load duration factor 1.15
  Permanent = 100,   // US: load duration factor 0.9
  TenYears = 101,    // US: load duration factor 1.0
  TwoMonths = 102,   // US: load duration factor 1.15
  SevenDays = 103,   // US: load duration factor 1.25
  TenMinutes = 104,  // US: load duration factor 1.6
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

  float force1 = 0;  // kN, parallel to the member: pulls the member out of the connection
  float force2 = 0;  // kN, perpendicular to the member: a gravity load
  float value3 = 0;  // unused, but kept in files
  int duration1 = ConnectionDuration::Standard;
  int duration2 = ConnectionDuration::Standard;
};
