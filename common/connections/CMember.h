#pragma once
// A member at a connection. Each kind of member is a class of its own, and files store the class.
#include <array>
#include <memory>
#include <vector>

#include "common/connections/CLoad.h"
#include "common/connections/CMaterial.h"

class CMember : public CObject {
  RUNTIME_CLASS_OF(CMember)
  void Serialize(CArchive& archive) override;

  virtual bool IsJoist() const { return false; }
  virtual bool IsColumn() const { return false; }
  virtual bool IsBeam() const { return false; }
  virtual bool IsWoodMain() const { return false; }
  virtual bool IsWoodSide() const { return false; }
  virtual bool IsSteelSide() const { return false; }

  CPointLoad& AddPointLoad();
  // Returns the first load, or null if there is none.
  CPointLoad* GetPointLoad();
  const CPointLoad* GetPointLoad() const;

  std::vector<std::unique_ptr<CLoad>> loads;
  CMaterial material;
  std::array<int, 3> valuesA{}, valuesB{};  // unused, but kept in files
  std::string caption;                      // text for the member; empty: its kind is shown
};

class CJoist : public CMember {
  RUNTIME_CLASS_OF(CJoist)
  bool IsJoist() const override { return true; }
};

class CColumn : public CMember {
  RUNTIME_CLASS_OF(CColumn)
  bool IsColumn() const override { return true; }
};

class CBeam : public CMember {
  RUNTIME_CLASS_OF(CBeam)
  bool IsBeam() const override { return true; }
};

class CWoodMain : public CMember {
  RUNTIME_CLASS_OF(CWoodMain)
  bool IsWoodMain() const override { return true; }
};

class CWoodSide : public CMember {
  RUNTIME_CLASS_OF(CWoodSide)
  bool IsWoodSide() const override { return true; }
};

class CSteelSide : public CMember {
  RUNTIME_CLASS_OF(CSteelSide)
  bool IsSteelSide() const override { return true; }
};
