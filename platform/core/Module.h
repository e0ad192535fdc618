#pragma once
// Objects from a shared library that is loaded while the program runs. The library exports one function,
// GetClassObject, which gives a factory for a class id; ids are texts, "{0002945F-0000-0000-C000-000000000046}". Host
// and module share the platform layer, so that objects and archives pass between them.
#include <atomic>
#include <string>
#include <string_view>
#include <utility>

enum class ModuleResult {
  Ok,
  LibraryNotFound,  // no such file, or the system cannot load it
  NoEntryPoint,     // the library is no module of the suite
  ClassNotKnown,
  NoInterface,
  NoAggregation,
  OutOfMemory,
  InvalidArgument,
  AccessDenied,
  Unexpected,
};

// Lives until it was released as often as it was added to and made.
class IUnknown {
 public:
  // A result of Ok comes with an object that the caller must release.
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

// Owns one reference.
template <class T>
class Counted {
 public:
  Counted() = default;
  explicit Counted(T* object) : object_(object) {}  // takes over the reference that came with it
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

// The counting part of an object; begins with the one reference of its maker.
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

// What a module exports.
#define SUITE_MODULE_ENTRY extern "C" __attribute__((visibility("default"))) ModuleResult GetClassObject
using ModuleEntry = ModuleResult (*)(const char* classId, IClassFactory** factory);

// Loads the library, once for a path, and asks it for the factory. A module stays loaded until the program ends, as the
// run-time classes that it registered do. `reason` tells what the system says about a library that cannot be loaded.
ModuleResult GetClassFactory(const std::string& library, const std::string& classId, Counted<IClassFactory>& factory,
                             std::string* reason = nullptr);
