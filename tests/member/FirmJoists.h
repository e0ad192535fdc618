#pragma once
// No firm's database is installed. These helpers turn the loaded records of a member's I-joist into a firm's product.
#include "common/edition/EditionTable.h"
#include "common/units/UnitConversion.h"
#include "member/model/WSupportingMember.h"

enum class JoistFirm : int {
  Standard = 0,
  Tarnfeld = 2,
  Drumlett = 3,
  Ulvenar = 7,
  Ostrevin = 8,
  Pemrose = 12,
  Morvik = 13,
  Zelterra = 14
};
inline void UseEditionOf(JoistFirm firm) {
  InitEdition(static_cast<OXRCustomer>(firm), Region);
}

// Hangs both ends of a joist from hangers that resist 5000 lb. Drumlett's I-joists can only be designed on hangers,
// since their bearing resistances are not known.
inline void HangFromStrongHangers(WMember& joist) {
  for (const auto& support : joist.data.supportingMembers) {
    support->SetSupportType(SupportType::Hanger);
    const float capacity = ToInternalForce(5000, Imperial, Scale::Pound);
    support->support.connection = {.design = true, .woodCapacity = capacity, .standardTerm = capacity};
  }
}

// Gives write access to the material data that is loaded for the joist. Changes
// last until the materials are loaded again.
struct JoistRecords {
  explicit JoistRecords(const WMember& joist)
      : material(const_cast<MaterialEntry&>(*joist.GetMaterial())),
        grade(const_cast<GradeEntry&>(*joist.GetGrade())),
        section(const_cast<SectionEntry&>(*joist.GetSection())) {}
  DBMaterial& material;
  DBGrade& grade;
  DBSection& section;
};

// Makes an open-web joist: Mr 8000 lb.ft, Vr 2500 lb, bearing lengths of 2-1/2 to 5-1/2 in. End pins carry 2000, 2400
// and 2600 lb at 2-1/2, 3 and 3-1/2 in from the end, inner pins 1500 lb. Chords are 3 in wide.
inline void MakeOpenWeb(const WMember& joist, ProductCode product) {
  const float inch = ToInternalLength(1, Imperial, Scale::Inch), pound = ToInternalForce(1, Imperial, Scale::Pound);
  const JoistRecords records(joist);
  records.material.productCode = product;
  records.grade.bearingLength.fill({2.5f * inch, 0, 5.5f * inch});
  records.grade.pinDistance = {2.5f * inch, 3 * inch, 3.5f * inch};
  records.grade.pinCapacity = {2000 * pound, 2400 * pound, 2600 * pound};
  records.section.Mr = 96000 * pound * inch;
  records.section.Vr = 2500 * pound;
  records.section.pinShear = 1500 * pound;
  records.section.chordBearing = 3 * pound;
}
