// The sloped beam-to-beam module of the US program.
#include "connection/module/ui/CBtBSlpClassFactory.h"

SUITE_MODULE_ENTRY(const char* classId, IClassFactory** factory) {
  return GetSlopedBeamFactory(SlopedBeamModule::US, classId, factory);
}
