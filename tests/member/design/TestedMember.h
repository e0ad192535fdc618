#pragma once
// Designs whole members for tests, and keeps all results and messages of the last design.
#include <functional>

#include "member/model/WMemberArray.h"
#include "platform/core/Archive.h"
#include "tests/member/design/WholeMember.h"

class TestedMember : public WholeMember {
 protected:
  explicit TestedMember(REGION region) : WholeMember(region, region == REGION::USA ? 3.5f : 89) {}

  MemberDesignData Design(WMember& member, int key = WDesignResults::Governing) {
    log_.RemoveAll();
    EXPECT_EQ(DesignMember(member, settings_, log_), DesignOutcome::Designed);
    const MemberDesignData* results = member.GetDesignResults(key);
    EXPECT_TRUE(results);
    return results ? *results : MemberDesignData();
  }
  MemberDesignData Burn(WMember& member, int sides, float minutes) {
    member.data.fireDesign.exposedSides = sides;
    member.data.fireDesign.requiredMinutes = minutes;
    return Design(member, WDesignResults::Fire);
  }
  WBeam BracedBeam(WBeam beam, float span) {
    Span(beam, {0, span}, 1);
    beam.beam->topLateralSupport = LateralSupport::Continuous;
    return beam;
  }
  static WLoad* Line(WMember& member, WMemberLoadType type, float magnitude) {
    return Load(member, type, WDistribution::Line, magnitude);
  }
  static void StandOn(WSupportingMember& support, SupportType type, const char* material, const char* species,
                      const char* grade) {
    support.SetSupportType(type);
    EXPECT_TRUE(support.SetMaterial(material) && support.SetSpecies(species) && support.SetGrade(grade));
  }
  static std::unique_ptr<WMember> StoreAndRead(const WMember& member) {
    WMemberArray stored, read;
    stored.Add(member.Clone());
    std::vector<uint8_t> bytes;
    CArchive out(bytes);
    SerializeMembers(out, stored);
    CArchive in(std::as_const(bytes));
    SerializeMembers(in, read);
    return read[0]->Clone();
  }
  bool Logged(const char* words) const {
    for (int i = 0; i < log_.GetSize(); ++i)
      if (log_[i]->GetErrorText().find(words) != std::string::npos) return true;
    return false;
  }

  MErrorArray log_;
};

struct TestedInTheUS : TestedMember {
  TestedInTheUS() : TestedMember(REGION::USA) {}
};
struct TestedInCanada : TestedMember {
  TestedInCanada() : TestedMember(REGION::Canada) {}
};
