#pragma once
#include <string>
#include <vector>

#include "member/model/WHangerChoice.h"
#include "member/model/wmember/WMember.h"
#include "member/results/MemberDesignData.h"

// Capacities of the connection on which a member hangs.
struct WConnectionCapacity {
  bool design = false;
  bool includesDuration = true;
  float woodCapacity = 0;  // factored total, or unfactored wood alone
  float steelCapacity = 0;
  bool hasSteel = false;
  float shortTerm = 0, standardTerm = 0, longTerm = 0;

  bool operator==(const WConnectionCapacity&) const = default;
};

struct WSupportingMemberData {
  WSupportingMemberData();  // the choices of the running edition

  SupportType type = SupportType::Unset;  // changed through SetSupportType
  float bearingLength = BearingLength::Unknown;
  float bearingWidth = SameWidthAsMember;
  float pointLoadBearingLength = BearingLength::PointSame;
  float pointLoadBearingWidth = SameWidthAsMember;
  int bearingAtEnd = 0;         // of the support
  bool sameAsWallStud = false;  // the support is the stud of the wall below
  WebStiffeners webStiffeners = WebStiffeners::Unknown;
  int supportClass = 2;  // one edition only, as the next: index into the grade's table, and the length
  float pinToEndDistance = -1;
  bool laterallySupported = true;  // the support braces the member
  WConnectionCapacity connection;
  WHangerChoice hanger;

  bool bearingChanged = true;  // since the last design: its required length no longer counts. Not stored
  MemberDesignData design;     // its own checks. Not stored

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);
};

// What a member stands on or hangs from at one support.
class WSupportingMember : public WMember {
 public:
  WSupportingMember();
  explicit WSupportingMember(MemberKind supported);  // a support that is not designed, for a member of that kind
  std::unique_ptr<WMember> Clone() const override;

  WSupportingMemberData support;

  bool SetSupportType(SupportType type);                  // false outside the list
  static DatabaseType GetDatabaseType(SupportType type);  // the list of what it may be made of
  std::string GetSupportTypeName() const;
  bool SetSupportTypeFromName(const std::string& name);
  bool IsDesignableSupport() const;  // of wood, and designed itself
  void SetBearingLength(float length);

  void Serialize(CArchive& archive);  // its choice and its data; nothing else of the member is stored
};
