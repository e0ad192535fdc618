#pragma once
// The user's file of hold-downs and tie-downs. It is never deleted: if it can't be read, it is
// renamed and replaced by the installed file. Corrections in a newer installation are taken over,
// except for products that the user has changed.
#include <functional>
#include <memory>
#include <string>

#include "building/anchorage/HolddownProducts.h"
#include "platform/core/File.h"

class CDatabase;
class SuiteError;
struct ProductRenewal;

class ProductDatabase {
 public:
  using Tell = std::function<void(const std::string&)>;

  // If the user's file is missing, `installed` is copied. If `path` is empty, `installed` is
  // only read and products can't be changed.
  ProductDatabase(std::string path, std::string installed);
  ~ProductDatabase();

  // Reads all products. If the file is in use or unreadable, tells the user and returns none. Products with invalid
  // values are also reported and left out, but stay in the file.
  HolddownProducts Read(const Tell& tell);
  bool HasChanged() const { return GetFileStamp(path_) != read_; }  // true if the file was written since it was read

  // Returns a message for the user about a failed change.
  std::string Explain(const SuiteError& error) const;
  // Removes the write protection of the file. Returns false if this isn't possible.
  bool AllowChanges();

  // Save a product completely, or throw a DatabaseError and change nothing. A negative number means a new
  // product. Return the number of the product.
  int Save(const WHolddown& holddown);
  // Saves a tie-down that consists of these components, which are given by their numbers in the file.
  int Save(const WTiedownComponents& tiedown, int takeupDevice, int rod, int bearingPlate);
  int Save(const NumberedComponent<ITakeupDevice>& device);
  int Save(const NumberedComponent<ITiedownRod>& rod);
  int Save(const NumberedComponent<IBearingPlate>& plate);
  void DeleteHolddown(int id);
  void SetDefaultHolddown(int id);
  void DeleteTiedown(int id);
  void SetDefaultTiedown(int id);
  enum class Component { TakeupDevice, Rod, BearingPlate };
  void DeleteComponent(Component which, int id);  // deletes a component that no tie-down uses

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
  FileStamp read_;  // the state of the file when it was last read
  std::shared_ptr<CDatabase> database_;
};
