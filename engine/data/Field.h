#pragma once

// Binds a field under its own name; the enclosing function has a parameter "binder" (see Binder.h). Separate from
// Binder.h for plain records that need nothing else.
#define FIELD(field, ...) binder.Field(#field, field __VA_OPT__(, ) __VA_ARGS__)
