#include "memberapp/document/MemberContent.h"

#include <random>

#include "common/edition/CustomerOptions.h"
#include "common/edition/Spacings.h"
#include "memberapp/document/DefaultMembers.h"
#include "memberapp/document/MemberServices.h"
#include "platform/core/Text.h"

namespace {

void SelectFirstGrade(WSupportingMember& support) {
  support.SetSupportType(SupportType::Beam);
  support.SetDefaultMaterial(support.data.databaseType);
  support.data.product.ResetSize();
}

}  // namespace

// Returns a random identifier as defined in RFC 4122.
std::string MakeDocumentGuid() {
  std::random_device random;
  const auto word = [&] { return random() & 0xFFFFu; };
  return Format("%04x%04x-%04x-%04x-%04x-%04x%04x%04x", word(), word(), word(), (word() & 0x0FFFu) | 0x4000u,
                (word() & 0x3FFFu) | 0x8000u, word(), word(), word());
}

MemberContent::MemberContent(DocumentKind kind, const WSSettings& application)
    : MemberContent(kind, application, WDefaultMembers()) {}

MemberContent::MemberContent(DocumentKind kind, const WSSettings& application, const WDefaultMembers& defaults)
    : settings(application.GetSaved()), kind_(kind), guid_(MakeDocumentGuid()) {
  const AppliedSettings units(application);
  if (IsColumnDocument())
    members_ = {std::make_unique<WColumn>(), std::make_unique<WWallStud>()};
  else
    members_ = {std::make_unique<WBeam>(), std::make_unique<WJoist>()};
  for (const auto& member : members_) StartMember(*member, application, defaults);
  WMember& spaced = GetRepetitiveMember();
  if (spaced.joist) spaced.SetSpacing(GetDefaultSpacing(spaced.data.usage, spaced.GetMaterialType()));
  spaced.SetSpacing(SnapSpacing(spaced.GetSpacing(), application.format.UnitSystem));
  repetitive_ = !IsColumnDocument() && GetEdition().newBeamsAreJoists;
  SelectFirstGrade(supportingMember);
  CopyDefaultLoads(*this, defaults);
}

MemberContent::MemberContent(const MemberContent& other)
    : kind_(other.kind_), members_{other.members_[0]->Clone(), other.members_[1]->Clone()} {
  *this = other;
}

MemberContent& MemberContent::operator=(const MemberContent& other) {
  if (this == &other) return *this;
  for (size_t i = 0; i < members_.size(); ++i) {
    if (kind_ == other.kind_)
      *members_[i] = *other.members_[i];
    else
      members_[i] = other.members_[i]->Clone();
  }
  kind_ = other.kind_;
  repetitive_ = other.repetitive_;
  settings = other.settings;
  supportingMember = other.supportingMember;
  transferSupportingMember = other.transferSupportingMember;
  savedByVersion = other.savedByVersion;
  ownWeightPart = other.ownWeightPart;
  fileVersion = other.fileVersion;
  loadedFromFile = other.loadedFromFile;
  windConversionPending = other.windConversionPending;
  guid_ = other.guid_;
  selectedLoad_ = GetMember().GetAllLoads()[other.GetMember().GetAllLoads().IndexOf(other.selectedLoad_)];
  return *this;
}

void MemberContent::SelectMemberByKind(MemberKind kind) {
  repetitive_ = kind == GetRepetitiveMember().GetKind();
}

void MemberContent::SelectMemberByUsage(Usage usage) {
  switch (usage) {
    case Usage::Beam:
    case Usage::RoofBeam:
    case Usage::FloorPanel:
    case Usage::RoofPanel: repetitive_ = IsColumnDocument(); break;
    case Usage::Column:
    case Usage::WallPanel: repetitive_ = !IsColumnDocument(); break;
    default: repetitive_ = true;
  }
}

WLoad* MemberContent::GetSelectedLoad() {
  const WLoadArray loads = GetMember().GetAllLoads();
  return loads[loads.IndexOf(selectedLoad_)];
}
