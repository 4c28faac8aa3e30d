/*
 * Init() runs once: it walks the renderers below this object and passes each one with a single
 * material to merge(), which looks in `combined` for a target with the same lightmap and material,
 * or has one created. The quads are copied there and the source is switched off. Pieces with
 * several materials keep their own mesh and only move below the common root.
 */
#include "stage/scenery/CombineMesh.h"

#include "engine/world/material.h"

DESCRIBE("CombineMesh", CombineMesh, void, autoStart, hideObjs, Init, SetRoot, SetHideObj, Clean);

void CombineMesh::onStart() {
  if (autoStart) Init();
}

void CombineMesh::Init() {
  constexpr int lastLightmap = 254;
  if (std::exchange(isInit, true)) return;
  // The list is taken before the first merged mesh exists, so the loop never meets its own
  // results.
  const std::vector<Ref<MeshRenderer>> pieces = object().allBelow<MeshRenderer>(false);
  rootObj = create("CombineMeshRoot", &object());
  Ref<SceneObject> unmerged;
  for (const Ref<MeshRenderer>& piece : pieces) {
    if (!piece->mesh || piece->materials.empty() || !piece->materials.front()) continue;
    if (piece->lightmapIndex < -1 || piece->lightmapIndex > lastLightmap) continue;
    if (piece->materials.size() == 1) {
      // This object can't be moved below the root, which is its own child.
      merge(*piece);
    } else if (&piece->object() != &object()) {
      if (!unmerged) unmerged = create("MultiMatMeshTransformParent", rootObj);
      piece->object().setParent(unmerged, true);
    }
  }
  SetHideObj(false);
}

void CombineMesh::merge(MeshRenderer& piece) {
  const Ref<Material> material = piece.materials.front();
  const auto found = std::ranges::find_if(combined, [&](const Ref<MeshRenderer>& one) {
    return one->lightmapIndex == piece.lightmapIndex && one->materials.front() == material;
  });
  const Ref<MeshRenderer> into = found == combined.end() ? CreateSubMesh(piece.lightmapIndex, material) : *found;
  const Pose from = piece.object().world(), to = object().world();
  // Each quad is a copy, so the piece's mesh stays as it was. Corners go from the piece's space to
  // the world and then into this object's: without rotation or scale, x = 1 on a piece at 5 is 6
  // in the world, and 3 for an object at 3.
  for (Mesh::Quad quad : piece.mesh->quads) {
    for (Vec3& corner : quad) corner = to.inverse(from * corner);
    into->mesh->quads.push_back(quad);
  }
  // The piece merged last sets the order of the whole mesh.
  into->order = piece.order;
  piece.enable(false);
}

Ref<MeshRenderer> CombineMesh::CreateSubMesh(int lightMapIndex, const Ref<Material>& material) {
  const Ref<MeshRenderer> made =
      create(format("lightMapIndex_{0}_combine_{1}", lightMapIndex, material->name), rootObj)->add<MeshRenderer>();
  made->mesh->name = format("lightMapIndex_{0}_combineMesh_{1}", lightMapIndex, material->name);
  made->mesh->quads.clear();
  made->materials = {material};
  made->lightmapIndex = lightMapIndex;
  return combined.emplace_back(made);
}

void CombineMesh::SetHideObj(bool active) {
  for (const Ref<SceneObject>& each : hideObjs) show(each, active);
}

void CombineMesh::Clean() {
  // The list is emptied first, so a second call, such as the one from onDestroy(), finds nothing
  // to destroy.
  for (const Ref<MeshRenderer>& each : std::exchange(combined, {}))
    if (each) destroy(Ref<SceneObject>(&each->object()));
}
