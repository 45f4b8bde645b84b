#pragma once

// A field under its own name, in a function whose parameter is the binder (see Binder.h). Apart, for
// plain records whose field table needs no more than this.
#define FIELD(field, ...) binder.Field(#field, field __VA_OPT__(, ) __VA_ARGS__)
