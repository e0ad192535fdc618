#pragma once
// Lists the sections of the catalogue that a member may have: those of its material that fit
// the chosen species, grade, plies and size.
#include <functional>

#include "member/design/input/DesignSettings.h"
#include "member/model/wmember/WMember.h"

struct CatalogueChoice {
  CatalogueChoice() = default;
  explicit CatalogueChoice(const WProduct& product);  // `product` has to outlive this object

  int plies = 1;
  const MaterialEntry* material = nullptr;
  const SpeciesEntry* species = nullptr;
  const GradeEntry* listedGrade = nullptr;
  const GradeEntry* grade = nullptr;  // the listed grade, or the one that replaces it for this size
  const WidthEntry* width = nullptr;
  const SectionEntry* section = nullptr;
  int position = 0;  // index of the section in the list of its grade

  float GetWeightPerLength() const {
    return ::GetWeightPerLength(material->materialType, *species, listedGrade, *section, plies);
  }
  WProduct MakeProduct() const {
    return WProduct(made ? IProduct(*made) : IProduct(material, species, listedGrade, width, section, plies));
  }

 private:
  const IProduct* made = nullptr;  // the product that owns the section if the catalogue lacks its size
};

enum class CatalogueStep { Next, NextWidth, Stop };

// Visits the choices in the order of the catalogue: by plies, species, grades, widths and depths.
void ForEachChoice(const WMember& member, const DesignSettings& settings,
                   const std::function<CatalogueStep(const CatalogueChoice&)>& visit);

// Returns the member with this section as the only choice.
WMember WithSection(const WMember& member, const CatalogueChoice& choice);

// IsCustomSection: true if the catalogue doesn't list the entered size for this grade. AllowsCustomSection: true if the
// material of the member is made in any size.
bool IsCustomSection(const WMember& member, const GradeEntry& grade);
bool AllowsCustomSection(const WMember& member);
