using System.Numerics;
using Engine.Rendering;

namespace Engine.Sculpting;

/// <summary>A finished model: its mesh, and for animals the bones and the places where things hang.</summary>
public sealed class Model : DataAsset
{
    private Material? _material;

    public required Mesh Mesh { get; init; }
    public IReadOnlyList<Bone> Bones { get; init; } = [];
    public IReadOnlyList<Socket> Sockets { get; init; } = [];
    public float Sway { get; init; }

    /// <summary>The material that all copies share, so that they are drawn together.</summary>
    public Material Material
    {
        get
        {
            if (!_material.Exists())
            {
                _material = new Material("Toon");
                _material.SetFloat("_Sway", Sway);
            }

            return _material;
        }
    }

    /// <summary>Makes an object that shows the model; bones and sockets are objects below it, by their names.</summary>
    public SceneObject Create(SceneObject? parent = null)
    {
        var created = new SceneObject(Name, parent);
        if (Bones.Count == 0)
        {
            var renderer = created.AddComponent<MeshRenderer>();
            renderer.Mesh = Mesh;
            renderer.SharedMaterials = [Material];
            return created;
        }

        var bones = new Dictionary<string, (Transform Transform, Vector3 Position)>();
        foreach (var bone in Bones)
        {
            var (above, place) = bones.GetValueOrDefault(bone.Parent, (created.Transform, Vector3.Zero));
            var joint = new SceneObject(bone.Name, above.SceneObject);
            joint.Transform.LocalPosition = bone.Position - place;
            bones.Add(bone.Name, (joint.Transform, bone.Position));
        }

        foreach (var socket in Sockets)
        {
            var (bone, place) = bones.GetValueOrDefault(socket.Bone, (created.Transform, Vector3.Zero));
            new SceneObject(socket.Name, bone.SceneObject).Transform.SetLocalPose(socket.Position - place, Rotation.FromEuler(socket.Turn));
        }

        var skin = created.AddComponent<SkinnedMeshRenderer>();
        skin.Mesh = Mesh;
        skin.SharedMaterials = [Material];
        skin.Bones = [.. Bones.Select(bone => bones[bone.Name].Transform)];
        return created;
    }
}
