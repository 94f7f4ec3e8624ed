/*
 * Lists the saved fields of a stored hierarchy, from the outside in: the component points at the
 * asset, the asset holds modules, and each module holds its component records. A field left out of
 * these lists would not be described for saving.
 */
#include "framework/wiring/StructureData.h"

void StructureData::Describe(Description<StructureData>& type) {
    type.Extends<DataAsset>()
        .Saved("includeRoot", &StructureData::includeRoot)
        .Saved("modules", &StructureData::modules);
}

// Modules are records within the asset, so unlike the asset they extend nothing.
void StructureData::Module::Describe(Description<Module>& type) {
    type.Saved("name", &Module::name)
        .Saved("parent", &Module::parent)
        .Saved("sibling", &Module::sibling)
        .Saved("position", &Module::position)
        .Saved("rotation", &Module::rotation)
        .Saved("scale", &Module::scale)
        .Saved("active", &Module::active)
        .Saved("layer", &Module::layer)
        .Saved("tag", &Module::tag)
        .Saved("comps", &Module::comps);
}

void StructureData::ComponentModule::Describe(Description<ComponentModule>& type) {
    type.Saved("type", &ComponentModule::type).Saved("json", &ComponentModule::json);
}

void StructureBase::Describe(Description<StructureBase>& type) {
    type.Extends<Component>().Saved("version", &StructureBase::version).Saved("data", &StructureBase::data);
}
