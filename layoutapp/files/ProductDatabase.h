#pragma once
// The user's file of hold-downs and tie-downs. It is never deleted: what cannot be read is renamed, and the installed
// file takes its place. What a newer installation has corrected comes into it, but for what the user has changed.
#include <functional>
#include <memory>
#include <string>

#include "building/anchorage/HolddownProducts.h"

class CDatabase;
class SuiteError;
struct ProductRenewal;

class ProductDatabase {
 public:
  using Tell = std::function<void(const std::string&)>;

  // `installed` is copied where the user's file is missing. Without a path it is read, and nothing can be changed.
  ProductDatabase(std::string path, std::string installed);
  ~ProductDatabase();

  // All products. Without any when the file is in use elsewhere, or none can be read: the user is told. So are products
  // with a value that no form takes, which are left out and stay in the file.
  HolddownProducts Read(const Tell& tell);

  // What a failed change means to the user.
  std::string Explain(const SuiteError& error) const;
  // Takes the mark "read-only" off the file. False when it stays so.
  bool AllowChanges();

  // Each writes a product whole, or throws a DatabaseError and has changed nothing. A product of a number below 0 is
  // new; the number that it gets is returned.
  int Save(const WHolddown& holddown);
  int Save(const WTiedownComponents& tiedown, int takeupDevice, int rod, int bearingPlate);  // its components' numbers
  int Save(const NumberedComponent<ITakeupDevice>& device);
  int Save(const NumberedComponent<ITiedownRod>& rod);
  int Save(const NumberedComponent<IBearingPlate>& plate);
  void DeleteHolddown(int id);
  void SetDefaultHolddown(int id);
  void DeleteTiedown(int id);
  void SetDefaultTiedown(int id);
  enum class Component { TakeupDevice, Rod, BearingPlate };
  void DeleteComponent(Component which, int id);  // one that no tie-down uses

 private:
  HolddownProducts ReadOrReplace(const Tell& tell);
  void Open();
  const std::shared_ptr<CDatabase>& Connect();
  void AddMissingColumns();
  void Replace(const Tell& tell, int why);
  HolddownProducts ReadAll(const char* kept = "") const;
  HolddownProducts ReadInstalled(const Tell& tell, const std::string& why) const;
  std::string GetShownPath() const;
  HolddownProducts Renew(HolddownProducts mine, const Tell& tell);
  bool RemembersInstalled() const;
  HolddownProducts ReadFormerlyInstalled(const HolddownProducts& mine) const;
  void RememberInstalled(const ProductDatabase& source);
  void Write(const ProductRenewal& renewal, const HolddownProducts& mine, const HolddownProducts& now);
  int Write(const WHolddown& holddown);
  void RemoveHolddown(int id);

  std::string path_, installed_;
  std::shared_ptr<CDatabase> database_;
};
