#pragma once
// Loads objects from a shared library while the program runs. The library exports the function GetClassObject, which
// returns a factory for a class id such as {0002945F-0000-0000-C000-000000000046}. Program and module use the same
// platform layer, so they can exchange objects and archives.
#include <atomic>
#include <string>
#include <string_view>
#include <utility>

enum class ModuleResult {
  Ok,
  LibraryNotFound,  // the file doesn't exist, or the system can't load it
  NoEntryPoint,     // the library isn't a module of the suite
  ClassNotKnown,
  NoInterface,
  NoAggregation,
  OutOfMemory,
  InvalidArgument,
  AccessDenied,
  Unexpected,
};

// An object that counts its references. It is deleted when Release was called once
// for its maker, and once for each AddRef.
class IUnknown {
 public:
  // If the result is Ok, the caller has to release the object.
  virtual ModuleResult QueryInterface(std::string_view id, IUnknown*& object) = 0;
  virtual int AddRef() = 0;
  virtual int Release() = 0;

 protected:
  virtual ~IUnknown() = default;
};

class IClassFactory : public IUnknown {
 public:
  virtual ModuleResult CreateInstance(IUnknown* outer, std::string_view id, IUnknown*& object) = 0;
};

// Owns one reference to an object.
template <class T>
class Counted {
 public:
  Counted() = default;
  explicit Counted(T* object) : object_(object) {}  // takes over the caller's reference
  Counted(const Counted& other) : object_(other.object_) {
    if (object_) object_->AddRef();
  }
  Counted(Counted&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
  Counted& operator=(Counted other) noexcept {
    std::swap(object_, other.object_);
    return *this;
  }
  ~Counted() {
    if (object_) object_->Release();
  }
  T* Get() const { return object_; }
  T* operator->() const { return object_; }
  explicit operator bool() const { return object_ != nullptr; }

 private:
  T* object_ = nullptr;
};

// Counts the references of an object, beginning with the one of its maker.
template <class Interface>
class CountedObject : public Interface {
 public:
  int AddRef() override { return ++references_; }
  int Release() override {
    const int left = --references_;
    if (left == 0) delete this;
    return left;
  }

 private:
  std::atomic<int> references_ = 1;
};

// Declares the function that a module exports.
#define SUITE_MODULE_ENTRY extern "C" __attribute__((visibility("default"))) ModuleResult GetClassObject
using ModuleEntry = ModuleResult (*)(const char* classId, IClassFactory** factory);

// Loads the library, once for each path, and gets the factory from it. Modules stay loaded until the program ends,
// since their registered classes do. `reason`: the system's message if the library can't be loaded.
ModuleResult GetClassFactory(const std::string& library, const std::string& classId, Counted<IClassFactory>& factory,
                             std::string* reason = nullptr);
