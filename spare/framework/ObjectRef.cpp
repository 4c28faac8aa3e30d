/*
 * Describes ObjectRef under its name, with bundleName as its one member.
 */
#include "spare/framework/ObjectRef.h"

DESCRIBE("ObjectRef", ObjectRef, void, bundleName);
