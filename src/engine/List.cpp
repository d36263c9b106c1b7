#include "engine/List.h"

namespace engine {

ListBase::ListBase(const ElementType& type, std::size_t count) {
    const std::size_t align = std::max<std::size_t>(type.align, alignof(Block));
    const std::size_t offset = (sizeof(Block) + align - 1) / align * align;
    if (count > (std::size_t{1} << 40) / type.size) throw std::bad_array_new_length();
    void* memory = ::operator new (offset + count * type.size, std::align_val_t{align});
    block = new (memory) Block{{1}, static_cast<std::uint32_t>(offset), count, &type};
    type.make(Data(), count);
}

void ListBase::Release() {
    if (block->users.fetch_sub(1, std::memory_order_acq_rel) != 1) return;
    const ElementType& type = *block->type;
    type.end(Data(), block->count);
    const std::size_t align = std::max<std::size_t>(type.align, alignof(Block));
    block->~Block();
    ::operator delete (static_cast<void*>(block), std::align_val_t{align});
}

}  // namespace engine
