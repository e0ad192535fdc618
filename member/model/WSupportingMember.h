#pragma once
#include <optional>
#include <string>
#include <vector>

#include "member/model/WHangerChoice.h"
#include "member/model/WLowerSupport.h"
#include "member/model/WSupportService.h"
#include "member/model/wmember/WMember.h"
#include "member/results/MemberDesignData.h"

// Capacities of the connection that supports the member.
struct WConnectionCapacity {
  bool design = false;
  bool includesDuration = true;
  // The capacity that the user has entered. If `includesDuration` is true, it is the factored capacity of the
  // whole connection, with its duration factor. Otherwise it is the unfactored capacity of the wood alone,
  // and `steelCapacity` is that of the steel.
  float woodCapacity = 0;
  float steelCapacity = 0;
  bool hasSteel = false;
  float shortTerm = 0, standardTerm = 0, longTerm = 0;

  bool operator==(const WConnectionCapacity&) const = default;
};

struct WSupportingMemberData {
  WSupportingMemberData();  // web stiffeners start with the default of the running edition

  SupportType type = SupportType::Unset;  // change it only through SetSupportType
  float bearingLength = BearingLength::Unknown;
  float bearingWidth = SameWidthAsMember;
  float pointLoadBearingLength = BearingLength::PointSame;
  float pointLoadBearingWidth = SameWidthAsMember;
  int bearingAtEnd = 0;         // 1: the member bears on the end of the supporting member
  bool sameAsWallStud = false;  // wall studs: the support is of the same wood as the stud
  WebStiffeners webStiffeners = WebStiffeners::Unknown;
  // For pinned trusses, in one edition: the distance from the last pin to the end of the truss. If `pinToEndDistance`
  // is 0 or less, the distance at index `supportClass` of the grade's list is used.
  int supportClass = 2;
  float pinToEndDistance = -1;
  bool laterallySupported = true;  // the support braces the member
  // Service conditions and treatment of the supporting wood. Empty: those of the member.
  std::optional<WSupportService> service;
  // If this support is a beam: the support below the beam, if that is near the member.
  std::optional<WLowerSupport> lower;
  WConnectionCapacity connection;
  WHangerChoice hanger;

  // True if the bearing was changed after the last design, so that the required length from
  // that design no longer counts. Not stored.
  bool bearingChanged = true;
  MemberDesignData design;  // the checks of the support itself. Not stored

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);
};

// Returns the service conditions and treatment of the member, which the wood of a support shares if it has none of its
// own.
WSupportService GetServiceOf(const WMember& member);

class WSupportingMember;
// True if this support is a beam that is compressed between the member and its own support: O86 6.5.6.3.
bool IsNearLowerSupport(const WMember& member, const WSupportingMember& at);

// What a member rests on or hangs from at one support.
class WSupportingMember : public WMember {
 public:
  WSupportingMember();
  // Makes a support that isn't of wood, and whose bearing strength isn't checked. `supported`:
  // the kind of the member that rests on it.
  explicit WSupportingMember(MemberKind supported);
  std::unique_ptr<WMember> Clone() const override;

  WSupportingMemberData support;

  bool SetSupportType(SupportType type);                  // false for an invalid type
  static DatabaseType GetDatabaseType(SupportType type);  // list of the materials for a support of this type
  std::string GetSupportTypeName() const;
  bool SetSupportTypeFromName(const std::string& name);
  // True for supports with a material from the catalogue, such as beams and sill plates.
  bool IsDesignableSupport() const;
  void SetBearingLength(float length);

  void Serialize(CArchive& archive);  // stores only the product and the field `support`
};
