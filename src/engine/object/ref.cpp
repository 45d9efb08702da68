#include "engine/object/ref.h"

#include "engine/base/absent_error.h"
#include "engine/base/type_name.h"

void AnyRef::ThrowAbsent(const std::type_info& type) { throw AbsentError(TypeName(type)); }
