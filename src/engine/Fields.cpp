/*
 * Learns where a component class keeps its declared fields by watching one construction. While a
 * FieldRecording is open, field initializers call DeclarePart and DeclareValue, which append raw
 * addresses to this thread's current layout. Finish turns those addresses into offsets; a
 * recording that ends without it leaves the layout empty.
 */
#include "engine/Fields.h"

#include <algorithm>
#include <set>

#include "engine/FieldLayout.h"

namespace engine {

std::string FieldLayout::Part::ClassName() const { return detail::ClassName(type.function); }

ExpiredReference::ExpiredReference(const char* function)
    : std::logic_error(std::string("a reference to none was used, of ") + detail::ClassName(function)) {}

namespace detail {

thread_local FieldLayout* recordingLayout = nullptr;

FieldLayout& NewFieldLayout() { return *new FieldLayout; }
bool IsKnown(const FieldLayout& layout) { return layout.known; }

// Cuts out what stands between "T = " and the next ";" or "]", so "[T = Foo]" gives "Foo". The set
// is never freed and its nodes do not move, so the returned pointer stays valid.
const char* ClassName(const char* prettyFunction) {
    static auto& names = *new std::set<std::string, std::less<>>;
    std::string_view name = prettyFunction;
    constexpr std::string_view mark = "T = ";
    if (const auto at = name.find(mark); at != name.npos) name = name.substr(at + mark.size());
    name = name.substr(0, name.find_first_of(";]"));
    auto found = names.find(name);
    if (found == names.end()) found = names.emplace(name).first;
    return found->c_str();
}

FieldRecording::FieldRecording(FieldLayout& layout) : before(recordingLayout) { recordingLayout = &layout; }
// Recordings on one thread must end in the reverse order of their start, as each puts back the one
// before it.
FieldRecording::~FieldRecording() {
    if (!recordingLayout->known) *recordingLayout = {};  // its constructor threw
    recordingLayout = before;
}

// Needs the fully built object, whose start may lie before its Component base. With start 1000,
// base 1016 and size 64, a field at 1040 gets offset 24 and one at 1064 is dropped.
void FieldRecording::Finish(const Component& made, std::size_t size) {
    FieldLayout& layout = *recordingLayout;
    const auto base = reinterpret_cast<std::uintptr_t>(&made);
    const auto start = reinterpret_cast<std::uintptr_t>(dynamic_cast<const void*>(&made));
    // What a constructor made beside the component is not part of it.
    const auto finish = [&](auto& fields) {
        std::erase_if(fields, [&](const auto& field) { return field.offset < start || field.offset >= start + size; });
        for (auto& field : fields) field.offset -= base;
    };
    finish(layout.parts);
    finish(layout.values);
    layout.known = true;
}

void DeclarePart(void* field, const char* name, PartType type, PartOptions options, PartListAccess list) {
    recordingLayout->parts.push_back({name, reinterpret_cast<std::uintptr_t>(field), type, options, list});
}

void DeclareValue(void* field, const char* name, const ValueType& type) {
    recordingLayout->values.push_back({name, reinterpret_cast<std::uintptr_t>(field), &type});
}

}  // namespace detail
}  // namespace engine
