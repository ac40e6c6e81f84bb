using System.Numerics;
using Engine.Rendering;

namespace Engine.Sculpting;

/// <summary>A model: its mesh, and for animals the bones and the places where things hang.</summary>
public sealed class Model(Lazy<Mesh> mesh) : DataAsset, IMeshSource
{
    private Material? _material;

    /// <summary>Made when first looked at, which a server never does.</summary>
    public Mesh Mesh => mesh.Value;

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

    /// <summary>Makes an object that shows the model.</summary>
    public SceneObject Create(SceneObject? parent = null)
    {
        var created = parent.Exists() ? Child(Name, parent) : new SceneObject(Name);
        AddTo(created);
        return created;
    }

    /// <summary>Shows the model on an object, also on a template; bones and sockets become objects below it, by their names.</summary>
    public void AddTo(SceneObject target)
    {
        if (Bones.Count == 0)
        {
            var renderer = target.AddComponent<MeshRenderer>();
            renderer.Source = this;
            renderer.SharedMaterials = [Material];
            return;
        }

        var joints = new Dictionary<string, (Transform Transform, Vector3 Position)>();
        foreach (var bone in Bones)
        {
            var (above, place) = joints.GetValueOrDefault(bone.Parent, (target.Transform, Vector3.Zero));
            var joint = Child(bone.Name, above.SceneObject).Transform;
            joint.LocalPosition = bone.Position - place;
            joints.Add(bone.Name, (joint, bone.Position));
        }

        foreach (var socket in Sockets)
        {
            var (bone, place) = joints.GetValueOrDefault(socket.Bone, (target.Transform, Vector3.Zero));
            Child(socket.Name, bone.SceneObject).Transform.SetLocalPose(socket.Position - place, Rotation.FromEuler(socket.Turn));
        }

        var skin = target.AddComponent<SkinnedMeshRenderer>();
        skin.Source = this;
        skin.SharedMaterials = [Material];
        skin.Bones = [.. Bones.Select(bone => joints[bone.Name].Transform)];
    }

    private static SceneObject Child(string name, SceneObject parent) =>
        parent.IsTemplate ? SceneObject.CreateTemplate(name, parent) : new SceneObject(name, parent);
}
