#pragma once
// The service conditions and treatment of the wood below a member, if they differ from those of the member.

struct WSupportService {
  bool dry = true;
  bool incised = false;           // Canada: treated with preservative
  float fireRetardantFactor = 1;  // 1: not treated

  bool operator==(const WSupportService&) const = default;
};
