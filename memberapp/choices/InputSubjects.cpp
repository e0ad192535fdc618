#include "memberapp/choices/InputSubjects.h"

#include "member/model/wmember/WMember.h"

std::span<const InputSubject> GetInputSubjects(const WMember& member) {
  static const InputSubject beam[] = {
      MemberTypeInput, SpanSelectionInput,  SpanInput,    SlopeInput, ProductInput, SizeInput,
      PliesInput,      TaperInput,          SpacingInput, PanelInput, GlulamInput,  DeflectionInput,
      ServiceInput,    LateralSupportInput, NotchInput,   FireInput,  LoadFitting,  MembraneInput};
  static const InputSubject column[] = {MemberTypeInput, ColumnInput, ProductInput, SizeInput,       PliesInput,
                                        SpacingInput,    PanelInput,  GlulamInput,  DeflectionInput, ServiceInput,
                                        FireInput,       LoadFitting, MembraneInput};
  if (member.IsColumnLike()) return column;
  return beam;
}
