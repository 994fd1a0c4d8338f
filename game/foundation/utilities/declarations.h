#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/assets/files.h"
#include "engine/scene/component.h"
#include "game/foundation/prelude.h"
#include "game/foundation/utilities/path_util.h"

// Facts about types and paths, for tools that list them. The language can't enumerate a type's values or
// constants, so whoever declares them names them.
namespace mirelane {

struct TypeNameDescriptor {
    std::string typeName;

    explicit TypeNameDescriptor(const std::type_info& type) : typeName(NameOfType(type)) {}
};

struct EnumerationDescriptor : TypeNameDescriptor {
    std::vector<std::int32_t> values;

    template <class Enum>
    EnumerationDescriptor(std::initializer_list<Enum> all) : TypeNameDescriptor(typeid(Enum)) {
        for (Enum value : all) values.push_back(static_cast<std::int32_t>(value));
    }
};

struct IdentifiedEntryDescriptor {
    std::int32_t id;
    std::string text, directory;

    IdentifiedEntryDescriptor(std::int32_t id, bool inCurrentFolder, std::string text = {})
        : id(id), text(std::move(text)), directory(inCurrentFolder ? Files::CurrentFolder() : "") {}
};

/// Named texts; those that are empty are left out.
struct ConstantTableDescriptor {
    std::vector<std::string> names, values;

    ConstantTableDescriptor(std::initializer_list<std::pair<std::string_view, std::string_view>> constants) {
        for (const auto& [name, value] : constants) {
            if (value.empty()) continue;
            names.emplace_back(name);
            values.emplace_back(value);
        }
    }
};

struct PathDescriptor {
    std::string path;

    explicit PathDescriptor(std::string_view relative)
        : path(PathUtil::Combine(Files::CurrentFolder(), relative)) {}
};

}  // namespace mirelane
