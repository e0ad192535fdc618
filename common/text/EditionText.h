#pragma once
// A text that names a clause of CSA O86. The number of the clause depends on the edition.

struct EditionText {
  int of2009, of2014, of2019;  // numbers of texts; 0: none

  constexpr int Get(int o86Year) const { return o86Year >= 2019 ? of2019 : o86Year >= 2014 ? of2014 : of2009; }
};
